import { table } from './table'

/** The catalogue of charges has three levels: categories, their sub-categories, and the items that are charged. */
const department = {
  DepartmentName: '',
  /** 1: came with the system; it keeps its name and can't be deleted. */
  BuiltIn: 0,
  /** "REGISTER" marks the category of registration fees. */
  DepartmentCode: '',
  OrderNumber: 0,
}

/** The commission rates are fractions and together at most 1. */
const serviceType = {
  DepartmentID: 0,
  ServiceTypeName: '',
  CommonCommissionValueForDoctor: 0,
  CommonCommissionValueForNurse: 0,
  CommonCommissionValueForTalk: 0,
  OrderNumber: 0,
}

const service = {
  ServiceTypeID: 0,
  ServiceName: '',
  Unit: '',
  CommonPrice: 0,
  /** 1: its price is typed at the counter. */
  NonStandartPayFlag: 0,
  PreferentialYesOrNo: 0,
  IsUsing: 1,
  OrderNumber: 1,
  Note: '',
}

/** What an assistant's help is worth, in points. */
const performance = { DepartmentID: 0, PerformanceItem: '', PerformanceValue: 0, IsUsing: 1, Note: '' }

export const tables = {
  departments: table('Department', department, { title: 'DepartmentName', takes: { List: ['CaseFlow'] } }),
  serviceTypes: table('ServiceType', serviceType, { title: 'ServiceTypeName', lists: { DepartmentName: '' } }),
  services: table('Service', service, { title: 'ServiceName', takes: { List: ['DepartmentID'] }, lists: { DepartmentID: 0, DepartmentName: '', ServiceTypeName: '' } }),
  performances: table('Performance', performance, { title: 'PerformanceItem' }),
}
