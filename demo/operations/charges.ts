/*
 * Maintains charge categories, subcategories, services, prepayment types and card types. Nearly
 * everything is configuration for `entity`: `usedBy` names the table and column whose rows prevent
 * a deletion, and `check` refuses bad values. `GetTreeList` is the one operation written out here.
 */
import { entity } from '../entity'
import { Refusal, type Operations } from '../operation'

/** The catalogue of charges, assistants' points, and the types of cards on sale. */
export const operations: Operations = {
  ...entity('departments', {
    // All parts have phrases.
    filters: { CaseFlow: () => true },
    usedBy: [['serviceTypes', 'DepartmentID', '该收费大类下有收费子类，不能删除！']],
    // New categories have no `before` and pass. A built-in one can be saved as long as its name
    // stays the same.
    check(fields, _call, before) {
      if (before?.BuiltIn && fields.DepartmentName !== before.DepartmentName) throw new Refusal('内置收费大类不能修改！')
    },
  }),

  ...entity('serviceTypes', {
    usedBy: [['services', 'ServiceTypeID', '该收费子类下有收费项目，不能删除！']],
    check(fields, _call, before) {
      // Stored values fill in what the request leaves out, so changing one rate still checks the
      // sum of the three.
      const type = { ...before, ...fields }
      const rates = [type.CommonCommissionValueForDoctor, type.CommonCommissionValueForNurse, type.CommonCommissionValueForTalk]
      // Adds whole percents to avoid errors of decimal fractions: 0.33, 0.33 and 0.35 make 101 and
      // are refused, while exactly 100 passes.
      const percent = rates.reduce<number>((sum, rate = 0) => sum + Math.round(rate * 100), 0)
      if (percent > 100) throw new Refusal('各提成合计不得大于1.00！')
    },
  }),

  ...entity('services', {
    search: ['ServiceName'],
    order: 'ServiceTypeID,OrderNumber',
    view: ({ ServiceTypeID }, { clinic }) => ({ DepartmentID: clinic.serviceTypes.find(ServiceTypeID)?.DepartmentID }),
  }),

  /** The tree of categories, which have no parent, and subcategories, with separate numbers. */
  GetTreeList({ clinic }) {
    const categories = clinic.departments.rows.map(({ ID, DepartmentName: Name }) => ({ ID, Name, ParentID: '' }))
    // Subcategory 7 becomes 1007. The numbers stay distinct while those of the categories don't
    // exceed 1000.
    const types = clinic.serviceTypes.rows.map(({ ID, ServiceTypeName: Name, DepartmentID: ParentID }) => ({ ID: 1000 + ID, Name, ParentID }))
    return { data: { items: [...categories, ...types] } }
  },


  ...entity('prepayTypes', {
    usedBy: [['members', 'PrepayType', '已有会员使用该预付费类型，不能删除！']],
    // Checks the stored and new values together. A bonus equal to the payment is still accepted.
    check(fields, _call, before) {
      const { FreeMoney = 0, PrepayMoney = 0 } = { ...before, ...fields }
      if (FreeMoney > PrepayMoney) throw new Refusal('赠送金额: 请输入0~充值金额之间的整数！')
    },
  }),

  ...entity('cardTypes', {
    usedBy: [['cards', 'PreferTypeID', '该优惠卡已有销售记录，不能删除！']],
  }),
}
