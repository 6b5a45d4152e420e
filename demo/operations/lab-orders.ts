/*
 * Serves lab orders and the items that belong to them. What a user may do with an order comes from
 * labOrderOffers, which the update check, the item check and both deletions consult before they
 * let data change. Items point to their order through OutMadeID, so a change to an item is judged
 * by the state of its order. The exported wrappers call the operation of the same name that entity
 * made, and add their own steps before or after it.
 */
import { labOrderOffers, labState, stateTime } from '../../records/lab'
import type { Clinic } from '../clinic'
import { dateTime, day } from '../clock'
import { entity } from '../entity'
import { sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { matches } from '../query'
import { notAllowed } from '../rights'

type Order = Clinic['labOrders']['rows'][number]

const itemsOf = ({ labOrderItems }: Clinic, { ID }: { ID: number }) => labOrderItems.rows.filter(({ OutMadeID }) => OutMadeID === ID)
/**
 * The value of OutmadeChoice is an index into this list, so the order of the names matters: '2'
 * selects backTime. A missing or non-numeric choice falls back to Createtime.
 */
const times = ['Createtime', 'sendTime', 'backTime', 'trueSwearTime'] as const

/**
 * The payment period is that of the order's own organisation, not the caller's. That organisation
 * must exist, because the lookup isn't checked.
 */
const offers = ({ user, rights, clinic }: Call, order: Order) => labOrderOffers(order, { user: { UserID: user.ID }, rights }, {
  CancelPayDays: clinic.organisations.find(order.OrgID)!.CancelPayDays, today: day(clinic.now()),
})

const billFields = ['IsPayToManufactor', 'OutmadeMoney', 'PayPerson', 'PayTime', 'PayNote'] as const
const stateFields = ['OutmadeState', 'StateUser', 'StateTime', 'sendTime', 'backTime', 'trueSwearTime', 'OutmadeStateNote'] as const

const orders = entity('labOrders', {
  ownOrganisation: true,
  filters: {
    // Accepts every row, since the parameter only tells the next filter which time to compare.
    OutmadeChoice: () => true,
    Createtime: (order, asked, { params }) => matches(order[times[Number(params.OutmadeChoice) || 0]!], asked),
  },
  view(order, { clinic }) {
    const items = itemsOf(clinic, order)
    return {
      FinishedFactoryMobile: clinic.dentureLabs.find(order.FinishedFactoryID)?.Mobile ?? '',
      ToothNum: sum(items, ({ ToothNum }) => ToothNum),
      ToothMadeDetail: items.map(({ ToothMadeDetail }) => ToothMadeDetail).join('、'),
      LeftMoney: order.IsPayToManufactor ? 0 : order.OutmadeMoney,
    }
  },
  totals: (rows, { clinic }) => ({
    totaloutmademoney: sum(rows, ({ OutmadeMoney }) => OutmadeMoney),
    data2: rows.flatMap((order) => itemsOf(clinic, order).map(({ ToothMadeDetail, ToothNum }) =>
      ({ DoctorID: order.DoctorID, DoctorName: clinic.users.find(order.DoctorID)?.UserName ?? '', ToothMadeDetail, ToothNum }))),
  }),
  check(fields, call, before) {
    if (!before) return
    // A field counts as changed only if it was sent and differs from the stored value. A form may
    // therefore return the whole record while the user has the right to just one part.
    const changes = (names: readonly (keyof Order)[]) => names.some((name) => name in fields && fields[name] !== before[name])
    const may = offers(call, before)
    // Whatever isn't a billing, state or update-stamp field needs the general right to change,
    // which also covers fields added later.
    const own = (Object.keys(fields) as (keyof Order)[]).filter((name) => ![...billFields, ...stateFields, 'Updatetime', 'UpdateUser'].includes(name))
    if ((changes(billFields) && !may.pay) || (changes(stateFields) && !may.setState) || (changes(own) && !may.change)) throw new Refusal(notAllowed)
  },
})

function checkItem(fields: { OutMadeID?: number }, call: Call, before?: { OutMadeID: number }) {
  // A new item names its order in the fields. An update that omits OutMadeID uses the stored one.
  const order = call.clinic.labOrders.find(fields.OutMadeID ?? before?.OutMadeID)
  if (!order || !offers(call, order).change) throw new Refusal('该义齿加工已结束，不能修改明细！')
}
const items = entity('labOrderItems', { check: checkItem })

/** Lab orders and their items. */
export const operations: Operations = {
  ...orders,
  OutmadeUpdate(call) {
    const order = call.clinic.labOrders.find(call.params.ID)
    // Must be read before the update, because the comparison below relies on the update changing
    // this same row object.
    const before = order?.OutmadeState
    const answer = orders.OutmadeUpdate!(call)
    if (order && order.OutmadeState !== before && order.OutmadeState !== labState.open) {
      // The server sets the time if the user may not choose it.
      const { field } = stateTime(order.OutmadeState)
      if (!call.params[field]) order[field] = dateTime(call.clinic.now())
    }
    return answer
  },
  OutmadeDelete(call) {
    const order = call.clinic.labOrders.find(call.params.ID)
    // An order that still has items can't be deleted, so no item is left without its order.
    if (order && (!offers(call, order).remove || itemsOf(call.clinic, order).length)) throw new Refusal(notAllowed)
    return orders.OutmadeDelete!(call)
  },

  ...items,
  OutmadeDetailDelete(call) {
    const item = call.clinic.labOrderItems.find(call.params.ID)
    // No fields are passed, so the stored OutMadeID finds the order.
    if (item) checkItem({}, call, item)
    return items.OutmadeDetailDelete!(call)
  },
}
