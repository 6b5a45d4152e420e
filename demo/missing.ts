// npx tsx demo/missing.ts: the operations of the catalogue that the demonstration clinic doesn't answer yet.
import { createCatalogue, type OperationName } from '../core/catalogue'
import { openOperations, operations } from './operations'

const ofTheControlCentre = /^(centerlogin|salecustomer\/.+|appSetupInfo|GetTempOssToken)$/

const all = Object.keys(createCatalogue()) as OperationName[]
const missing = all.filter((name) => !operations[name] && !openOperations[name] && !ofTheControlCentre.test(name))
console.log(`${missing.length} of ${all.length}: ${missing.join(', ')}`)
