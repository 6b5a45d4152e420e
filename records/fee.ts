import type { CodeList, Refers, Stamps } from './fields'
import { patientLine, type PatientNote, type Whose } from './patient-record'
import { table } from './table'

export const FeeSheetType: CodeList = { 0: '到店收费', 1: '非到店收费', 2: '使用优惠卡', 3: '挂号费' }
export const PayFlag: CodeList = { 0: '未提交', 1: '已提交', 2: '结账中', 3: '已结账' }
export const paytype: CodeList = { 0: '现金', 1: '银行卡', 2: '微信', 3: '支付宝', 4: '预付费', 5: '积分', 9: '其他', 100: '优惠卡' }
/** The payment methods of registrations, cards and the book of accounts. */
export const PayTypeSales: CodeList = { 0: '现金', 1: '银行卡', 2: '微信', 3: '支付宝', 9: '其他' }
export const CheckerChoice: CodeList = { 0: '交费单', 1: '欠款单', 2: '退费单', 3: '优惠卡收费单' }

/** `PayFlag`: a sheet's state. */
export const sheetState = { open: 0, submitted: 1, paying: 2, settled: 3 } as const

/** A fee sheet. */
export const fee = {
  FeeSheetType: 0,
  /** 0: a sale to a walk-in customer. */
  PatientID: 0,
  ServerRecordID: 0,
  PreferID: 0,
  DepartmentID: 0,
  DoctorID: 0,
  Nurse1ID: 0,
  Nurse2ID: 0,
  NegotiatorID: 0,
  ReferralID: 0,
  PayFlag: 0,
  PayIO: 0,
  /** 1: pays the arrears of an earlier sheet. */
  IsPayLeftMoney: 0,
  /** The sheet with the arrears. */
  LeftMoneySheetID: 0,
  /** The sheet that pays this one's arrears. */
  PayLeftMoneySheetID: 0,
  /** The settled sheet that this one refunds. */
  ReturnMoneySheetID: 0,
  /** 0: catalogue items, 1: a fixed list with typed amounts, 2: catalogue and typed items. */
  NonStandartPayFlag: 0,
  TotalFee: 0,
  /** A fraction: 0.9 is a discount of 10 %. */
  DiscountValue: 1,
  PayMoney: 0,
  LeftMoney: 0,
  Checker: 0,
  PayTime: '',
  RegNote: '',
  PayNote: '',
  PayTypeNote: '',
  /** The points that the member earned. */
  GetPoints: 0,
}

/** An item of a fee sheet: a service or a product. */
export const feeItem = {
  FeeID: 0,
  /** 0: service, 1: product. */
  ServerOrProduct: 0,
  FeeType: 0,
  /** The catalogue item; 0 for typed items. */
  FeeItemID: 0,
  FeeItem: '',
  Unit: '',
  Num: 1,
  UnitPrice: 0,
  TotalFee: 0,
  /** 1: the sheet's discount applies. */
  PreferentialYesOrNo: 0,
  /** The item's share of the payment, or the refund on a refund sheet. */
  PayMoney: 0,
  LeftMoney: 0,
  /** The refund sheet for this item. On a refund sheet: the refunded item. */
  ReturnFeeID: 0,
  ReturnMoney: 0,
  Note: '',
}

export const feePayment = { FeeID: 0, PayType: 0, PayTypeNote: '', Money: 0, Points: 0 }

export const refers = {
  PayType: paytype, PayIO: { 0: '交费', 1: '退费' }, FeeType: 'serviceTypes', Nurse1ID: 'users', Nurse2ID: 'users',
  NegotiatorID: 'users', ReferralID: 'users', Checker: 'users',
} satisfies Refers

export const tables = {
  fees: table('Fee', fee, {
    takes: {
      List: ['DefaultFlag0', 'DefaultFlag2', 'StartEndPayTime', 'CheckerChoice', 'CustomerID', 'CustomerFlag', 'UsePointsFlag', 'UsePreferFlag', 'PrepayFlag',
        'PayStartEndTime', 'StaticsType', 'PayType',
      ],
      Update: ['PayDirection', 'PayTypeJSON', 'FeeDiscountFlag'],
    },
    adds: {
      CustomerID: 0,
      /** The guest's total arrears; in lists. */
      PatientLeftMoney: 0,
      /** At the cashier's: the amounts that balance and points cover. */
      PayTypeRows: [] as { PayType: number; Money: number; Points: number }[],
      TotalFeeForPrepayPoints: 0,
    },
  }),
  feeItems: table('FeeDetail', feeItem, {
    takes: { List: ['StartEndPayTime', 'PayTime', 'DoctorID', 'PayIO', 'StaticsFlag', 'ServeOrProduct', 'Nurse1ID', 'Nurse2ID', 'ReferralID', 'NegotiatorID'], New: ['ItemJSON'] },
    adds: { ServeOrProduct_Name: '' },
  }),
  feePayments: table('FeePay', feePayment, { verbs: ['List'] }),
}

/** The texts of codes and people, e.g. `DoctorID_Name` for `DoctorID`. */
interface Texts { readonly [text: `${string}_Name`]: string }

/** A sheet as returned by the server, with its guest. */
export type FeeSheet = typeof fee & Stamps & Texts & {
  PatientName?: string
  Mobile?: string
  DocumentCode?: string
  /** The guest's member account. */
  CustomerID?: number
  /** At the cashier's: the amounts that balance and points cover. */
  PayTypeRows?: { PayType: number; Money: number; Points: number }[]
  TotalFeeForPrepayPoints?: number
}
export type FeeItem = typeof feeItem & Stamps & Texts & { FeeTypeName?: string }

export type SheetKind = 'charge' | 'makeUp' | 'refund' | 'cardUse'

export function sheetKind({ PayIO, IsPayLeftMoney, FeeSheetType }: Partial<Pick<typeof fee, 'PayIO' | 'IsPayLeftMoney' | 'FeeSheetType'>>): SheetKind {
  if (PayIO === 1) return 'refund'
  if (IsPayLeftMoney === 1) return 'makeUp'
  return FeeSheetType === 2 ? 'cardUse' : 'charge'
}

/** The guest's name for page headers. */
export const sheetGuest = (sheet: Pick<FeeSheet, 'PatientID'> & Partial<PatientNote>): Whose =>
  sheet.PatientID ? patientLine({ PatientName: '', ...sheet }) : ['散客']
