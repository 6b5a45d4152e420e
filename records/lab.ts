import type { CodeList } from './kept'
import { table } from './table'

export const OutmadeType: CodeList = { 0: '固定义齿', 1: '活动义齿', 2: '种植义齿', 3: '正畸矫治器', 9: '其他' }
/** 6 ends the order: it goes back to the lab unused. */
export const OutmadeState: CodeList = { 0: '未送活', 1: '已送活', 2: '已回活', 3: '试戴', 4: '返工', 5: '已戴走', 6: '已退活' }
export const OutmadeChoice: CodeList = { 0: '登记时间', 1: '送活时间', 2: '回活时间', 3: '戴牙时间' }

/** What a denture lab makes for a guest. */
export const labOrder = {
  PatientID: 0,
  DoctorID: 0,
  OutmadeType: 0,
  PlanWearToothDate: '',
  FinishedFactoryID: 0,
  OutmadeName: '',
  Note: '',
  OutmadeState: 0,
  StateUser: 0,
  StateTime: '',
  sendTime: '',
  backTime: '',
  trueSwearTime: '',
  OutmadeStateNote: '',
  IsPayToManufactor: 0,
  OutmadeMoney: 0,
  PayPerson: 0,
  PayTime: '',
  PayNote: '',
  Updatetime: '',
  UpdateUser: 0,
}

export const labOrderItem = {
  OutmadeID: 0,
  TopRight: '',
  TopLeft: '',
  BottomRight: '',
  BottomLeft: '',
  ChildFlag: 0,
  ToothMadeDetail: '',
  OutMadeMaterial: '',
  ToothColor: '',
  Note: '',
}

export const tables = {
  labOrders: table('Outmade', labOrder),
  labOrderItems: table('OutmadeDetail', labOrderItem),
}
