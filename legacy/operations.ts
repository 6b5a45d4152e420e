/** A server operation as `muiHelperAjax` sends it. */
export interface Entry {
  /**
   * Starts with a slash and has no host. It can already contain a query, as that of
   * `MembershipList` does.
   */
  url: string
  /**
   * Default parameters. In the table below they are empty except for `ServiceList`, which starts
   * with page 1 and 10 rows.
   */
  data: Record<string, unknown>
  method: 'get' | 'post'
  dataType?: 'json'
  /** In milliseconds. */
  timeout?: number
}

/**
 * Each name becomes a key of `service`, and its address and method are derived from it, so an
 * operation that follows the rules needs no more than its name here. Any whitespace separates
 * names. Without `trim`, the line breaks at both ends would add an entry with an empty name and
 * the address "/".
 */
const names = `
  KeepAccountsTypeList GetDictionaryVertion ServiceList ProductTypeList ProductTypeInfo ProductTypeDelete DepartmentList
  ServiceTypeInfo DepartmentNew DepartmentInfo DepartmentDelete DepartmentUpdate ServiceTypeDelete ServiceTypeNew
  ServiceTypeUpdate ServiceTypeList getMessageCheck LoginScan PreferPay PrepayerPay Regist_App1 Regist_App2
  ModifyPwdMsgCheck ModifyPwd BindingPhoneMsgCheck BindingPhone Login getUserInfo UserInfo getUserDetail GetAuth FeeList
  FeeInfo FeeDetailList FeeUpdate FeeIgnoreSmall FeeDetailDelete FeeDelete FeePaybegin FeeSubmit FeeNoSubmit FeePrepay
  FeeStatus FeePrepayStatus FeePayUnlock FeePaycancel FeePayend StuffList updateDictionary FeeNew FeeDetailNew
  FeeDetailUpdate PredatepList PredatepNew PredatepDelete PredatepInfo PredatepUpdate ServiceDetailList ServiceDetailNew
  ServiceDetailInfo ServiceDetailUpdate PrepayRegisterList PrepayRegisterInfo PrepayRegisterDelete PrepayRegisterUpdate
  PrepayRegisterNew MembershipList MembershipInfo MembershipNew MembershipDelete MembershipUpdate VipcardtypePrice
  CustomerNew CustomerList CustomerUpdate CustomerInfo CustomerDetail OtherIncomeList OtherIncomeInfo OtherIncomeDelete
  OtherIncomeUpdate OtherIncomeNew InStorageList InStorageNew InStorageDelete InStorageUpdate InStorageInfo
  ProductListWithPrice ProductList ProductNew ProductInStorageNew ProductInfo PreferList PreferNew PreferInfo PreferDelete
  PreferUpdate TransferAccountList TransferAccountDelete TransferAccountNew TransferAccountInfo TransferAccountUpdate
  MyLeaves MySalary MySalaryDetail MyWorkload MyWorkloadDetail OutStorageList OutStorageInfo OutStorageNew
  OutStorageUpdate OutStorageDelete StockList StockInfo PurchaseList PurchaseInfo PurchaseNew PurchaseCheck PurchaseDelete
  PurchaseUpdate MessagesList MessageInfo GetReportPageList GetReportPage`.trim().split(/\s+/)

/** Paths that differ from the operation's name. */
const paths: Readonly<Record<string, string>> = {
  getMessageCheck: 'GetMessageCheck',
  getUserInfo: 'GetUserInfo',
  getUserDetail: 'UserDetail',
  updateDictionary: 'UpdateDictionary',
  MessagesList: 'MessageList',
  MembershipList: 'MembershipList?Rows=10&Page=',
}

/**
 * Names that are sent with "get"; the others use "post". The test is applied to the name in the
 * table, not to its path, and is case-sensitive: `GetAuth` matches by its start, but
 * `getMessageCheck` doesn't and is posted. `getUserInfo` matches by its ending and is therefore
 * excluded where the method is chosen. A new name's ending thus decides its method.
 */
const reads = /(List|Info|Status|Detail|Price)$|^My|^Get|^updateDictionary$/

/** The older table of server operations. */
export const service: Readonly<Record<string, Entry>> = Object.fromEntries(names.map((name) => [name, {
  url: `/${paths[name] ?? name}`,
  data: name === 'ServiceList' ? { page: 1, rows: 10 } : {},
  method: reads.test(name) && name !== 'getUserInfo' ? 'get' : 'post',
  dataType: 'json',
}]))
