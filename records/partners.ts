import { table } from './table'

const contact = { ContactPerson: '', Mobile: '', Address: '', IsValid: 1, Note: '' }

const dentureLab = { FinishedFactoryName: '', ...contact }
const supplier = { ProviderName: '', ...contact }
const manufacturer = { ManufactorName: '', ...contact }
/** A platform that refers guests to the clinic. */
const platform = { PlatformName: '', Connection: '', IsValid: 1 }

export const tables = {
  dentureLabs: table('FinishedFactory', dentureLab, { title: 'FinishedFactoryName' }),
  suppliers: table('Provider', supplier, { title: 'ProviderName' }),
  manufacturers: table('Manufactor', manufacturer, { title: 'ManufactorName' }),
  platforms: table('CoPlatform', platform, { title: 'PlatformName' }),
}

/** A kind of partner, by the first part of its operations' names. */
export type PartnerName = (typeof tables)[keyof typeof tables]['stem']
