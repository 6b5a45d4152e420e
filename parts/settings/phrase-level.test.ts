import { expect, it } from 'vitest'
import { phraseLevel } from './phrase-level'

it.each([
  // The level of the record's part, category, subclass; the listed records; the parent of new ones.
  [0, -1, -1, 'phrases', {}],
  [0, 3, -1, 'phrases', { DepartmentID: 3 }],
  [1, -1, -1, 'categories', {}],
  [1, 3, -1, 'phrases', { DepartmentID: 3 }],
  [2, undefined, undefined, 'categories', {}],
  [2, 3, -1, 'subclasses', { DepartmentID: 3, ParentID: 0 }],
  [2, 3, 8, 'phrases', { DepartmentID: 3, ParentID: 8 }],
] as const)('level %s with category %s and subclass %s shows %s', (FlowLevel, DepartmentID, ParentID, shows, added) => {
  const level = phraseLevel({ fliter: { ID: 12 }, CaseFlow: '处置', FlowLevel, DepartmentID, ParentID })
  expect(level).toMatchObject({ shows, added: { CaseFlow: 12 } })
  expect(level.added).toEqual({ CaseFlow: 12, ...added })
})
