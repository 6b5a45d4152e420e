/*
 * Checks the settings screens as data: that routes lead to steps in the same area, that checks
 * name fields of their form, and that fields are in the order of their cards. `steps` flattens the
 * table once, and `faults` collects named faults, so a failing test lists the screens concerned.
 */
import { expect, test } from 'vitest'
import type { FormItem } from './form-types'
import { settings } from './settings'
import type { Area, Step } from './types'

/**
 * A step is named by its area and key, such as 'PrepayType.page_add'.
 */
const steps = Object.entries(settings).flatMap(([pagesetName, area]) =>
  Object.entries(area).map(([name, step]) => ({ name: `${pagesetName}.${name}`, area, step: step as Step })),
)

/** The faults of all steps, each named after its step. */
const faults = (find: (step: Step, area: Area) => unknown[]) =>
  steps.flatMap(({ name, step, area }) => find(step, area).map((fault) => `${name}: ${fault}`))

// A page of its own that reads no step.
const staffHub = 'user_message_info'

// A route without a `stepname` adds nothing to the names compared here.
test('every screen leads to screens that are there', () => {
  expect(
    faults(({ addstep, nextstep, setstep, gotoview }, area) =>
      [addstep, nextstep, setstep, gotoview]
        .flatMap((route) => route?.stepname ?? [])
        .filter((name) => !(name in area) && name !== staffHub),
    ),
  ).toEqual([])
})

test('every check and conversion is about a field of its form', () => {
  expect(
    faults((step) => {
      const fields = (step.form_item ?? []).map(({ field_value }: FormItem) => field_value)
      // A form may have one linked check or a list of them, so both are brought into one list
      // first.
      const checked = [step.linkcheck ?? []].flat().flatMap(({ pareValue, dynamic = [] }) => [...pareValue, ...dynamic])
      return [...checked, step.DiscountNum ?? []].flat().filter((name) => !fields.includes(String(name)) && name !== 'currentDate')
    }),
  ).toEqual([])
})

test('every form lists its fields card by card', () => {
  // A field without a number counts as card 0. The order 0, 1, 1, 2 passes, while 0, 2, 1 is mixed
  // because 1 follows 2.
  const isMixed = (numbers: number[]) => numbers.some((number, i) => i > 0 && number < numbers[i - 1]!)
  expect(faults(({ form_item = [] }) => (isMixed(form_item.map(({ group_no = 0 }) => group_no)) ? ['mixed'] : []))).toEqual([])
})
