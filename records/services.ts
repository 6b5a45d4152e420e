import { table } from './table'

/** The catalogue of charges has three levels: categories, subcategories and items. */
const department = {
  DepartmentName: '',
  /** 1: built-in. It can't be renamed or deleted. */
  BuiltIn: 0,
  /** "REGISTER": the category of registration fees. */
  DepartmentCode: '',
  OrderNumber: 0,
}

/** The commission rates are fractions with a sum of at most 1. */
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
  /** 1: the price is entered at the counter. */
  NonStandartPayFlag: 0,
  PreferentialYesOrNo: 0,
  IsUsing: 1,
  OrderNumber: 1,
  Note: '',
}

/** The points that assistants earn for a treatment. */
const performance = { DepartmentID: 0, PerformanceItem: '', PerformanceValue: 0, IsUsing: 1, Note: '' }

export const tables = {
  departments: table('Department', department, { title: 'DepartmentName', takes: { List: ['CaseFlow'] } }),
  serviceTypes: table('ServiceType', serviceType, { title: 'ServiceTypeName', lists: { DepartmentName: '' } }),
  services: table('Service', service, { title: 'ServiceName', takes: { List: ['DepartmentID'] }, lists: { DepartmentID: 0, DepartmentName: '', ServiceTypeName: '' } }),
  performances: table('Performance', performance, { title: 'PerformanceItem' }),
}
