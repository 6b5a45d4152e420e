import { table } from './table'

const contact = { ContactPerson: '', Mobile: '', Address: '', IsValid: 1, Note: '' }

const dentureLab = { FinishedFactoryName: '', ...contact }
const supplier = { ProviderName: '', ...contact }
const manufacturer = { ManufactorName: '', ...contact }
/** A platform through which guests find the clinic. */
const platform = { PlatformName: '', Connection: '', IsValid: 1 }

export const tables = {
  dentureLabs: table('FinishedFactory', dentureLab, { title: 'FinishedFactoryName' }),
  suppliers: table('Provider', supplier, { title: 'ProviderName' }),
  manufacturers: table('Manufactor', manufacturer, { title: 'ManufactorName' }),
  platforms: table('CoPlatform', platform, { title: 'PlatformName' }),
}

/** What the operations and screens of one kind of partner are named after. */
export type PartnerName = (typeof tables)[keyof typeof tables]['stem']
