/*
 * Records what the configured screens send to the server, without sending anything. The steps of
 * four configuration modules are flattened into one sorted list, which both tests walk through.
 * The first builds list and save parameters as text and compares them with a snapshot file. The
 * second passes midnight dates through parsing and loading, then through the checks of the form
 * fields.
 */
import { expect, test } from 'vitest'
import { defaultlogics } from '../config/defaultlogics'
import { otherlogics } from '../config/otherlogics'
import { settings } from '../config/settings'
import { statistics } from '../config/statistics'
import type { Row } from '../config/row-types'
import type { Step, Table } from '../config/types'
import { arriving } from '../core/arrival'
import { onDay, session } from '../core/testing'
import { faultOf } from '../lib/verify'
import type { Params } from '../records/catalogue'
import { serverTables } from '../records/tables'
import { formFields, type Field } from './form-fields'
import { saveNew, saveRecord, type Save } from './form-save'
import { loadedRecord } from './form-start'
import { defaultFilter, listParams } from './list-request'

// Fixes the current day, so that parameters derived from it are the same on every run.
onDay('2024-02-10')

const user = session()
const modules: Record<string, Table> = { defaultlogics, otherlogics, settings, statistics }
/**
 * Sorting compares the pairs as strings that begin with the name, so the snapshot doesn't depend
 * on the order within the configuration.
 */
const steps = Object.entries(modules).flatMap(([module, table]) => Object.entries(table).flatMap(([area, all]) =>
  Object.entries(all).map(([name, step]) => [`${module}.${area}.${name}`, step as Step] as const))).sort()

/** Formats parameters as "PatientID PayFlag=3": entered values by name only, fixed ones with their value. */
const inWords = (params: Params): string =>
  Object.entries(params).filter(([, value]) => value !== undefined).map(([name, value]) => (value === name ? name : `${name}=${JSON.stringify(value)}`)).sort().join(' ')

function listed(step: Step): string | undefined {
  const filter = defaultFilter(step, user)
  // A step without a list operation gives a falsy value, which the caller filters out.
  return step.listApiname && `${step.listApiname}: ${inWords(listParams(step, { extras: { fliter: {} }, session: user, filter }))}`
}

/** Documents without items. */
const documents = Object.fromEntries(Object.values(serverTables).filter(({ stem }) => stem.endsWith('Detail')).map(({ stem }) => [stem, []]))

/** The parameters that a form sends if all fields are visible and contain their own name. Validation is tested elsewhere. */
function saved(step: Step, operation: string | undefined, save: (form: { step: Step; fields: Field[]; data: Params }) => Save): string | undefined {
  if (!operation || !step.form_item?.length) return undefined
  // Removing `checktype` and `showlink` keeps field checks and visibility conditions from
  // affecting the parameters.
  const fields = formFields(step.form_item, user).map((field) => ({ ...field, checktype: undefined, showlink: undefined }))
  // One field can fill several parameters: its value, its text and those of its `levelparam`
  // entries.
  const names = fields.flatMap(({ field_value, field_text, levelparam = [] }) => [field_value, field_text, ...levelparam.map(({ field }) => field)])
  // Later spreads win: detail documents are empty arrays and the discount is the number 90, even
  // where a field has the same name.
  const data = { ...Object.fromEntries(names.filter(Boolean).map((name) => [name, name])), ...documents, ...(step.DiscountNum && { [step.DiscountNum]: 90 }) }
  // The step's own checks are removed as well. A fault that still occurs is printed in place of
  // the parameters, so it shows up in the snapshot.
  const { params, fault } = save({ step: { ...step, linkcheck: undefined, fault: undefined, selectProduct: undefined }, fields, data })
  return `${operation}: ${params ? inWords(params) : fault}`
}

test('every screen sends the parameters in requests.txt', async () => {
  const lines = steps.flatMap(([name, step]) => {
    // The operation's name decides how it is saved, not the property that holds it: names ending
    // in "new", in upper or lower case, go to `saveNew`, others to `saveRecord` with the ID 1.
    const requests = [
      listed(step),
      ...[step.NewApiname, step.updateApiname].map((operation) =>
        saved(step, operation, (form) => (/new$/i.test(operation!) ? saveNew(form, {}, () => ({})) : saveRecord(form, { ID: 1 }, user)))),
    ].filter(Boolean)
    // Steps that send nothing are left out of the snapshot, name included.
    return requests.length ? [name, ...requests.map((request) => `  ${request}`)] : []
  })
  await expect(`${lines.join('\n')}\n`, 'accept intended changes with `npx vitest run requests -u`').toMatchFileSnapshot('requests.txt')
})

test('dates that the server writes with a time at midnight pass the checks of their forms', () => {
  const faults = steps.flatMap(([name, step]) => {
    const fields = formFields(step.form_item, user).filter(({ checktype = [] }) => checktype.includes('date') || checktype.includes('datetime'))
    const sent = JSON.stringify(Object.fromEntries(fields.map(({ field_value }) => [field_value, '2026-03-04T00:00:00'])))
    // The detour through JSON text is needed because `arriving` supplies the reviver of
    // `JSON.parse`, which sees values only while text is parsed.
    const data = loadedRecord(fields, JSON.parse(sent, arriving(step.getinfoApiname ?? '')) as Row, step, user, () => ({}))
    // The text 'wrong' merely marks a failure. The list names the step and the field's label
    // instead.
    return fields.filter(({ field_value, checktype }) => faultOf(data[field_value], checktype, 'wrong')).map(({ label }) => `${name}: ${label}`)
  })
  expect(faults).toEqual([])
})
