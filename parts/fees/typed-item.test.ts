/*
 * Checks that an item's own service type is still offered when the request for the types is
 * rejected.
 */
import { expect, test } from 'vitest'
import type { Ask } from '../../core/ask'
import { Handled } from '../../platform/handled'
import type { FeeItem } from '../../records/fee'
import { typesFor } from './typed-item'

// Both name fields are tried, because `typesFor` falls back from FeeTypeName to FeeType_Name.
test.each([{ FeeType_Name: '洁治' }, { FeeTypeName: '洁治' }])("an item keeps its class if the classes can't be loaded: %j", async (name) => {
  const refused = (() => Promise.reject(new Handled('refused'))) as unknown as Ask<object>
  expect(await typesFor(refused, { FeeType: 3, ...name } as FeeItem)).toEqual([{ value: 3, text: '洁治' }])
})
