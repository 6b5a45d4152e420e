import { text } from '../core/text'
import type { CodeList, Kept } from './kept'
import type { Whose } from './patient-record'
import { behindCounts, table } from './table'

export const PreferLength: CodeList = { 0: '无有效期', 1: '半年', 2: '一年', 3: '两年', 4: '三年', 5: '五年', 9: '自定义' }
export const PreferScope: CodeList = { 0: '本单位', 1: '所有单位' }
export const CustomSource: CodeList = { 0: '前台登记', 1: '会员推荐', 2: '充值登记', 9: '其他' }
export const CustomerChoise: CodeList = {
  0: '按登记时间查询', 1: '姓名手机号查询', 2: '按会员来源查询', 3: '按预付费类型查询', 4: '按积分查询',
  5: '按预付费余额查询', 6: '按累计消费查询', 7: '已购买优惠卡的会员', 8: '未购买优惠卡的会员',
}

/** A member: an account with a balance, points and cards, to which guests are linked. */
export const member = {
  CustomerName: '',
  CustomerCode: '',
  Mobile: '',
  Email: '',
  OtherContactWay: '',
  PrepayType: 0,
  Balance: 0,
  PrepayMoneyTotal: 0,
  SendMoneyTotal: 0,
  /** A fraction: 0.9 takes a tenth off. */
  Discount: 1,
  PointsLeft: 0,
  PointsTotal: 0,
  CustomSource: 0,
  FromMember: 0,
  /** What the member who recommended him got for it. */
  PointsToRecMember: 0,
  Note: '',
}

/** A guest's link to a member, on its way until the member has confirmed it. */
const memberLink = { PatientID: 0, CustomerID: 0 }

type Fields = typeof member

/** A member as lists show him. */
export type MemberRow = Pick<Fields, 'CustomerName' | 'Mobile'> & Partial<Fields & Kept> & { ID: number }

export const memberLine = ({ CustomerName, Mobile, CustomerCode }: Pick<MemberRow, 'CustomerName' | 'Mobile' | 'CustomerCode'>): Whose =>
  [text`会员：${CustomerName}`, Mobile, `会员号：${CustomerCode || '无'}`]

/** A recharge of a member's balance, or money given back. */
export const prepaySale = {
  CustomerID: 0,
  PrepayTypeID: 0,
  PrepayIO: 0,
  /** Due. */
  PrepayMoney: 0,
  /** Paid. */
  OriginalPrepayMoney: 0,
  FreeMoney: 0,
  /** A fraction: 0.9 takes a tenth off. */
  PrepayDiscount: 1,
  PayType: 0,
  PrepaySource: 0,
  PayMoneyPerson: '',
  /** Which type the member had before. */
  PrepayTypeOld: 0,
  StuffID: 0,
  /** The movement that this one takes back. */
  ReturnPrepayID: 0,
  /** The movement that takes this one back. */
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

/** A discount card that a member bought. */
export const card = {
  CustomerID: 0,
  DepartmentID: 0,
  PreferTypeID: 0,
  /** What it is good for, as its type said it when it was sold. */
  PreferDetail: '',
  PreferValue: 1,
  LeftValue: 1,
  SaleMoney: 0,
  PayMoney: 0,
  PayType: 0,
  /** For how long, by its code; 0 for ever. */
  IsHaveExpire: 0,
  ExpiredDate: '',
  SaleStuffID: 0,
  Note: '',
  /** 1: given back. */
  Flag: 0,
  Returner: 0,
  ReturnMoney: 0,
  ReturnTime: '',
  ReturnNote: '',
}

export const tables = {
  members: table('Customer', member, {
    title: 'CustomerName',
    takes: { List: ['QueryType', 'MinPoints', 'MaxPoints', 'MinMoney', 'MaxMoney', 'PreferTypeID', 'CustomerStaticsChoice', 'MobileType', ...behindCounts], New: ['PatientID', 'Sex'] },
    adds: { ScoreRatioFlag: 0, ScoreRatio: 0 },
  }),
  memberLinks: table('CustomerBind', memberLink, { verbs: [] }),
  prepaySales: table('PrepaySale', prepaySale, {
    verbs: ['List', 'Info', 'New', 'Update'],
    takes: { List: ['TimeStaticsChoice'], New: ['Discount'] },
    /** The way of paying comes as its name. */
    adds: { PayType: '', PayTypeID: 0 },
  }),
  prepayTypes: table('PrepayType', prepayType, { title: 'PrepayTypeName' }),
  cardTypes: table('Prefertype', cardType, { title: 'PreferName' }),
  cards: table('Prefer', card, {
    takes: { List: ['CanUseFlag', 'TimeStaticsChoice'] },
    adds: { PayTypeName: '', PreferName: '', OrgID_ID: 0 },
    /** Some lists name the type, the others the card. */
    lists: { OrgID: '', PreferTypeName: '' },
  }),
}
