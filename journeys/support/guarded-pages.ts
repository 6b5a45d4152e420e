/*
 * Describes, page by page, which buttons and fields depend on a right, and which request the
 * server has to refuse without it. Each entry is a function that gets a clinic, adds or picks the
 * records it needs and returns the address, the parameters and the guarded elements. It therefore
 * has to run before the page is opened, and on the same clinic that answers the requests. The
 * `asks` functions keep the IDs found there, so the page and the request concern the same record.
 */
import dayjs from 'dayjs'
import type { Right } from '../../records/rights'
import type { Clinic } from '../../demo/clinic'
import type { Answer } from '../../demo/operation'
import type { SignedIn } from '../../demo/testing'

/**
 * Covers two independent checks: what the page shows or says, and what the server answers. An
 * entry can have both `asks` and `refusal`, either or neither. An array in `needs` means that one
 * right is enough; if several are required together, each gets an entry of its own, as for the
 * members.
 */
interface Guarded {
  /** The button's name, or the label of an editable field. */
  name: string | RegExp
  /** One of these rights is required to see it. */
  needs: Right | readonly Right[]
  /** The request that the server must refuse without the right. Omitted if the button only opens a page. */
  asks?: (user: SignedIn) => Answer
  /** The message for users without the right, if the button is visible for everybody, e.g. a row. */
  refusal?: string
}

/**
 * `shared` tells a button that is hidden from one that hasn't loaded yet, so it must not depend on
 * the rights in `guarded`. The names in `behind` are tapped in their order, e.g. "已付收费" before
 * "查询".
 */
interface GuardedPage {
  url: string
  extras?: object
  /** A button or text that everybody sees once the page has loaded. */
  shared: string | RegExp
  /** The buttons to tap before the others appear. */
  behind?: readonly (string | RegExp)[]
  /**
   * Names may repeat, since each entry stands for one requirement and not for one button.
   */
  guarded: readonly Guarded[]
}

/**
 * Used by five pages that offer the same button. It needs no record of the clinic, so one constant
 * is enough.
 */
const addGuest: Guarded = {
  name: '添加客人', needs: ['Doctor', 'CaseCenter', 'PatientNewOnly'], asks: ({ send }) => send('PatientNew', { PatientName: '新来的', Mobile: '13911112222' }),
}

/**
 * Picks the first sheet with `PayFlag` 3 on which money was paid; those with 0 or a negative
 * amount don't count. The clinic has to contain one, otherwise reading its ID throws.
 */
const settled = ({ fees }: Clinic) => fees.rows.find(({ PayFlag, PayMoney }) => PayFlag === 3 && PayMoney > 0)!

/** All pages with buttons that need a right. They add missing records to the clinic. */
export const guardedPages: Readonly<Record<string, (clinic: Clinic) => GuardedPage>> = {
  'the day at home': () => ({
    url: 'app/main', shared: '首页', guarded: [
      { name: /^今日收费/, needs: 'FeeCenter' },
      { name: /^今日到店/, needs: 'CaseCenter' },
      { name: /^今日预约/, needs: 'PredatepCenter' },
      { name: /^库存报警/, needs: 'Stock' },
      { name: /^今日生日/, needs: 'ViewMobile' },
      { name: /^今日保健/, needs: 'HealthPlanCenter' },
    ],
  }),

  'the settings': () => ({
    url: 'app/main', shared: '首页', behind: ['设置'], guarded: [
      { name: '员工管理', needs: 'User', asks: ({ send }) => send('UserRoleUpdate', { UserID: 5, OrgID: 1, DetailList: '4' }) },
      { name: '数据控制', needs: 'BusinessSetup', asks: ({ send }) => send('OrgUpdate', { ID: 1, CancelPayDays: 30 }) },
      { name: '提成和积分', needs: 'BaseSetup', asks: ({ send }) => send('SettingUpdate', { RecommendPoint: 1 }) },
    ],
  }),
  'the statistics': () => ({
    url: 'app/mainframe/statistics', shared: '统计', guarded: [
      { name: '客人统计', needs: 'OperationalData', asks: ({ send }) => send('PatientStatics', { DefaultFlag: 1, OrgID: 1 }) },
      { name: '收费统计', needs: 'FinancialData', asks: ({ send }) => send('OverallFeeStatics', { DefaultFlag: 1 }) },
      { name: '业绩统计', needs: 'FinancialData', asks: ({ send }) => send('AchievementStatics', { UserID: 2 }) },
    ],
  }),

  "the list of the day's guests": () => ({ url: 'app/defaultlogics/CasePatientRecord_list', shared: '查询客人', guarded: [addGuest] }),
  'the guest centre': () => ({ url: 'app/defaultlogics/PatientCenter', shared: '返回', guarded: [addGuest] }),
  'the guest selection': () => ({ url: 'app/common/comm_Patientselect', shared: '返回', guarded: [addGuest] }),
  'the selection of booked guests': () => ({ url: 'app/commless/comm_Patientselect', shared: '返回', guarded: [addGuest] }),
  'the guest selection that opens files': () => ({ url: 'app/commless/comm_Patientselect2', shared: '返回', guarded: [addGuest] }),

  "the day's guests of colleagues": ({ visits, patients }) => {
    // A name of its own lets /司马文/ find exactly this guest among the others in the list.
    const { ID: PatientID } = patients.add({ PatientName: '司马文' })
    // Employee 3 is both the doctor and the creator, so neither field makes the visit one of the
    // user's own. It is dated now because the list shows the current day.
    visits.add({ PatientID, DoctorID: 3, CreateUser: 3, RecordTime: dayjs().format('YYYY-MM-DD HH:mm:ss') })
    // Colleagues' visits appear after a tap on "所有技师". The row is there for everybody, so the
    // missing right shows in the message after tapping it.
    return {
      url: 'app/defaultlogics/CasePatientRecord_list', shared: '查询客人', behind: ['所有技师'], guarded: [
        { name: /司马文/, needs: ['ServiceRecordAllList', 'ServiceRecordEditAndDelete'], refusal: '您无查看权限！' },
      ],
    }
  },
  "a guest's file": () => ({
    url: 'app/defaultlogics/Patient_caseInfo', extras: { fliter: { ID: 1 } }, shared: '新建记录', guarded: [{ name: '短信', needs: 'ViewMobile' }],
  }),
  "a guest's record": () => ({
    url: 'app/defaultlogics/PatientInfo', extras: { fliter: { ID: 1 } }, shared: '提交', guarded: [
      { name: '删除', needs: 'PatientEditAndDelete', asks: ({ send }) => send('PatientDelete', { ID: 1 }) },
      { name: '手机/电话', needs: 'ViewMobile' },
    ],
  }),

  'an appointment': ({ appointments }) => ({
    url: 'app/defaultlogics/predatepInfo', extras: { fliter: { ID: appointments.rows.find(({ PredateState }) => PredateState === 1)!.ID } }, shared: '档案', guarded: [{ name: '短信', needs: 'ViewMobile' }],
  }),
  'a follow-up': ({ followUps }) => ({
    url: 'app/defaultlogics/ReturnRecordBack_info', extras: { fliter: { ID: followUps.add({ PatientID: 1, DoctorID: 2 }).ID } },
    shared: /^处理状态/, guarded: [{ name: '电话', needs: 'ViewMobile' }],
  }),
  'a visit': ({ visits }) => {
    // The visit belongs to employee 3 in both fields, so that being its doctor or creator doesn't
    // replace the right.
    const { ID } = visits.add({ PatientID: 1, DoctorID: 3, CreateUser: 3, RecordTime: '2026-03-04 10:00:00' })
    // Without the right to read the visit, the page shows "你无权查看" instead of the content. `shared`
    // accepts both texts, since either means that the page has loaded.
    return {
      url: 'app/defaultlogics/ServiceRecord_Info', extras: { fliter: { ID } }, shared: /「服务内容」|你无权查看/, guarded: [
        { name: '打印', needs: ['ServiceRecordAllList', 'ServiceRecordEditAndDelete'] },
        { name: '编辑', needs: 'ServiceRecordEditAndDelete', asks: ({ send }) => send('ServiceRecordUpdate', { ID, Note: '改过' }) },
        { name: '删除', needs: 'ServiceRecordEditAndDelete', asks: ({ send }) => send('ServiceRecordDelete', { ID }) },
      ],
    }
  },

  'a settled sheet': (clinic) => {
    // Raises the limit for cancelling a payment to 9999 days, so that the age of the sheet isn't
    // the reason for a missing button or a refusal.
    clinic.organisations.find(1)!.CancelPayDays = 9999
    const { ID } = settled(clinic)
    // The two requests differ in kind: a refund creates a new sheet that refers to this one, while
    // cancelling changes this sheet itself.
    return {
      url: 'app/defaultlogics/FeePay_over', extras: { fliter: { ID } }, shared: '关闭', guarded: [
        { name: '退费', needs: 'FeeRetund', asks: ({ send }) => send('FeeNew', { PayIO: 1, ReturnMoneySheetID: ID }) },
        { name: '取消结账', needs: 'FeeCancel', asks: ({ send }) => send('FeeUpdate', { ID, PayDirection: 30 }) },
      ],
    }
  },
  "colleagues' sheets in the cashier centre": ({ fees, patients }) => {
    const { ID: PatientID } = patients.add({ PatientName: '司马文' })
    // Both the doctor and the creator are employee 3, which makes it a colleague's sheet for
    // everybody else.
    fees.add({ PatientID, DoctorID: 3, CreateUser: 3, PayFlag: 1, TotalFee: 321 })
    // The message ends with an ASCII "!" here and with a full-width "！" in the list of visits.
    // Copy such texts exactly as the page shows them, because they look almost the same.
    return {
      url: 'app/defaultlogics/PayFee_list', shared: '查询统计', guarded: [{ name: /司马文/, needs: ['FeeAllList', 'FeeReceive'], refusal: '您无查看权限!' }],
    }
  },
  "colleagues' sheets of a guest": ({ fees }) => {
    // The unusual total of 321 identifies the row, as the guest's name would be the same for each
    // sheet here.
    const { PatientID } = fees.add({ PatientID: 1, DoctorID: 3, CreateUser: 3, PayFlag: 1, TotalFee: 321 })
    // The guest is passed twice: `fliter` selects the sheets, and `PatientselectInfo` carries the
    // selected guest.
    return {
      url: 'app/defaultlogics/FeePay_Statistics', extras: { fliter: { PatientID }, PatientselectInfo: { PatientID } }, shared: /^累计消费/,
      guarded: [{ name: /￥321/, needs: ['FeeAllList', 'FeeReceive'], refusal: '您无查看权限!' }],
    }
  },
  "colleagues' sheets in the statistics": ({ fees }) => {
    // Total and paid amount are both 321, so /￥321/ finds the row whichever of them the list
    // shows.
    fees.add({ PatientID: 1, DoctorID: 3, CreateUser: 3, PayFlag: 1, TotalFee: 321, PayMoney: 321 })
    // `comm_List` is a general page, so `screen` has to say which list it shows.
    return {
      url: 'app/commless/comm_List', extras: { screen: 'statistics.OverallFeeStatics.FeeStatics_List' }, shared: '返回',
      guarded: [{ name: /￥321/, needs: 'FeeAllList', refusal: '您无查看权限！' }],
    }
  },
  'guests in the statistics': ({ patients }) => {
    patients.add({ PatientName: '司马文' })
    // There is no `refusal`, unlike for the sheets above: without the right, the guest's row must
    // not appear at all.
    return {
      url: 'app/commless/comm_List', extras: { screen: 'statistics.PatientStatics.PatientPage_list' }, shared: '返回', guarded: [{ name: /司马文/, needs: 'CaseCenter' }],
    }
  },
  'a number in the queue': ({ registrations }) => ({
    url: 'app/defaultlogics/regRecord_info', extras: { fliter: { ID: registrations.add({ PatientID: 1 }).ID } }, shared: '取消挂号', guarded: [
      { name: '档案', needs: ['ServiceRecordAllList', 'ServiceRecordEditAndDelete', 'Doctor', 'CaseCenter'], refusal: '您无查看档案档案权限！' },
    ],
  }),
  "an employee's roster": () => ({
    url: 'app/otherlogics/JobSchedu_info', shared: '周一', guarded: [{ name: '周一', needs: 'JobSchedulingStuff', refusal: '您无员工排班权限 !' }],
  }),
  'the filters for paid sheets': () => ({
    url: 'app/defaultlogics/PayFee_list', shared: '查询统计', behind: ['已付收费', '查询'], guarded: [{ name: /^收银人员/, needs: 'FeeAllList' }],
  }),
  'a submitted sheet': ({ fees, feeItems }) => {
    const { ID } = fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, PayFlag: 1, TotalFee: 100, PayMoney: 100 })
    // Gives the sheet an item for its whole total, so that the sheet and its items agree on 100.
    feeItems.add({ FeeID: ID, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100 })
    // The request pays 100 and leaves 0, which matches the total. A refusal then can't come from a
    // wrong amount.
    return {
      url: 'app/defaultlogics/PayFee_info', extras: { fliter: { ID } }, shared: '取消提交', guarded: [
        { name: '结账支付', needs: 'FeeReceive', asks: ({ send }) => send('FeeUpdate', { ID, PayDirection: 12, PayMoney: 100, LeftMoney: 0 }) },
      ],
    }
  },
  'the payment of a sheet': ({ fees }) => ({
    url: 'app/defaultlogics/FeePayType', shared: '完成支付', guarded: [{ name: /^收款时间/, needs: 'SetPayMoneyTime' }],
    extras: { fliter: { ID: fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1, Checker: 1, PayFlag: 2, TotalFee: 100, PayMoney: 100 }).ID } },
  }),
  'an item of a sheet': ({ fees, feeItems }) => {
    // The item needs a sheet to belong to, so the sheet is added first and its ID goes into
    // `FeeID`.
    const sheet = fees.add({ PatientID: 1, DoctorID: 2, CreateUser: 1 })
    const { ID } = feeItems.add({ FeeID: sheet.ID, FeeItemID: 1, FeeItem: '树脂充填', UnitPrice: 100, TotalFee: 100 })
    // The names of the two fields are strings and not patterns, so their brackets are taken
    // literally.
    const price: Guarded = { name: '单价(￥)', needs: 'FeePriceModefy', asks: ({ send }) => send('FeeDetailUpdate', { ID, UnitPrice: 1, TotalFee: 1 }) }
    // Both fields depend on the same right and are saved by the same request, which contains the
    // unit price and the subtotal. The copy therefore differs only in its name.
    return { url: 'app/defaultlogics/FeeDetail_info', extras: { fliter: { ID } }, shared: '确定', guarded: [price, { ...price, name: '小计(￥)' }] }
  },

  'a lab order': ({ labOrders }) => {
    // A new order is added instead of taking an existing one, so the entry doesn't depend on what
    // the clinic already contains.
    const { ID } = labOrders.add({ PatientID: 1, DoctorID: 2, CreateUser: 1 })
    return {
      url: 'app/defaultlogics/Outmade_Info', extras: { fliter: { ID } }, shared: '上传', guarded: [
        { name: '编辑结算', needs: 'OutmadeFee', asks: ({ send }) => send('OutmadeUpdate', { ID, IsPayToManufactor: 1, OutmadeMoney: 600 }) },
      ],
    }
  },

  'the members': () => {
    // Inside `asks`, `send` is the user's function from the parameter and not this constant of the
    // same name.
    const send: Guarded = { name: '发送', needs: 'MessageRecord', asks: ({ send }) => send('CustomerMessage', { MessageDetail: '您好' }) }
    // Sending needs both rights. Two entries for one button express this, whereas an array in
    // `needs` would accept either of them.
    return { url: 'app/otherlogics/Customer_list', shared: /^记录数/, guarded: [send, { ...send, needs: 'ViewMobile' }] }
  },
  'the filters for members': () => ({
    url: 'app/otherlogics/Customer_filters', shared: '返回', behind: [/^查询类型/], guarded: [
      { name: '按积分查询', needs: 'OperationalData', asks: ({ send }) => send('CustomerList', { QueryType: 4, MinPoints: 1, MaxPoints: 9 }) },
    ],
  }),
  'a new recharge': ({ members }) => ({
    url: 'app/otherlogics/PreferAndPrepayTo', shared: '提交', guarded: [{ name: /充值时间/, needs: 'SetPayMoneyTime' }],
    extras: { offer: { ID: 1, PrepayTypeName: '银卡会员', PrepayMoney: 1000, Discount: 0.95, FreeMoney: 50 }, CustomerInfo: members.find(1) },
  }),
  'a member': () => ({
    url: 'app/otherlogics/Customer_info', extras: { fliter: { ID: 1 } }, shared: '充值', guarded: [
      { name: '删除', needs: 'CustomerEditAndDelete', asks: ({ send }) => send('CustomerDelete', { ID: 1 }) },
      { name: '退会员费', needs: 'FeeRetund', asks: ({ send }) => send('PrepaySaleNew', { CustomerID: 1, PrepayIO: 2, PrepayMoney: 10 }) },
      { name: /档案$/, needs: 'CaseCenter' },
    ],
  }),
  "a member's record": () => ({
    url: 'app/common/comm_info', extras: { screen: 'otherlogics.Customer.Customer_message', fliter: { ID: 1 } }, shared: '会员编号', guarded: [
      { name: '提交', needs: 'CustomerEditAndDelete', asks: ({ send }) => send('CustomerUpdate', { ID: 1, Note: '改过' }) },
    ],
  }),
  "a member's guests": ({ members, patients }) => ({
    url: 'app/otherlogics/Customer_Patient', extras: { member: members.find(1) }, shared: /档案号：/, guarded: [{
      name: /^解绑/, needs: 'CustomerEditAndDelete',
      // Looks for the guest when the request is sent and not when the page is described. Member 1
      // must still have a linked guest at that time, otherwise reading the ID throws.
      asks: ({ send }) => send('CustomerBindNew', { CustomerID: 1, PatientID: patients.rows.find(({ CustomerID }) => CustomerID === 1)!.ID, BindDirection: 0 }),
    }],
  }),
  'a sold card': ({ cards }) => {
    // The button's name depends on this card: with 4 of 4 left it is "删除", with 3 of 4 left "退卡".
    // The values are read here, before a request can change them.
    const { ID, LeftValue, PreferValue } = cards.rows[0]!
    return {
      url: 'app/otherlogics/preferInfo', extras: { fliter: { ID } }, shared: '打印', guarded: [{
        name: LeftValue === PreferValue ? '删除' : '退卡', needs: ['FeeCancel', 'FeeRetund'],
        // The same request serves both names of the button, so it needs no distinction between a
        // used and an unused card.
        asks: ({ send }) => send('PreferUpdate', { ID, Flag: 1, ReturnMoney: 1, ReturnNote: '搬家' }),
      }],
    }
  },
  'a recharge': ({ prepaySales }) => {
    // Uses the first recharge in the clinic, which must have one. `CustomerID` comes from the same
    // row, so the cancellation names the member who made the recharge.
    const { ID, CustomerID } = prepaySales.rows[0]!
    // A recharge is cancelled by a new entry that refers to it in `ReturnPrepayID`, not by
    // deleting the old one.
    return {
      url: 'app/otherlogics/PrepaySale_info', extras: { fliter: { ID } }, shared: '打印', guarded: [
        { name: '取消充值', needs: ['FeeCancel', 'FeeRetund'], asks: ({ send }) => send('PrepaySaleNew', { CustomerID, PrepayIO: 1, ReturnPrepayID: ID, Note: '有误' }) },
      ],
    }
  },

  'the list of received goods': () => ({
    url: 'app/commless/comm_List', extras: { screen: 'otherlogics.InStorage.page_list' }, shared: '查询', guarded: [
      { name: '添加', needs: 'InStorage', asks: ({ send }) => send('InStorageNew', { ProductID: 1, Num: 1 }) },
    ],
  }),
  'the goods that are running out': () => ({
    url: 'app/otherlogics/WarningList', shared: '儿童牙刷', guarded: [
      { name: '生成采购单', needs: 'Purchase', asks: ({ send }) => send('PurchaseNew', { PurchaseState: 1, PurchaseDetail: '[]' }) },
    ],
  }),
  'a purchase in progress': ({ purchases }) => {
    // Relies on the clinic's first purchase, since none is added here; an empty table would make
    // this throw.
    const { ID } = purchases.rows[0]!
    return {
      url: 'app/otherlogics/Purchaseinfo_buy', extras: { fliter: { ID } }, shared: '打印', guarded: [
        { name: '修改计划', needs: 'Purchase', asks: ({ send }) => send('PurchaseUpdate', { ID, PurchaseState: 0 }) },
        { name: '确认入库', needs: 'Purchase' },
      ],
    }
  },
  'the filters for accounts': () => ({
    url: 'app/otherlogics/KeepAccount_list', shared: '记一笔', behind: ['查询'], guarded: [{ name: /^经手人/, needs: 'KeepAccountsAllList' }],
  }),
  "a colleague's entry in the accounts": ({ accountEntries }) => {
    // All three fields for people are 5, so the entry is a colleague's whichever of them decides.
    // This holds as long as the user who is tested isn't employee 5.
    const { ID } = accountEntries.add({ Operator: 5, ChargePerson: 5, CreateUser: 5, TotalMoney: 30, Type: 1 })
    // Both requests concern the same entry. The update comes first, because after a successful
    // deletion there would be nothing left to change.
    return {
      url: 'app/common/comm_info', extras: { screen: 'otherlogics.KeepAccount.page_info', fliter: { ID } }, shared: /批准人/, guarded: [
        { name: '提交', needs: 'KeepAccountsEdit', asks: ({ send }) => send('KeepAccountsUpdate', { ID, TotalMoney: 20 }) },
        { name: '删除', needs: 'KeepAccountsEdit', asks: ({ send }) => send('KeepAccountsDelete', { ID }) },
      ],
    }
  },
  "a colleague's leave": ({ leaves }) => {
    // As with the entry in the accounts, employee 5 fills each field for a person, so the user has
    // no part in this leave that could replace the right.
    const { ID } = leaves.add({ UserID: 5, AgreePersong: 5, CreateUser: 5, StopWorkType: 1, StartDate: '2030-01-01', EndDate: '2030-01-02' })
    // Here too the update precedes the deletion of the same record.
    return {
      url: 'app/otherlogics/StopWork_info', extras: { fliter: { ID } }, shared: /休假原因/, guarded: [
        { name: '提交', needs: 'StopWorkEdit', asks: ({ send }) => send('StopWorkUpdate', { ID, Note: '改过' }) },
        { name: '删除', needs: 'StopWorkEdit', asks: ({ send }) => send('StopWorkDelete', { ID }) },
      ],
    }
  },
  'leave and closures': () => ({
    url: 'app/commless/comm_List', extras: { screen: 'otherlogics.StopWork.page_list' }, shared: '返回', guarded: [
      { name: '添加', needs: 'StopWorkEdit', asks: ({ send }) => send('StopWorkNew', { StartDate: '2030-01-01', EndDate: '2030-01-02' }) },
    ],
  }),
}
