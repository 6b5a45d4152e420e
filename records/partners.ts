const contact = { ContactPerson: '', Mobile: '', Address: '', IsValid: 1, Note: '' }

export const dentureLab = { FinishedFactoryName: '', ...contact }
export const supplier = { ProviderName: '', ...contact }
export const manufacturer = { ManufactorName: '', ...contact }
/** A platform through which guests find the clinic. */
export const platform = { PlatformName: '', Connection: '', IsValid: 1 }
