/*
 * Supplies the counts of guests, visits, members and appointments through counts(), along with the
 * operations for the stored statistics ranges. Only the account totals of members are added up
 * here.
 */
import { counts } from '../counting'
import { entity } from '../entity'
import { sum } from '../money'
import type { Operations } from '../operation'

export const operations: Operations = {
  PatientStatics: counts('patients'),
  ServiceRecordStatics: counts('visits'),
  /** 2: the totals of all members' accounts. */
  CustomerStatics(call) {
    const { clinic, orgID, params } = call
    // counts() returns an operation, which then handles this same call.
    if (params.DefaultFlag !== '2') return counts('members')(call)
    const here = ({ OrgID }: { OrgID: number }) => OrgID === orgID
    const members = clinic.members.rows.filter(here)
    // TotalPreferMoney comes from the payments for cards; the other sums come from the member
    // rows.
    return {
      TotalCustomers: members.length,
      TotalPrepayMoney: sum(members, ({ PrepayMoneyTotal }) => PrepayMoneyTotal),
      TotalBalance: sum(members, ({ Balance }) => Balance),
      TotalSendMoney: sum(members, ({ SendMoneyTotal }) => SendMoneyTotal),
      TotalPreferMoney: sum(clinic.cards.rows.filter(here), ({ PayMoney }) => PayMoney),
    }
  },
  PredateStatics: counts('appointments'),
  ...entity('statisticsKeys', { order: 'ID' }),
}
