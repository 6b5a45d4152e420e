/** A group of rights (`PareantID` 0) or a right, as listed by the server. */
export interface RightRecord {
  /**
   * Groups use 100 to 108 and rights 1 to 92, so the two can share one list without clashing. 0
   * must stay free, because it marks a group in `PareantID`.
   */
  ID: number
  PareantID: number
  OperationName: string
  /**
   * Empty for a group, which can't be granted itself.
   */
  OperationCode: ListedRight | ''
}

/**
 * The code comes before the name, and `rightRecords` unpacks the tuples by position.
 */
type Group = readonly [id: number, name: string, rights: readonly (readonly [id: number, code: string, name: string])[]]

/**
 * `as const` keeps the codes as literals, from which `ListedRight` is derived, and `satisfies`
 * checks the shape without widening them to `string`. Changing a code therefore changes the
 * `Right` type and the key that `hasRight` looks up in the server's rights.
 */
const groups = [
  [100, '档案管理', [
    [1, 'CaseCenter', '档案中心'], [2, 'Doctor', '技师'], [3, 'Nurse', '辅助人员'], [4, 'Talk', '洽谈师'],
    [5, 'PatientNewOnly', '新建客人'], [6, 'PatientEditAndDelete', '修改和删除客人'], [7, 'ViewMobile', '查看客人手机号'],
    [8, 'ServiceRecordAllList', '查看所有到店记录'], [9, 'ServiceRecordEditAndDelete', '修改和删除到店记录'],
    [10, 'RegisterRecordCenter', '挂号中心'], [11, 'ReturnRecordCenter', '回访中心'], [12, 'HealthPlanCenter', '保健计划'],
  ]],
  [101, '预约管理', [[20, 'PredatepCenter', '预约中心'], [21, 'DoctorSeeAllPredate', '技师查看所有预约']]],
  [102, '收费管理', [
    [30, 'FeeCenter', '收银中心'], [31, 'FeeAllList', '查看所有收费单'], [32, 'FeeReceive', '收费结账'],
    [33, 'FeeCancel', '取消结账'], [34, 'FeeRetund', '退费'], [35, 'FeePriceModefy', '修改收费价格'],
    [36, 'SetPayMoneyTime', '修改收费时间'],
  ]],
  [103, '义齿加工', [[40, 'OutmadeCenter', '义齿加工中心'], [41, 'OutmadeFee', '义齿加工结算']]],
  [104, '会员管理', [
    [50, 'CustomerCenter', '会员中心'], [51, 'CustomerEditAndDelete', '修改和删除会员'], [52, 'PrepaySale', '预付费充值'],
    [53, 'Prefer', '优惠卡销售'], [54, 'MessageRecord', '短信中心'],
  ]],
  [105, '库存管理', [
    [60, 'InStorage', '入库'], [61, 'OutStorage', '出库'], [62, 'Stock', '库存'], [63, 'Purchase', '采购计划'],
  ]],
  [106, '日常运营', [
    [70, 'SterilizeManage', '消毒管理'], [71, 'KeepAccounts', '日常记账'], [72, 'KeepAccountsAllList', '查看所有记账'],
    [73, 'KeepAccountsEdit', '修改和删除记账'], [74, 'JobSchedulingUnit', '排班中心'], [75, 'JobSchedulingStuff', '员工排班'],
    [76, 'StopWork', '歇业及休假'], [77, 'StopWorkEdit', '修改歇业及休假'],
  ]],
  [107, '统计', [[80, 'OperationalData', '运营数据'], [81, 'FinancialData', '财务数据']]],
  [108, '设置', [[90, 'User', '员工管理'], [91, 'BusinessSetup', '业务设置'], [92, 'BaseSetup', '基本配置']]],
] as const satisfies readonly Group[]

/** The rights that employees can be granted. */
export type ListedRight = (typeof groups)[number][2][number][1]

/**
 * Flattens the tree, with a group's record directly before those of its rights. Group 105 gives
 * five records: 105 with `PareantID` 0, then 60 to 63 with `PareantID` 105.
 */
export const rightRecords: readonly RightRecord[] = groups.flatMap(([group, name, rights]) => [
  { ID: group, PareantID: 0, OperationName: name, OperationCode: '' as const },
  ...rights.map(([ID, OperationCode, OperationName]) => ({ ID, PareantID: group, OperationName, OperationCode })),
])
