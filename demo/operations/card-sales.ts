/*
 * Sells discount cards, corrects them, takes them back and deletes them, and lists them with
 * totals. `entity` supplies the general operations; those below replace some of them, add their
 * own checks and mostly hand over to the general ones. A card gets its price and number of uses
 * from its type at the sale and keeps them in its own row, so later steps work with the card and
 * not with the type. `Flag` is 0 from the sale and 1 after the return.
 */
import { cardState, cardUndoing } from '../../records/card-sale'
import { settingsOf } from '../books'
import type { Clinic } from '../clinic'
import { dateTime, day } from '../clock'
import { entity } from '../entity'
import { cents, sum } from '../money'
import { Refusal, type Call, type Operations } from '../operation'
import { matches } from '../query'
import { needRight } from '../rights'

type Card = Clinic['cards']['rows'][number]

/**
 * A period that isn't requested matches nothing. Otherwise it would make the "or" in `isInTime`
 * true for cards outside the other period.
 */
const isWithin = (time: string, asked = '') => Boolean(asked) && matches(time, asked)
/** Periods include the cards that were sold or returned in them, if both are requested or for statistics. */
const isInTime = ({ Createtime, ReturnTime }: Card, _asked: string, { params }: Call) =>
  isWithin(Createtime, params.Createtime) || isWithin(ReturnTime, params.TimeStaticsChoice ? params.Createtime : params.ReturnTime)

const sales = entity('cards', {
  ownOrganisation: true,
  view: ({ OrgID, PreferTypeID }, { clinic }) => ({
    OrgID_ID: OrgID, PreferName: clinic.cardTypes.find(PreferTypeID)?.PreferName ?? '', PreferSaleCommission: settingsOf(clinic, OrgID)?.PrefertypeCommission,
  }),
  // With a state and a period, the reply repeats the requested state, in line with the `Flag`
  // filter: a card that was sold in the period and returned since is listed as 0 if 0 was asked.
  listed: ({ OrgID_Name, Flag }, { params }) => ({
    OrgID: OrgID_Name,
    Flag: params.Flag && params.Createtime ? Number(params.Flag) : Flag,
    [params.Createtime ? 'PreferName' : 'PreferTypeName']: undefined,
  }),
  filters: {
    CanUseFlag: ({ Flag, LeftValue }) => !Flag && LeftValue > 0,
    Createtime: isInTime,
    ReturnTime: isInTime,
    // With a period, cards count as sold regardless of their current state.
    Flag: ({ Flag, Createtime }, asked, { params }) => (asked === '0' && params.Createtime ? isWithin(Createtime, params.Createtime) : Flag === Number(asked)),
    // Lets each card pass, because the parameter only tells `isInTime` to compare the return time
    // with the sale period too.
    TimeStaticsChoice: () => true,
  },
  // The rows can match just one of two periods, so each total filters again. A card sold before
  // the sale period but returned in the return period adds to the refunds and not to the sales.
  totals: (rows, { params }) => ({
    TotalPreferMoney: sum(rows.filter(({ Createtime }) => !params.Createtime || isWithin(Createtime, params.Createtime)), ({ PayMoney }) => PayMoney),
    allReturnMoney: sum(rows.filter(({ ReturnTime }) => !params.ReturnTime || isWithin(ReturnTime, params.ReturnTime)), ({ ReturnMoney }) => ReturnMoney),
  }),
})

function found({ clinic, params }: Call): Card {
  const card = clinic.cards.find(params.ID)
  if (!card) throw new Refusal('优惠卡不存在或已被删除！')
  return card
}

/** The categories of cards with the types on sale. */
function catalogue({ departments, cardTypes }: Clinic) {
  // Categories without a type on sale are left out below. A type's number gets a 1 in front, so
  // type 5 becomes 15, while its parent keeps the plain number of the category.
  const types = cardTypes.rows.filter(({ CanBeSale }) => CanBeSale)
  return [
    ...departments.rows.filter(({ ID }) => types.some(({ DepartmentID }) => DepartmentID === ID))
      .map(({ ID: id, DepartmentName: text }) => ({ id, text, parentId: 0 })),
    ...types.map(({ ID, PreferName: text, DepartmentID: parentId }) => ({ id: Number(`1${ID}`), text, parentId })),
  ]
}

/**
 * The refund is limited to the remaining share of the price, rounded down to a cent: a card for
 * 100 with 2 of 3 uses left is worth 66.66. The card changes in the last line, after the checks,
 * so a refusal leaves it as it was.
 */
function giveBack(card: Card, call: Call): void {
  needRight(call, 'FeeCancel', 'FeeRetund')
  const { clinic, user, params: { ReturnMoney = '', ReturnNote = '' } } = call
  if (card.Flag) throw new Refusal('本卡已退！')
  // The value of the remaining uses, or the full price of an unused card.
  const worth = Math.floor((cents(card.SaleMoney) * card.LeftValue) / card.PreferValue) / 100
  // For an unused card the requested amount is ignored. For a used one, a missing amount counts as
  // 0.
  const money = cardState(card) === 'unused' ? worth : Number(ReturnMoney)
  // Written as a negation so that an amount that isn't a number is refused too: comparisons with
  // `NaN` are false.
  if (card.LeftValue <= 0 || !(money >= 0 && money <= worth)) throw new Refusal(`最多只能退￥${worth}！`)
  if (!ReturnNote.trim()) throw new Refusal('请输入退卡原因！')
  Object.assign(card, { Flag: 1, Returner: user.ID, ReturnMoney: money, ReturnNote, ReturnTime: dateTime(clinic.now()) })
}

/** Discount cards, from the sale to the return. Fee sheets reduce their uses. */
export const operations: Operations = {
  ...sales,
  /** With an organisation it returns the cards on sale. */
  PreferInfo: (call) => (call.params.OrgID ? { data: { item: catalogue(call.clinic) } } : sales.PreferInfo!(call)),

  PreferNew(call) {
    const { clinic, params } = call
    const type = clinic.cardTypes.find(params.PreferTypeID)
    if (!clinic.members.find(params.CustomerID)) throw new Refusal('会员不存在或已被删除！')
    // An unknown type fails the same check as one that is no longer on sale. The category must
    // also be that of the type.
    if (!type?.CanBeSale || type.DepartmentID !== Number(params.DepartmentID)) throw new Refusal('该优惠卡已停止销售！')
    const answer = sales.PreferNew!(call)
    const { PreferValue, SaleMoney } = type
    // Runs after the general creation, so the type's price and uses replace values from the
    // request.
    Object.assign(clinic.cards.find(answer.ID)!, { PreferValue, LeftValue: PreferValue, SaleMoney, Flag: 0 })
    return answer
  },

  PreferUpdate(call) {
    const card = found(call)
    // A return is possible for a used card, but other changes need an unused one.
    if (call.params.Flag === '1') giveBack(card, call)
    else {
      if (cardState(card) !== 'unused') throw new Refusal('优惠卡已使用，不能修改！')
      const { PreferValue, LeftValue, SaleMoney } = card
      // The last object wins, so the request can't change the uses or the price.
      Object.assign(card, call.clinic.cards.read(call.params), { PreferValue, LeftValue, SaleMoney })
    }
    return { ID: card.ID, msg: '更新成功!' }
  },

  PreferDelete(call) {
    const card = found(call)
    // Without a known organisation the period for cancelling is 0 days. `cardUndoing` can name
    // other ways to undo a sale, and those don't permit a deletion.
    const { CancelPayDays = 0 } = call.clinic.organisations.find(call.orgID) ?? {}
    if (cardUndoing(card, call, { CancelPayDays, today: day(call.clinic.now()) }) !== 'delete') throw new Refusal('该优惠卡不能删除！')
    return sales.PreferDelete!(call)
  },
}
