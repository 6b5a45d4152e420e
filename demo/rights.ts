import type { OperationName } from '../records/catalogue'
import { rightRecords } from '../records/right-groups'
import type { Right, Rights } from '../records/rights'
import type { Clinic } from './clinic'
import { Refusal, type Call } from './operation'
import type { Asked } from './query'

/** The IDs of a user's rights in an organisation: those of the roles, with the user's own additions and exceptions. */
export function heldRights(clinic: Clinic, userID: number, orgID: number): Set<number> {
  const here = (row: { UserID: number; OrgID: number }) => row.UserID === userID && row.OrgID === orgID
  const roles = new Set(clinic.userRoles.rows.filter(here).map(({ RoleID }) => RoleID))
  const held = new Set(clinic.roleRights.rows.filter(({ RoleID }) => roles.has(RoleID)).map(({ OperationID }) => OperationID))
  for (const { OperationID, Held } of clinic.userRights.rows.filter(here)) {
    if (Held) held.add(OperationID)
    else held.delete(OperationID)
  }
  return held
}

export function rightsMap(clinic: Clinic, userID: number, orgID: number): Rights {
  const held = heldRights(clinic, userID, orgID)
  return Object.fromEntries(
    rightRecords.filter(({ OperationCode }) => OperationCode).map(({ ID, OperationCode }) => [OperationCode, held.has(ID) ? 1 : 0]),
  )
}

/** The organisations that a user belongs to. */
export function organisationsOf(clinic: Clinic, user: { ID: number; OrgID: number }): Set<number> {
  const others = clinic.userRoles.rows.filter(({ UserID }) => UserID === user.ID).map(({ OrgID }) => OrgID)
  return new Set([user.OrgID, ...others])
}

export const notAllowed = '您无权限进行此操作！'

/** Refuses users without any of these rights. */
export function needRight({ rights }: Call, ...anyOf: readonly Right[]): void {
  if (!anyOf.some((right) => rights[right])) throw new Refusal(notAllowed)
}

/** Operations that need a right. Reading is unrestricted, because forms use the lists for their pickers. */
const guarded: readonly (readonly [RegExp, ...Right[]])[] = [
  [/^(Department|ServiceType|Service|ProductType|PrepayType|Prefertype|Performance|Role|RoleOperation)(New|Update|Delete)$/, 'BaseSetup'],
  [/^Product(New|Update|Delete)$/, 'BaseSetup', 'InStorage', 'Purchase'],
  [/^InStorageNew$/, 'InStorage'],
  // The pages of the stock and the statistics also lead to these operations.
  [/^InStorage(Update|Delete)$/, 'InStorage', 'Stock', 'FinancialData'],
  [/^Purchase(Detail)?(New|Update|Delete)$/, 'Purchase'],
  [/^OutStorage(Detail)?(New|Update|Delete|Cancel)$/, 'OutStorage'],
  [/^(JobSchedulingUnit|MessageSetting|Org|AppSetup)(New|Update|Delete)$/, 'BusinessSetup'],
  [/^User(New|Role|Operation|Department)(New|Update|Delete)?$/, 'User'],
  [/^JobSchedulingStuff(New|Delete)$/, 'JobSchedulingStuff'],
  [/^StopWorkNew$/, 'StopWorkEdit'],
  [/^PatientNew$/, 'Doctor', 'CaseCenter', 'PatientNewOnly'],
  [/^Patient(Delete|Merge)$/, 'PatientEditAndDelete'],
  [/^Customer(Update|Delete)$/, 'CustomerEditAndDelete'],
  [/^CustomerMessage$/, 'MessageRecord'],
  [/^CustomerMessage$/, 'ViewMobile'],
  // Users who can't see guests' numbers can still enter known ones.
  [/^MessageRecordNew$/, 'MessageRecord', 'ViewMobile'],
  [/^(Patient|ServiceRecord|Predate|Outmade)Statics$/, 'OperationalData'],
  [/^CustomerStatics$/, 'OperationalData', 'FinancialData'],
  [/^(OverallFee|ItemFee|NursePerformance|RelatedFee)Statics$/, 'FinancialData'],
]

export function checkRight(operation: OperationName, call: Call): void {
  for (const [names, ...rights] of guarded) if (names.test(operation)) needRight(call, ...rights)
}

/** Removes the time of a payment if the user may not choose it. The server's own time then applies. */
export function withoutChosenTime(operation: string, params: Asked, { SetPayMoneyTime }: Rights): Asked {
  if (SetPayMoneyTime || !/^(Fee|PrepaySale|Prefer)(New|Update)$/.test(operation)) return params
  const { Createtime: _recorded, PayTime: _paid, ...others } = params
  return others
}
