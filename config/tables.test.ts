/*
 * Checks the tables of all modules for mistakes that the compiler can't see, such as screen paths
 * without a screen and fields that a record doesn't have. The tables are flattened into one map
 * from path to step, and most tests pass a function to `faults` that returns the faults of one
 * step. Comparing the result with an empty list makes a failure name every faulty step at once.
 * The test of row fields goes further: it requests lists from the demo server and draws their
 * rows.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { session } from '../core/testing'
import { belongings, namesIn } from '../demo/known'
import { tableOf } from '../demo/tables'
import { signInTo, testClinic } from '../demo/testing'
import { first, ofRecord } from '../journeys/support/openings'
import { newRows, rowLayout, signRows } from '../screens/row-layout'
import { defaultlogics } from './defaultlogics'
import type { FormItem } from './form-types'
import { businessMenu, settingsMenu, statisticsMenu } from './menus'
import { otherlogics } from './otherlogics'
import type { Row } from './row-types'
import { settings } from './settings'
import { statistics } from './statistics'
import type { Route, Step, Table } from './types'

/**
 * The keys are the first part of every screen path, so they have to be spelt as in the routes:
 * `settings` here, although config/tables.ts registers that table as `setting`.
 */
const modules: Record<string, Table> = { settings, defaultlogics, otherlogics, statistics }

const screens: ReadonlyMap<string, Step> = new Map(Object.entries(modules).flatMap(([module, table]) =>
  Object.entries(table).flatMap(([area, steps]) =>
    Object.entries(steps).map(([name, step]) => [`${module}.${area}.${name}`, step as Step] as const))))

/** The faults of all steps with the steps' names. */
const faults = (find: (step: Step) => unknown[]) =>
  [...screens].flatMap(([name, step]) => find(step).map((fault) => `${name}: ${fault}`))

/**
 * The address is relative to the working directory, so the tests have to run in the folder that
 * contains `app`.
 */
const isPage = (address: string) => existsSync(`${address}.vue`)

/** Faults of a route: pages or screens that don't exist. */
const dead = ({ steptemplate, screen }: Route): string[] =>
  [...(steptemplate && !isPage(steptemplate) ? [steptemplate] : []), ...(screen && !screens.has(screen) ? [screen] : [])]

const tiles = [...businessMenu, ...statisticsMenu, ...settingsMenu].flatMap(({ itemlist }) => itemlist)

/**
 * Includes the special routes of rows and the pages that filter items open. A new kind of route
 * has to be added here, or its targets go unchecked.
 */
const routesOf = ({ addstep, nextstep, setstep, gotoview, fliterlist = [] }: Step): Route[] =>
  [addstep, nextstep, setstep, gotoview, ...(nextstep?.infoSpecial ?? []), ...fliterlist.map((item) => item.nextstep)]
    .filter((route) => route !== undefined)

test('every route leads to a page and a screen', () => {
  expect(faults((step) => routesOf(step).flatMap(dead))).toEqual([])
})

test('a list opens and adds records of its own kind', () => {
  const pages: Partial<Record<string, unknown>> = ofRecord
  // Compares the table behind the list with those of the page opened, of the record read there and
  // of the record created by the add step. Entries without a known table are skipped, as only
  // texts are compared.
  expect(faults(({ listApiname, nextstep, addstep }) => {
    const operations = [screens.get(nextstep?.screen ?? '')?.getinfoApiname, screens.get(addstep?.screen ?? '')?.updateApiname]
    const opened = [pages[nextstep?.steptemplate ?? ''], ...operations.map((operation) => operation && tableOf(operation))]
    return opened.filter((table) => listApiname && typeof table === 'string' && table !== tableOf(listApiname))
  })).toEqual([])
})

test('every tile leads to a page and a screen', () => {
  expect(tiles.flatMap(({ label, url, screen }) => dead({ steptemplate: url, screen }).map((fault) => `${label}: ${fault}`))).toEqual([])
})

test('no table contains default values', () => {
  const defaults = { updateType: 'altogether', layer: 1, dic_type: 'GetDictionary', datetype: 'date', group_no: 0, authset: 'nomaldefault' }
  // Walks through nested objects and lists and returns the path of each superfluous value, such as
  // "form_item.0.layer" for a layer of 1.
  const idle = (value: unknown, path: string[]): string[] => {
    if (value && typeof value === 'object') return Object.entries(value).flatMap(([name, inner]) => idle(inner, [...path, name]))
    // `false` is always superfluous, since leaving the option out means the same. The last two
    // names of the path are tried, because a right stands one level below `authset`. The test for
    // undefined is needed as names without a default would otherwise match an undefined value.
    return value === false || path.slice(-2).some((name) => value === (defaults as Record<string, unknown>)[name] && value !== undefined) ? [path.join('.')] : []
  }
  expect(faults((step) => idle(step, []))).toEqual([])
})

test('every check and conversion is about a field of its form', () => {
  expect(faults((step) => {
    const fields = (step.form_item ?? []).map(({ field_value }: FormItem) => field_value)
    // `flat` accepts a single check as well as a list of them.
    const checked = [step.linkcheck ?? []].flat().flatMap(({ pareValue, dynamic = [] }) => [...pareValue, ...dynamic])
    // These names stand for the current time and not for a field.
    const terms = ['currentDate', 'currentDateTime']
    return [...checked, step.DiscountNum ?? []].flat().filter((name) => typeof name === 'string' && !fields.includes(name) && !terms.includes(name))
  })).toEqual([])
})

test('every field of a form belongs to its record', () => {
  expect(faults(({ form_item = [], updateApiname, NewApiname, getinfoApiname }) => {
    const operation = updateApiname ?? NewApiname ?? getinfoApiname
    const known = operation && namesIn(operation)
    // Without known names everything passes. A display name counts if its code is known:
    // DoctorID_Name is accepted for DoctorID.
    const isKnown = (name: string) => !known || known.includes(name) || known.includes(name.replace(/_Name$/, ''))
    return form_item.filter(({ isFormOnly }: FormItem) => !isFormOnly)
      .flatMap(({ field_value, levelparam = [] }: FormItem) => [field_value, ...levelparam.filter(({ refer }) => refer).map(({ field }) => field)])
      .filter((name) => name && !isKnown(name)).map((name) => `${operation} has no ${name}. If only the form needs it: isFormOnly`)
  })).toEqual([])
})

/** Fields that only some rows have. */
const optional = ['tone', 'dynamic2', 'dynamic3', 'OrgID_ID']

test('every field that a row shows is in its list', () => {
  const clinic = testClinic()
  const { ask } = signInTo(clinic)
  const context = { extras: {}, session: session(), filter: { fliters: {}, texts: [] } }
  expect(faults((step) => {
    const { listApiname, draw, list_item, prepare = (row) => row, addSign } = step
    if (!listApiname || !(draw || list_item)) return []
    const table = tableOf(listApiname)
    if (table) first(clinic, table)
    // Lists that belong to a record need its ID: each such parameter is set to 1.
    const owners = Object.fromEntries((belongings[listApiname] ?? []).map((name) => [name, 1]))
    // A list without rows produces no faults, so its fields remain unchecked.
    const { items = [] } = ask(listApiname, { OrgID: 1, ...owners }).data as { items?: Row[] }

    const missing = new Set<string>()
    // Notes each field that is read but absent, and still returns its value so that drawing
    // continues. Copying a row by spreading yields a plain object that is no longer watched.
    const watched = (row: Row) => new Proxy(row, {
      get(fields, name: string) {
        if (!(name in fields || optional.includes(name))) missing.add(name)
        return fields[name]
      },
    })
    for (const row of items) {
      const prepared = prepare(watched(row), context)
      // Watches the row again, since `prepare` may have returned a copy. Rows that it hides are
      // skipped.
      if (prepared) rowLayout(step, newRows, context.session)(watched(signRows([prepared], addSign)[0]!))
    }
    return [...missing].map((name) => `${listApiname} has no ${name}`)
  })).toEqual([])
})

test('every form lists its fields card by card', () => {
  // Card numbers may repeat or rise but never fall: 0, 0, 1 is in order, while 0, 1, 0 returns to
  // an earlier card.
  const isMixed = (numbers: number[]) => numbers.some((number, i) => i > 0 && number < numbers[i - 1]!)
  expect(faults(({ form_item = [] }) => (isMixed(form_item.map(({ group_no = 0 }) => group_no)) ? ['mixed'] : []))).toEqual([])
})
