/*
 * Checks which kind of rows `phraseLevel` shows, and with which request parameters, for flow
 * levels 0 to 2 with and without a category and a parent.
 */
import { expect, test } from 'vitest'
import { phraseLevel, type PhraseExtras } from './phrase-level'

// The text editor opens the library where it stands itself, with -1 for what it has no choice of.
test.each<[Partial<PhraseExtras>, string, Record<string, unknown>]>([
  [{ FlowLevel: 0 }, 'phrases', { CaseFlow: 5 }],
  [{ FlowLevel: '0', DepartmentID: 3 }, 'phrases', { CaseFlow: 5, DepartmentID: 3 }],
  [{ FlowLevel: 1 }, 'categories', { CaseFlow: 5, BuiltIn: 0 }],
  [{ FlowLevel: 1, DepartmentID: 3, ParentID: -1 }, 'phrases', { CaseFlow: 5, DepartmentID: 3 }],
  [{ FlowLevel: 2, DepartmentID: -1, ParentID: -1 }, 'categories', { CaseFlow: 5, BuiltIn: 0 }],
  [{ FlowLevel: 2, DepartmentID: 3, ParentID: -1 }, 'subclasses', { CaseFlow: 5, DepartmentID: 3, ParentID: 0 }],
  [{ FlowLevel: 2, DepartmentID: 3, ParentID: 8 }, 'phrases', { CaseFlow: 5, DepartmentID: 3, ParentID: 8 }],
])('%j shows %s', (extras, shows, params) => {
  // The row's extras are spread last, so its FlowLevel replaces the 0 here. `toMatchObject`
  // compares just the named properties; further ones in `params` don't fail a row.
  expect(phraseLevel({ fliter: { ID: 5 }, FlowLevel: 0, CaseFlow: '处置', ...extras })).toMatchObject({ shows, params })
})
