/*
 * Fills the price list: categories with their service types and items, then performance items,
 * prepay types and card types. The nested catalogue is walked in its written order, and the ID
 * returned for each row links the level below to it. Other seeds pick services, prepay types and
 * card types by their position in the rows, so an entry inserted in the middle changes what past
 * visits are charged for.
 */
import type { Clinic } from '../clinic'

type Item = readonly [name: string, unit: string, price: number]

/** Categories, subcategories and items. */
const catalogue: Readonly<Record<string, Readonly<Record<string, readonly Item[]>>>> = {
  口腔内科: {
    补牙: [['树脂充填（单面）', '颗', 280], ['树脂充填（多面）', '颗', 420], ['玻璃离子充填', '颗', 160]],
    根管治疗: [['前牙根管治疗', '颗', 800], ['磨牙根管治疗', '颗', 1600], ['根管再治疗', '颗', 2200]],
  },
  牙周护理: {
    洁治: [['超声洁牙', '次', 198], ['喷砂抛光', '次', 120]],
    牙周治疗: [['龈下刮治', '颗', 90], ['牙周上药', '次', 60]],
  },
  口腔修复: { 冠桥: [['全瓷冠', '颗', 3200], ['金属烤瓷冠', '颗', 1200]], 活动义齿: [['隐形义齿', '副', 1800]] },
  口腔种植: { 种植体: [['种植体植入', '颗', 6800], ['骨粉', '瓶', 1500.5]] },
  口腔外科: { 拔牙: [['普通拔牙', '颗', 150], ['阻生智齿拔除', '颗', 900]] },
  儿童齿科: { 预防: [['窝沟封闭', '颗', 100], ['涂氟', '次', 150]] },
  口腔正畸: { 矫治器: [['隐形矫治', '例', 26800], ['金属自锁矫治', '例', 15800]] },
  影像检查: { 拍片: [['小牙片', '张', 30], ['全景片', '张', 120], ['CBCT', '次', 380]] },
}

export function seedCharges(clinic: Clinic): void {
  // The index restarts for each category, so order numbers count from 1 within their own parent.
  const add = (DepartmentID: number, types: Readonly<Record<string, readonly Item[]>>) => {
    Object.entries(types).forEach(([ServiceTypeName, items], at) => {
      const rates = { CommonCommissionValueForDoctor: 0.3, CommonCommissionValueForNurse: 0.05, CommonCommissionValueForTalk: 0.02 }
      const { ID: ServiceTypeID } = clinic.serviceTypes.add({ DepartmentID, ServiceTypeName, OrderNumber: at + 1, ...rates })
      items.forEach(([ServiceName, Unit, CommonPrice], order) =>
        clinic.services.add({ ServiceTypeID, ServiceName, Unit, CommonPrice, PreferentialYesOrNo: 1, OrderNumber: order + 1 }))
    })
  }
  // Text keys keep their written order: 口腔内科 comes first and 影像检查 eighth, which leaves number 9
  // for the registration fees added below.
  Object.entries(catalogue).forEach(([DepartmentName, types], at) => {
    add(clinic.departments.add({ DepartmentName, OrderNumber: at + 1 }).ID, types)
  })
  // The app finds registration fees by this category's number.
  clinic.departments.add({ ID: 9, DepartmentName: '挂号费', BuiltIn: 1, DepartmentCode: 'REGISTER' })
  add(9, { 门诊挂号: [['普通号', '次', 10], ['专家号 - 上午', '次', 50]] })
  // Found by name, so a renamed item must be renamed here too, or the assignment throws. The row
  // stays in place, which keeps the positions of all later services.
  clinic.services.rows.find(({ ServiceName }) => ServiceName === '玻璃离子充填')!.IsUsing = 0

  // Without `as const` each element would have the type string or number, and the three fields
  // would not type-check.
  for (const [DepartmentID, PerformanceItem, PerformanceValue] of [[1, '协助补牙', 2], [1, '协助根管治疗', 5], [4, '协助种植手术', 10]] as const) {
    clinic.performances.add({ DepartmentID, PerformanceItem, PerformanceValue })
  }

  clinic.prepayTypes.add({ PrepayTypeName: '银卡会员', PrepayMoney: 1000, FreeMoney: 50, Discount: 0.95 })
  clinic.prepayTypes.add({ PrepayTypeName: '金卡会员', PrepayMoney: 5000, FreeMoney: 500, Discount: 0.9 })
  clinic.prepayTypes.add({ PrepayTypeName: '开业特惠', PrepayMoney: 2000, FreeMoney: 300, Discount: 0.85, CanBeSale: 0 })

  // This one must stay first: seedCard takes row 0 and charges one use as 498 / 4 = 124.5.
  clinic.cardTypes.add({
    PreferName: '洁牙年卡', DepartmentID: 2, ServiceTypeNameID: 3, PreferValue: 4, SaleMoney: 498, ExpiredDateFlag: 2, CreateUser: 1,
    PreferTypeDetail: '超声洁牙4次，含抛光和口腔检查。限本人使用。',
  })
  clinic.cardTypes.add({ PreferName: '儿童涂氟卡', DepartmentID: 6, ServiceTypeNameID: 9, PreferValue: 6, SaleMoney: 600, ExpiredDateFlag: 3, CreateUser: 1 })
  clinic.cardTypes.add({ PreferName: '牙周维护卡', DepartmentID: 2, ServiceTypeNameID: 3, PreferValue: 3, SaleMoney: 1000, ExpiredDateFlag: 9, CreateUser: 1 })
}
