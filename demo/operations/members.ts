/*
 * Manages members' accounts: searching, creating, listing the guests of an account and texting
 * members. One set of rules serves both the list and the text message, so both select members by
 * the same conditions. QueryType steers the search, because it decides which amount the money
 * limits apply to and how the card filter is read. The search right is checked before either of
 * them reads members.
 */
import type { memberFields } from '../../records/cards'
import { settingsOf } from '../books'
import { countFilters } from '../counting'
import { entity, list, type EntityRules } from '../entity'
import type { Call, Operations } from '../operation'
import { needRight } from '../rights'
import { sendOnAccount } from '../sms'

const rules: EntityRules<typeof memberFields> = {
  search: ['CustomerName', 'Mobile'],
  view(_member, { clinic, orgID }) {
    const { ScoreRatioFlag, ScoreRatio } = settingsOf(clinic, orgID) ?? {}
    return { ScoreRatioFlag, ScoreRatio }
  },
  filters: {
    ...countFilters('members'),
    /** Determines the meaning of the other parameters. */
    QueryType: () => true,
    MinPoints: ({ PointsLeft }, asked) => PointsLeft >= Number(asked),
    MaxPoints: ({ PointsLeft }, asked) => PointsLeft <= Number(asked),
    // QueryType '6' compares the total of recharges, and other values compare the balance.
    // MaxMoney works the same way, and both limits are inclusive.
    MinMoney: (row, asked, { params }) => money(row, params.QueryType) >= Number(asked),
    MaxMoney: (row, asked, { params }) => money(row, params.QueryType) <= Number(asked),
    // With QueryType '7' this keeps members who have a card of the asked type. With another value
    // the comparison turns round and keeps those who have none.
    PreferTypeID: ({ ID }, asked, { clinic, params }) =>
      clinic.cards.rows.some((card) => card.CustomerID === ID && card.PreferTypeID === Number(asked)) === (params.QueryType === '7'),
  },
  usedBy: [['cards', 'CustomerID', '该会员已有优惠卡，不能删除！'], ['prepaySales', 'CustomerID', '该会员已有充值记录，不能删除！']],
}

/** The balance or the total of recharges. */
const money = ({ Balance, PrepayMoneyTotal }: typeof memberFields, queryType = '') => (queryType === '6' ? PrepayMoneyTotal : Balance)

const accounts = entity('members', rules)

/** Refuses searches by the clinic's figures for users without that right. */
function checkSearch(call: Call): void {
  // A missing QueryType counts as 0, so plain searches and type 1 need no right, while '6' or '7'
  // does.
  if (Number(call.params.QueryType ?? 0) > 1) needRight(call, 'OperationalData')
}

export const operations: Operations = {
  ...accounts,
  CustomerList(call) {
    checkSearch(call)
    return accounts.CustomerList!(call)
  },
  /** Links the guest for whom the account is created. */
  CustomerNew(call) {
    const { clinic, params } = call
    // The account has to exist first, because its ID goes into the code and into the guest's
    // record.
    const answer = accounts.CustomerNew!(call)
    const joined = clinic.members.find(answer.ID)!
    // ID 7 becomes VIP0007. IDs longer than four digits are kept whole, so 12345 becomes VIP12345.
    joined.CustomerCode = `VIP${String(joined.ID).padStart(4, '0')}`
    const guest = clinic.patients.find(params.PatientID)
    if (guest) guest.CustomerID = joined.ID
    const friend = clinic.members.find(joined.FromMember)
    if (friend) {
      const { RecormmendPointFlag, RecommendPoint = 0 } = settingsOf(clinic, call.orgID) ?? {}
      // With the flag off, the recommendation is still recorded on the new member, but with 0
      // points.
      const points = RecormmendPointFlag ? RecommendPoint : 0
      Object.assign(joined, { CustomSource: 1, PointsToRecMember: points })
      friend.PointsLeft += points
      friend.PointsTotal += points
    }
    return answer
  },

  CustomerPatientList: (call) =>
    list(call, call.clinic.patients.rows.filter(({ CustomerID }) => CustomerID === Number(call.params.CustomerID))),

  /** Sends a text to all members who match the conditions. */
  CustomerMessage(call) {
    checkSearch(call)
    // The text and the sending time are taken out, so that only search conditions reach the list.
    const { MessageDetail: Detail = '', MessageSendTime: SendTime, ...params } = call.params
    const { data: { items } } = list({ ...call, params }, call.clinic.members.rows, rules)
    sendOnAccount(call, items.map(({ Mobile }) => Mobile), Detail, SendTime)
    return { msg: '发送成功' }
  },
}
