/*
 * Answers the requests that create, list, change and delete fee sheets. The general operations
 * come from `entity` with the list rules, and those defined below replace the ones of the same
 * name. `FeeNew` picks one of three ways to make a sheet and then recounts it. `FeeUpdate` either
 * edits an open sheet or runs one of the moves, which is the way a sheet gets from one state to
 * the next. Make-up and refund sheets are linked to the settled sheet they come from, and
 * `FeeDelete` has to undo these links.
 */
import { PayFlag, sheetState } from '../../records/fee'
import { feeMoves, type FeeMove } from '../../records/fee-moves'
import { itemsOf, owed, type Item, type Sheet } from '../books'
import type { Clinic } from '../clinic'
import { entity, list } from '../entity'
import { linePrice, sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { needRight } from '../rights'
import { ownSheet, recount } from './fee-items'
import { byTechnician, rules } from './fee-lists'
import { moves } from './fee-moves'

/** Changes a sheet's employees and note, or its discount. */
function edit(sheet: Sheet, { clinic, params }: Call): void {
  if (sheet.PayFlag !== sheetState.open) throw new Refusal('收费单已提交，不能修改！')
  if (params.DiscountValue !== undefined) {
    const { FeeDiscountFlag = 0, MinFeeDiscountValue = 0 } = clinic.organisations.find(sheet.OrgID) ?? {}
    if (!FeeDiscountFlag) throw new Refusal('本单位不允许手工打折！')
    const rate = Number(params.DiscountValue)
    // The rate is a fraction of at most 1, where 1 is no discount. Written as a negated condition
    // so that NaN is refused too.
    if (!(rate >= MinFeeDiscountValue && rate <= 1)) throw new Refusal(`折扣不能低于${MinFeeDiscountValue}！`)
    sheet.DiscountValue = rate
    // The items get their new prices before the recount. A request with a discount ends here, so
    // other fields sent along are not applied.
    for (const item of itemsOf(clinic, sheet)) item.TotalFee = linePrice(item, rate)
    return recount(clinic, sheet)
  }
  // Fields read from the request replace the sheet's own, and the others keep their values. Only
  // these seven are written back, so a request can't change amounts or the state here.
  const { DoctorID, Nurse1ID, Nurse2ID, NegotiatorID, ReferralID, RegNote, Createtime } = { ...sheet, ...clinic.fees.read(params) }
  Object.assign(sheet, { DoctorID, Nurse1ID, Nurse2ID, NegotiatorID, ReferralID, RegNote, Createtime })
}

/** The data that a sheet takes over from the settled one it is based on. */
function following(source: Sheet | undefined): Partial<Sheet> {
  // A missing source is refused here as well, so callers may use `source!` after this call but not
  // before.
  if (source?.PayFlag !== sheetState.settled) throw new Refusal('原收费单未结账！')
  const { PatientID, ServerRecordID, DepartmentID, DoctorID, Nurse1ID, Nurse2ID, NegotiatorID, ReferralID, NonStandartPayFlag } = source
  return { PatientID, ServerRecordID, DepartmentID, DoctorID, Nurse1ID, Nurse2ID, NegotiatorID, ReferralID, NonStandartPayFlag }
}

function newMakeUp({ clinic, user, orgID, params }: Call): Sheet {
  const source = clinic.fees.find(params.LeftMoneySheetID)
  const head = following(source)
  // Only one make-up sheet at a time: PayLeftMoneySheetID is set below and blocks a second one
  // until the first is deleted.
  if (!source!.LeftMoney || source!.PayLeftMoneySheetID) throw new Refusal('该收费单没有欠款，或已有补交欠款单！')
  const sheet = clinic.fees.add({ ...head, OrgID: orgID, CreateUser: user.ID, IsPayLeftMoney: 1, LeftMoneySheetID: source!.ID })
  source!.PayLeftMoneySheetID = sheet.ID
  // Only items with a debt are taken over, and the debt becomes their price. Two items that owe 30
  // and 0 give one new item of 30.
  for (const { FeeType, FeeItemID, FeeItem, ServerOrProduct, Unit, LeftMoney } of itemsOf(clinic, source!).filter((item) => item.LeftMoney > 0)) {
    clinic.feeItems.add({ FeeID: sheet.ID, FeeType, FeeItemID, FeeItem, ServerOrProduct, Unit, UnitPrice: LeftMoney, TotalFee: LeftMoney })
  }
  return sheet
}

function newRefund(call: Call): Sheet {
  needRight(call, 'FeeRetund')
  const { clinic, user, orgID, params } = call
  const source = clinic.fees.find(params.ReturnMoneySheetID)
  const head = following(source)
  // Neither a refund nor a sheet with a FeeSheetType above 1 can be refunded.
  if (source!.PayIO || source!.FeeSheetType > 1) throw new Refusal('该收费单不能退费！')
  return clinic.fees.add({ ...head, OrgID: orgID, CreateUser: user.ID, PayIO: 1, ReturnMoneySheetID: source!.ID })
}

/** Records the visit of a guest who is charged for one that nobody has recorded yet. */
function newVisit({ visits }: Clinic, sheet: Sheet): void {
  const { OrgID, CreateUser, Createtime, PatientID, DepartmentID, DoctorID, Nurse1ID: AidNurse1ID, Nurse2ID: AidNurse2ID, NegotiatorID, ReferralID } = sheet
  // Looked up before the new visit is added, which would otherwise count as an earlier one. 0 is a
  // guest's first visit, 1 a later one.
  const RecordType = visits.rows.some((visit) => visit.PatientID === PatientID) ? 1 : 0
  sheet.ServerRecordID = visits.add({
    OrgID, CreateUser, Createtime, PatientID, RecordTime: Createtime, RecordType, DepartmentID, DoctorID, AidNurse1ID, AidNurse2ID, NegotiatorID, ReferralID,
  }).ID
}

function newCharge({ clinic, user, orgID, params }: Call): Sheet {
  // A discount sent with a new sheet is dropped. The member's own rate applies, or 1, and a manual
  // one has to pass the checks in `edit`.
  const { DiscountValue: _rate, ...fields } = clinic.fees.read(params)
  const card = clinic.cards.find(fields.PreferID)
  // PayFlag comes after the request's fields, so a new sheet is open whatever state was sent.
  const sheet = { OrgID: orgID, CreateUser: user.ID, ...fields, PayFlag: 0 }
  const member = clinic.members.find(clinic.patients.find(fields.PatientID)?.CustomerID)
  if (fields.FeeSheetType !== 2) {
    const made = clinic.fees.add({ ...sheet, DiscountValue: member?.Discount ?? 1 })
    if (!made.FeeSheetType && made.PatientID && !made.ServerRecordID) newVisit(clinic, made)
    return made
  }
  // Covers a card that is missing or used up, one with Flag set, and one that belongs to somebody
  // else.
  if (!card?.LeftValue || card.Flag || card.CustomerID !== member?.ID) throw new Refusal('该客人没有这张可用的优惠卡！')
  const made = clinic.fees.add({ ...sheet, DepartmentID: sheet.DepartmentID || card.DepartmentID })
  // The price of one use: a card sold at 1000 for 3 uses gives 333.33.
  const UnitPrice = Number((card.SaleMoney / card.PreferValue).toFixed(2))
  clinic.feeItems.add({ FeeID: made.ID, FeeItem: clinic.cardTypes.find(card.PreferTypeID)?.PreferName ?? '', Unit: '次', UnitPrice, TotalFee: UnitPrice } satisfies Partial<Item>)
  return made
}

const sheets = entity('fees', rules)

/** Fee sheets until they are settled. */
export const operations: Operations = {
  ...sheets,
  FeeList: (call) => (call.params.DefaultFlag2 === '2' ? byTechnician(call) : sheets.FeeList!(call)),

  FeeListOfLeftMoney(call) {
    const { clinic } = call
    // The state and flags are left out of the parameters, as the debt alone picks the sheets here.
    const { PayFlag: _state, LeftMoneyFlag: _flag, PayTypeTag: _tag, ...params } = call.params
    return list({ ...call, params }, clinic.fees.rows.filter((sheet) => owed(clinic, sheet) > 0), {
      view: rules.view, totals: (rows) => ({ TotalLeftMoney: sum(rows, (sheet) => owed(clinic, sheet)) }),
    })
  },

  FeeNew(call) {
    const { IsPayLeftMoney, PayIO } = call.params
    const sheet = IsPayLeftMoney === '1' ? newMakeUp(call) : PayIO === '1' ? newRefund(call) : newCharge(call)
    // Has to follow the creation, which may have added items to the sheet.
    recount(call.clinic, sheet)
    return { ID: sheet.ID, msg: '登记成功' }
  },

  FeeUpdate(call) {
    const sheet = ownSheet(call, call.params.ID)
    const { PayDirection } = call.params
    if (!PayDirection) edit(sheet, call)
    else {
      const [name] = Object.entries(feeMoves).find(([, move]) => String(move.PayDirection) === PayDirection) ?? []
      if (!name) throw new Refusal('操作有误！')
      const { from, to } = feeMoves[name as FeeMove]
      // A move starts from one state only, so repeating a request whose move has already changed
      // the state is refused.
      if (sheet.PayFlag !== from) throw new Refusal(`该收费单${PayFlag[sheet.PayFlag]}，不能进行此操作！`)
      moves[name as FeeMove](sheet, call)
      // Set last: a Refusal leaves the state as it was, and `setAmounts` still needs to see the
      // old one.
      sheet.PayFlag = to
    }
    return { ID: sheet.ID, msg: '操作成功' }
  },

  FeeDelete(call) {
    const { clinic } = call
    const sheet = ownSheet(call, call.params.ID)
    if (sheet.PayFlag !== sheetState.open) throw new Refusal('收费单已提交，不能删除！')
    // Frees the sheet whose debt this one was to settle, so that a new make-up sheet can be made.
    for (const one of clinic.fees.rows) if (one.PayLeftMoneySheetID === sheet.ID) one.PayLeftMoneySheetID = 0
    // Items of the refunded sheet that were marked for this refund. Paid ones lose the mark, the
    // others are removed. `filter` makes a new array, so removing rows doesn't disturb the loop.
    for (const item of clinic.feeItems.rows.filter(({ ReturnFeeID, FeeID }) => ReturnFeeID === sheet.ID && FeeID === sheet.ReturnMoneySheetID)) {
      if (item.PayMoney) Object.assign(item, { ReturnFeeID: 0, ReturnMoney: 0 })
      else clinic.feeItems.remove(item.ID)
    }
    for (const { ID } of itemsOf(clinic, sheet)) clinic.feeItems.remove(ID)
    clinic.fees.remove(sheet.ID)
    return { msg: '删除成功!' }
  },

}
