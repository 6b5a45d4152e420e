/** What a member of staff may do. The clinic's server grants each code with 1. */
export type Right =
  // The app's areas
  | 'CaseCenter'
  | 'FeeCenter'
  | 'PredatepCenter'
  | 'OutmadeCenter'
  | 'RegisterRecordCenter'
  | 'ReturnRecordCenter'
  | 'HealthPlanCenter'
  | 'CustomerCenter'
  | 'PrepaySale'
  | 'Prefer'
  | 'MessageRecord'
  | 'SterilizeManage'
  | 'KeepAccounts'
  | 'InStorage'
  | 'OutStorage'
  | 'Stock'
  | 'Purchase'
  | 'JobSchedulingUnit'
  | 'StopWork'
  | 'OperationalData'
  | 'FinancialData'
  | 'User'
  | 'BusinessSetup'
  | 'BaseSetup'
  // The part a member of staff takes in a treatment
  | 'Doctor'
  | 'Nurse'
  | 'Talk'
  // Single actions
  | 'PatientNewOnly'
  | 'PatientEditAndDelete'
  | 'ViewMobile'
  | 'DoctorSeeAllPredate'
  | 'ServiceRecordAllList'
  | 'ServiceRecordEditAndDelete'
  | 'FeeAllList'
  | 'FeeReceive'
  | 'FeeCancel'
  | 'FeeRetund'
  | 'FeePriceModefy'
  | 'SetPayMoneyTime'
  | 'OutmadeFee'
  | 'CustomerEditAndDelete'
  | 'KeepAccountsEdit'
  | 'KeepAccountsAllList'
  | 'JobSchedulingStuff'
  | 'StopWorkEdit'
  // Derived by the app after sign-in
  | 'Doctor_Register'
  | 'RegisterRecordCenter_Register'
  /** Everybody holds it. */
  | 'nomaldefault'

/** The signed-in user's rights, as the server sends them: 1 is granted. */
export type Rights = Partial<Record<Right, number | string>>

export function hasRight(rights: Rights, right: Right | undefined): boolean {
  return right !== undefined && Number(rights[right]) === 1
}
