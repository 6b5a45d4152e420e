import type { CodeList } from './kept'

export const FeeSheetType: CodeList = { 0: '到店收费', 1: '非到店收费', 2: '优惠卡使用', 3: '散客收费' }
export const PayFlag: CodeList = { 0: '未提交', 1: '已提交', 2: '结账中', 3: '已结账' }
export const PayIO: CodeList = { 0: '交费', 1: '退费' }
export const paytype: CodeList = { 0: '现金', 1: '银行卡', 2: '微信', 3: '支付宝', 4: '预付费', 5: '积分', 9: '其他', 100: '优惠卡' }
/** How registrations, cards and the book of accounts are paid. */
export const PayTypeSales: CodeList = { 0: '现金', 1: '银行卡', 2: '微信', 3: '支付宝', 9: '其他' }
export const CheckerChoice: CodeList = { 0: '按收费单', 1: '按支付方式', 2: '按技师' }

/** A charge sheet. */
export const fee = {
  FeeSheetType: 0,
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
  /** 1: pays what an earlier sheet left open. */
  IsPayLeftMoney: 0,
  LeftMoneySheetID: 0,
  PayLeftMoneySheetID: 0,
  ReturnMoneySheetID: 0,
  /** 0 items from the catalogue, 1 a fixed list of items with typed amounts, 2 the catalogue and typed items. */
  NonStandartPayFlag: 0,
  TotalFee: 0,
  DiscountValue: 1,
  PayMoney: 0,
  LeftMoney: 0,
  Checker: 0,
  PayTime: '',
  RegNote: '',
  PayNote: '',
  PayTypeNote: '',
}

/** One line of a charge sheet: a service or a product. */
export const feeItem = {
  FeeID: 0,
  /** 0 a service, 1 a product. */
  ServerOrProduct: 0,
  FeeType: 0,
  FeeItemID: 0,
  FeeItem: '',
  Unit: '',
  Num: 1,
  UnitPrice: 0,
  TotalFee: 0,
  PayMoney: 0,
  Note: '',
}

export const feePayment = { FeeID: 0, PayType: 0, PayTypeNote: '', Money: 0, Points: 0 }
