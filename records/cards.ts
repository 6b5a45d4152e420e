import { text } from '../lib/text'
import type { CodeList, Refers, Stamps } from './fields'
import type { Whose } from './patient-record'
import { behindCounts, table } from './table'

export const PreferLength: CodeList = { 0: '无有效期', 1: '半年', 2: '一年', 3: '两年', 4: '三年', 5: '五年', 9: '自定义' }
export const PreferScope: CodeList = { 0: '本单位', 1: '所有单位' }
export const CustomSource: CodeList = { 0: '前台登记', 1: '会员推荐', 2: '充值登记', 9: '其他' }
export const CustomerChoise: CodeList = {
  0: '按登记时间查询', 1: '姓名手机号查询', 2: '按会员来源查询', 3: '按预付费类型查询', 4: '按积分查询',
  5: '按预付费余额查询', 6: '按累计消费查询', 7: '已购买优惠卡的会员', 8: '未购买优惠卡的会员',
}

/** A member: an account with a balance, points and cards. Guests are linked to it. */
export const memberFields = {
  CustomerName: '',
  CustomerCode: '',
  Mobile: '',
  Email: '',
  OtherContactWay: '',
  PrepayType: 0,
  Balance: 0,
  PrepayMoneyTotal: 0,
  SendMoneyTotal: 0,
  /** A fraction: 0.9 is a discount of 10 %. */
  Discount: 1,
  PointsLeft: 0,
  PointsTotal: 0,
  CustomSource: 0,
  FromMember: 0,
  /** The points that the recommending member received. */
  PointsToRecMember: 0,
  Note: '',
}

/** A link between a guest and a member that the member hasn't confirmed yet. */
const memberLink = { PatientID: 0, CustomerID: 0 }

type Fields = typeof memberFields

/** A member in lists. */
export type MemberRow = Pick<Fields, 'CustomerName' | 'Mobile'> & Partial<Fields & Stamps> & { ID: number }

export const memberLine = ({ CustomerName, Mobile, CustomerCode }: Pick<MemberRow, 'CustomerName' | 'Mobile' | 'CustomerCode'>): Whose =>
  [text`会员：${CustomerName}`, Mobile, `会员号：${CustomerCode || '无'}`]

/** A recharge of a member's balance, or a refund. */
export const prepaySale = {
  CustomerID: 0,
  PrepayTypeID: 0,
  PrepayIO: 0,
  /** The amount due. */
  PrepayMoney: 0,
  /** The amount paid. */
  OriginalPrepayMoney: 0,
  FreeMoney: 0,
  /** A fraction: 0.9 is a discount of 10 %. */
  PrepayDiscount: 1,
  PayType: 0,
  PrepaySource: 0,
  PayMoneyPerson: '',
  /** The member's previous type. */
  PrepayTypeOld: 0,
  StuffID: 0,
  /** The movement that this one cancels. */
  ReturnPrepayID: 0,
  /** The movement that cancels this one. */
  ReturnID: 0,
  Note: '',
}

const prepayType = { PrepayTypeName: '', PrepayMoney: 0, FreeMoney: 0, Discount: 1, CanBeSale: 1, Note: '' }

export const cardType = {
  PreferName: '',
  DepartmentID: 0,
  ServiceTypeNameID: 0,
  PreferValue: 1,
  SaleMoney: 0,
  ExpiredDateFlag: 0,
  PreferTypeDetail: '',
  PreferScope: 0,
  CanBeSale: 1,
  Note: '',
}

/** A discount card that was sold to a member. */
export const card = {
  CustomerID: 0,
  DepartmentID: 0,
  PreferTypeID: 0,
  /** What the card covers, copied from its type at the sale. */
  PreferDetail: '',
  PreferValue: 1,
  LeftValue: 1,
  SaleMoney: 0,
  PayMoney: 0,
  PayType: 0,
  /** The code of the validity; 0 is unlimited. */
  IsHaveExpire: 0,
  ExpiredDate: '',
  SaleStuffID: 0,
  Note: '',
  /** 1: returned. */
  Flag: 0,
  Returner: 0,
  ReturnMoney: 0,
  ReturnTime: '',
  ReturnNote: '',
}

export const refers = {
  ExpiredDateFlag: PreferLength, PrepaySource: { 0: '前台充值', 1: '线上充值' }, PreferTypeID: 'cardTypes',
  ServiceTypeNameID: 'serviceTypes', FromMember: 'members', PrepayType: 'prepayTypes',
  PrepayTypeOld: 'prepayTypes', StuffID: 'users', SaleStuffID: 'users', Returner: 'users',
} satisfies Refers

/** Whether a balance movement was cancelled by another one. */
export const isCancelled = ({ ReturnID }: { ReturnID?: number }): boolean => (ReturnID ?? 0) > 0

export const tables = {
  members: table('Customer', memberFields, {
    title: 'CustomerName',
    takes: { List: ['QueryType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID', 'CustomerStaticsChoice', 'MobileType', ...behindCounts], New: ['PatientID', 'Sex'] },
    adds: { ScoreRatioFlag: 0, ScoreRatio: 0 },
  }),
  memberLinks: table('CustomerBind', memberLink, { verbs: [] }),
  prepaySales: table('PrepaySale', prepaySale, {
    verbs: ['List', 'Info', 'New', 'Update'],
    takes: { List: ['TimeStaticsChoice'], New: ['Discount'] },
    /** `PayType` is the payment method's name here. */
    adds: { PayType: '', PayTypeID: 0 },
    isCancelled,
  }),
  prepayTypes: table('PrepayType', prepayType, { title: 'PrepayTypeName' }),
  cardTypes: table('Prefertype', cardType, { title: 'PreferName' }),
  cards: table('Prefer', card, {
    takes: { List: ['CanUseFlag', 'TimeStaticsChoice'] },
    adds: { PayTypeName: '', PreferName: '', OrgID_ID: 0 },
    /** Lists contain the name of the type or of the card. */
    lists: { OrgID: '', PreferTypeName: '' },
    isCancelled: ({ Flag }) => Flag === 1,
  }),
}
