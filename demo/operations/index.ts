import type { OperationName } from '../../core/catalogue'
import type { OpenOperation, Operations } from '../operation'
import { account, openAccount } from './account'
import { cardSales } from './card-sales'
import { caseTemplates } from './case-templates'
import { charges } from './charges'
import { clinicWork } from './clinic-work'
import { codes } from './codes'
import { duty } from './duty'
import { fees } from './fees'
import { home } from './home'
import { labAndCare } from './lab-and-care'
import { memberLinks } from './member-links'
import { members } from './members'
import { organisation, organisationNames } from './organisation'
import { partners } from './partners'
import { patients } from './patients'
import { prepaid } from './prepaid'
import { reception } from './reception'
import { staff } from './staff'
import { stock } from './stock'
import { texts } from './texts'

/** What the clinic's server answers. Operations that aren't here yet answer with code "404". */
export const operations: Operations = {
  ...account, ...cardSales, ...caseTemplates, ...charges, ...clinicWork, ...codes, ...duty, ...fees, ...home, ...labAndCare, ...memberLinks, ...members, ...organisation,
  ...partners, ...patients, ...prepaid, ...reception, ...staff, ...stock, ...texts,
}

/** What it answers without a sign-in. */
export const openOperations: Partial<Record<OperationName, OpenOperation>> = { ...openAccount, OrgList: organisationNames }
