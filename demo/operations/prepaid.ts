/*
 * Keeps the movements on members' prepaid accounts: recharges, refunds and cancellations. A new
 * movement is stored by record, which turns it into signed amounts and posts them to the member's
 * balance and totals. An update posts only the difference between the old and the new effect.
 * Cancelling doesn't delete anything but adds an opposite movement, linked to the first by
 * ReturnPrepayID and ReturnID. After a recharge or a cancellation, the member's type and discount
 * are taken again from the last valid recharge.
 */
import { paytype } from '../../records/fee'
import { isCancelled } from '../../records/cards'
import { movementKind, overpaid, refundFault } from '../../records/prepaid'
import { post, settingsOf } from '../books'
import type { Clinic } from '../clinic'
import { entity } from '../entity'
import { plus, sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { needRight } from '../rights'

type Movement = Clinic['prepaySales']['rows'][number]
type Member = Clinic['members']['rows'][number]
interface Brought { paid: number; free: number; recharged: number }

/** Whether a movement is a recharge or belongs to one, as opposed to refunds from the balance. Only recharges have a type. */
export function isOfRecharge(clinic: Clinic, { PrepayIO, ReturnPrepayID }: Movement): boolean {
  // Follows the links back to the first movement, whose kind decides. A cancellation of a
  // cancelled recharge therefore still belongs to the recharge, while a cancelled refund doesn't.
  const before = clinic.prepaySales.find(ReturnPrepayID)
  return before ? isOfRecharge(clinic, before) : PrepayIO === movementKind.recharge
}

/** The effect of a movement on the member's account. */
export function brought(clinic: Clinic, movement: Movement): Brought {
  // Amounts of anything but a recharge count with the opposite sign. A recharge with 100 paid and
  // 20 free raises the balance by 120, and its cancellation, stored with the same amounts, lowers
  // it by 120.
  const signed = (money: number) => (movement.PrepayIO === movementKind.recharge ? money : plus(-money))
  // What was paid counts here, not the price in PrepayMoney, which may be higher.
  const paid = signed(movement.OriginalPrepayMoney)
  return { paid, free: signed(movement.FreeMoney), recharged: isOfRecharge(clinic, movement) ? paid : 0 }
}

const nothing: Brought = { paid: 0, free: 0, recharged: 0 }

/**
 * Posts the difference between two effects. For a new movement the earlier effect is nothing. If a
 * recharge is corrected from 100 to 80, the balance and the total of recharges change by -20.
 */
function bookTo(member: Member, now: Brought, before = nothing): void {
  const change = (of: (one: Brought) => number) => plus(of(now), -of(before))
  post([
    [member, 'Balance', change(({ paid, free }) => plus(paid, free)), '会员预付费余额不足！'],
    [member, 'PrepayMoneyTotal', change(({ recharged }) => recharged), '会员累计充值不足！'],
    [member, 'SendMoneyTotal', change(({ free }) => free), '会员累计赠送不足！'],
  ])
}

/** Saves a movement. Refuses if the member's balance isn't sufficient. */
function record({ clinic, user, orgID }: Call, member: Member, fields: Partial<Movement>): Movement {
  // CustomerID comes after the other fields, so a value among them can't replace the member being
  // booked.
  const movement = clinic.prepaySales.add({ OrgID: orgID, CreateUser: user.ID, ...fields, CustomerID: member.ID })
  try {
    bookTo(member, brought(clinic, movement))
  } catch (error) {
    // Takes the row out again if posting fails, so no movement remains without its effect on the
    // account.
    clinic.prepaySales.remove(movement.ID)
    throw error
  }
  return movement
}

/** Sets the member's type and discount from the last valid recharge. */
function takeTerms({ prepaySales }: Clinic, member: Member): void {
  // The last row in the table counts as the latest recharge. If no valid one is left, the member
  // falls back to type 0 and discount 1.
  const last = prepaySales.rows.findLast((one) => one.CustomerID === member.ID && one.PrepayIO === movementKind.recharge && !isCancelled(one))
  Object.assign(member, { PrepayType: last?.PrepayTypeID ?? 0, Discount: last?.PrepayDiscount ?? 1 })
}

/** The price and the payment, which can't exceed it. */
function priced(paid: number, PrepayMoney = paid) {
  // The amount must be above zero and have at most two decimals: 10.5 passes, while 10.555 changes
  // when rounded and is refused. Without a given price, the price equals the payment.
  const fault = paid > 0 && Number(paid.toFixed(2)) === paid ? overpaid(paid, PrepayMoney) : '付款金额有误！'
  if (fault) throw new Refusal(fault)
  return { PrepayMoney, OriginalPrepayMoney: paid }
}

function recharge(call: Call, member: Member): Movement {
  const { clinic, params } = call
  // A missing amount becomes 0, which priced refuses.
  const { PrepayMoney: paid = 0, PrepayTypeID = 0, FreeMoney, ...fields } = clinic.prepaySales.read(params)
  const type = clinic.prepayTypes.find(PrepayTypeID)
  // The terms of a known type take precedence over the free amount and the discount in the
  // request. PrepayTypeOld has to be read here, because takeTerms then replaces the member's type.
  const movement = record(call, member, {
    ...fields, ...priced(paid, type?.PrepayMoney), PrepayTypeID, FreeMoney: type?.FreeMoney ?? FreeMoney,
    PrepayDiscount: type?.Discount ?? Number(params.Discount), PrepayTypeOld: member.PrepayType,
  })
  // Must follow record, so that the new recharge is the one found last.
  takeTerms(clinic, member)
  return movement
}

function refund(call: Call, member: Member): Movement {
  needRight(call, 'FeeRetund')
  const fault = refundFault(call.params.PrepayMoney ?? '', member.Balance)
  if (fault) throw new Refusal(fault)
  const { PrepayMoney = 0, ...fields } = call.clinic.prepaySales.read(call.params)
  const movement = record(call, member, { ...fields, PrepayMoney, OriginalPrepayMoney: PrepayMoney })
  // After a refund the discount no longer applies. It stays at 1 until a recharge or a
  // cancellation sets the terms again.
  member.Discount = 1
  return movement
}

function cancel(call: Call, member: Member): Movement {
  needRight(call, 'FeeCancel', 'FeeRetund')
  const { clinic, params: { ReturnPrepayID, Note = '' } } = call
  const gone = clinic.prepaySales.find(ReturnPrepayID)
  // Refuses a missing movement as well as one that belongs to another member.
  if (gone?.CustomerID !== member.ID) throw new Refusal('充值记录不存在！')
  if (isCancelled(gone)) throw new Refusal('该记录已取消，不能重复取消！')
  // The new movement gets its own ID, time, organisation and author, and copies the rest.
  const { ID: _id, Createtime: _time, OrgID: _org, CreateUser: _user, ...fields } = gone
  // A cancelled refund is money that comes back: a negative refund.
  const amounts = ['PrepayMoney', 'OriginalPrepayMoney', 'FreeMoney'] as const
  // A refund of 50 is copied as -50. As brought turns the sign of non-recharges, the balance rises
  // by 50 again.
  if (gone.PrepayIO !== movementKind.recharge) for (const name of amounts) fields[name] = plus(-fields[name])
  const movement = record(call, member, { ...fields, PrepayIO: movementKind.cancellation, ReturnPrepayID: gone.ID, Note })
  // Set only after record has succeeded, so a refused cancellation leaves the movement valid.
  gone.ReturnID = movement.ID
  if (gone.PrepayIO === movementKind.cancellation) {
    // Deleting a cancellation restores the cancelled movement.
    movement.ReturnID = gone.ID
    // Has to happen before takeTerms, so that a restored recharge can supply the member's terms
    // again.
    clinic.prepaySales.find(gone.ReturnPrepayID)!.ReturnID = 0
  }
  takeTerms(clinic, member)
  return movement
}

const kinds = { [movementKind.recharge]: recharge, [movementKind.cancellation]: cancel, [movementKind.refund]: refund }

/** Members' balances and all movements except payments of fee sheets. */
export const operations: Operations = {
  ...entity('prepaySales', {
    ownOrganisation: true,
    // `PayType` is the payment method's name here, and `PayTypeID` its code.
    view: ({ PayType, OrgID }, { clinic }) => ({ PayType: paytype[PayType], PayTypeID: PayType, PrepayMoneySaleCommission: settingsOf(clinic, OrgID)?.PrepayVIPCommission }),
    filters: {
      TimeStaticsChoice: () => true,
      // The view has replaced PayType by a name, so the filter compares the code that the view put
      // into PayTypeID. The cast is needed because the stored row has no such field.
      PayType: (row, asked) => (row as unknown as { PayTypeID: number }).PayTypeID === Number(asked),
      // Cancellations copy the type of their recharge, so they are listed with it.
      PrepayTypeID: (row, asked, { clinic }) => row.PrepayTypeID === Number(asked) && isOfRecharge(clinic, row),
    },
    totals(rows, { clinic }) {
      // Uses signed amounts, so a recharge and its cancellation add up to zero.
      const all = rows.map((row) => brought(clinic, row))
      return { TotalPrepayMoney: sum(all, ({ paid }) => paid), TotalFeeMoney: sum(all, ({ free }) => free) }
    },
  }),

  PrepaySaleNew(call) {
    const member = call.clinic.members.find(call.params.CustomerID)
    if (!member) throw new Refusal('会员不存在或已被删除！')
    const make = kinds[Number(call.params.PrepayIO ?? 0) as keyof typeof kinds]
    return { ID: make(call, member).ID, msg: '操作成功' }
  },

  PrepaySaleUpdate({ clinic, params }) {
    const movement = clinic.prepaySales.find(params.ID)
    if (movement?.PrepayIO !== movementKind.recharge || isCancelled(movement)) throw new Refusal('该充值已取消，不能修改！')
    // Without a new amount, the payment stays as it was. CustomerID is dropped because a recharge
    // can't move to another member.
    const { PrepayMoney: paid = movement.OriginalPrepayMoney, CustomerID: _member, ...fields } = clinic.prepaySales.read(params)
    const { PrepayTypeID, PrepayMoney, FreeMoney } = movement
    // With a type, the price and the free amount stay as first recorded, and only the payment may
    // change up to that price. Without one, the price follows the payment.
    const changed = { ...movement, ...fields, ...(PrepayTypeID ? { ...priced(paid, PrepayMoney), FreeMoney } : priced(paid)) }
    // Posted before the movement is changed, because the old effect is still needed. If the
    // member's account can't cover the difference, the movement stays as it was.
    bookTo(clinic.members.find(movement.CustomerID)!, brought(clinic, changed), brought(clinic, movement))
    Object.assign(movement, changed)
    return { ID: movement.ID, msg: '更新成功!' }
  },
}
