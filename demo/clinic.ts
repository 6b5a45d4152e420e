import { appointment } from '../records/appointment'
import { card, cardType, member, memberLink, prepaySale, prepayType } from '../records/cards'
import { templateRow } from '../records/case-template'
import { carePlan, careTask } from '../records/care-plan'
import { accountEntry, accountType, sterilisationMethod, sterilisationObject, sterilisationRecord, sterilisationTask, statisticsKey, taskExecutor, taskObject } from '../records/clinic-work'
import { archiveFile, consent, consentTemplate } from '../records/documents'
import { dutyRow, leave, shift } from '../records/duty'
import { fee, feeItem, feePayment } from '../records/fee'
import { followUp } from '../records/follow-up'
import { labOrder, labOrderItem } from '../records/lab'
import { message, messageTemplate } from '../records/messages'
import { businessSetting, messageAccount, organisation, printSetup, workstation } from '../records/organisation'
import { dentureLab, manufacturer, platform, supplier } from '../records/partners'
import { patient, patientTip } from '../records/patient'
import { caseFlow, phrase } from '../records/phrases'
import { registration } from '../records/registration'
import { department, performance, service, serviceType } from '../records/services'
import { issue, issueLine, product, productType, purchase, purchaseLine, receipt, stock } from '../records/stock'
import { role, roleRight, user, userDepartment, userRight, userRole } from '../records/user'
import { visit, visitDetail } from '../records/visit'
import type { StoredFile } from './stored-files'
import { Table } from './table'

/** Everything that the demonstration clinic keeps: one table for each kind of record. */
export function createTables(now: () => Date) {
  const table = <Fields extends object>(blank: Fields, title?: keyof Fields & string) => new Table(blank, title, now)
  return {
    organisations: table(organisation, 'OrgName'),
    workstations: table(workstation, 'WorkstationName'),
    printSetups: table(printSetup),
    businessSettings: table(businessSetting),
    messageAccounts: table(messageAccount),

    users: table(user, 'UserName'),
    roles: table(role, 'RoleName'),
    userRoles: table(userRole),
    roleRights: table(roleRight),
    userRights: table(userRight),
    userDepartments: table(userDepartment),
    shifts: table(shift),
    duties: table(dutyRow),
    leaves: table(leave),

    patients: table(patient, 'PatientName'),
    patientTips: table(patientTip),
    appointments: table(appointment),
    registrations: table(registration),
    visits: table(visit),
    visitDetails: table(visitDetail),
    followUps: table(followUp),

    departments: table(department, 'DepartmentName'),
    serviceTypes: table(serviceType, 'ServiceTypeName'),
    services: table(service, 'ServiceName'),
    performances: table(performance, 'PerformanceItem'),
    fees: table(fee),
    feeItems: table(feeItem),
    feePayments: table(feePayment),

    members: table(member, 'CustomerName'),
    memberLinks: table(memberLink),
    prepayTypes: table(prepayType, 'PrepayTypeName'),
    prepaySales: table(prepaySale),
    cardTypes: table(cardType, 'PreferName'),
    cards: table(card),

    productTypes: table(productType, 'ProductTypeName'),
    products: table(product, 'ProductName'),
    stocks: table(stock),
    receipts: table(receipt),
    issues: table(issue),
    issueLines: table(issueLine),
    purchases: table(purchase),
    purchaseLines: table(purchaseLine),

    labOrders: table(labOrder),
    labOrderItems: table(labOrderItem),
    carePlans: table(carePlan),
    careTasks: table(careTask),
    archiveFiles: table(archiveFile),
    consentTemplates: table(consentTemplate, 'agreetitle'),
    consents: table(consent),

    sterilisationMethods: table(sterilisationMethod, 'SterilizeMethod'),
    sterilisationObjects: table(sterilisationObject, 'SterilizeObject'),
    sterilisationTasks: table(sterilisationTask, 'PlanName'),
    taskObjects: table(taskObject),
    taskExecutors: table(taskExecutor),
    sterilisationRecords: table(sterilisationRecord),
    accountTypes: table(accountType, 'KeepAccountsName'),
    accountEntries: table(accountEntry),
    statisticsKeys: table(statisticsKey, 'StaticsKeysName'),

    caseFlows: table(caseFlow, 'CaseFlow'),
    phrases: table(phrase, 'ThesaurusName'),
    templateRows: table(templateRow),
    messages: table(message),
    messageTemplates: table(messageTemplate, 'Content'),
    dentureLabs: table(dentureLab, 'FinishedFactoryName'),
    suppliers: table(supplier, 'ProviderName'),
    manufacturers: table(manufacturer, 'ManufactorName'),
    platforms: table(platform, 'PlatformName'),
  }
}

type Tables = ReturnType<typeof createTables>
export type TableName = keyof Tables

export interface Clinic extends Tables {
  now: () => Date
  /** Tells whoever watches the demonstration. */
  log: (text: string) => void
  /** What was asked in vain: misspelt parameters, most likely. */
  complaints: Set<string>
  /** Who is signed in with which token. */
  sessions: Map<string, { userID: number }>
  /** Check codes that were sent by SMS, by mobile number. */
  checkCodes: Map<string, { code: string; until: number }>
  /** Photos and documents by their address below the object storage or the file store. */
  uploads: Map<string, StoredFile>
  /** Raise it, and the app fetches the dictionary again. */
  dictionaryVersion: number
  /** Where the app puts photos and documents: 0 object storage, 1 this server's file store. */
  storage: { ServerMode: 0 | 1; ServerName: string }
  appSetup: { PersonalizedSystemName: string; IsUseWeChat: number; WeChatOpenID: string }
  /** Switches that a sign-in hands to the app. */
  queryFlag: { notesearch: number; videosize: number; isusertest: number }
}
