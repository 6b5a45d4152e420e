/*
 * Checks what a level of the phrase library holds and requests, first for single combinations of
 * level, category and subclass, then along a path where the extras from one level's `open` build
 * the next level.
 */
import { describe, expect, test } from 'vitest'
import { phraseShelf, type ShelfExtras } from './phrase-shelf'

const flow = { fliter: { ID: 5 }, CaseFlow: '处置', pagesetName: 'Thesauru', stepname: 'page_info' }

describe('a level of the phrase library', () => {
  test.each<[Partial<ShelfExtras>, ReturnType<typeof phraseShelf>['holds'], Record<string, unknown>]>([
    [{ FlowLevel: 0 }, 'phrases', { CaseFlow: 5 }],
    [{ FlowLevel: '0', DepartmentID: 3 }, 'phrases', { CaseFlow: 5, DepartmentID: 3 }],
    [{ FlowLevel: 1 }, 'categories', { CaseFlow: 5, BuiltIn: 0 }],
    [{ FlowLevel: 1, DepartmentID: 3, ParentID: -1 }, 'phrases', { CaseFlow: 5, DepartmentID: 3 }],
    [{ FlowLevel: 2, DepartmentID: -1, ParentID: -1 }, 'categories', { CaseFlow: 5, BuiltIn: 0 }],
    [{ FlowLevel: 2, DepartmentID: 3, ParentID: -1 }, 'subclasses', { CaseFlow: 5, DepartmentID: 3, ParentID: 0 }],
    [{ FlowLevel: 2, DepartmentID: '3', ParentID: '8' }, 'phrases', { CaseFlow: 5, DepartmentID: 3, ParentID: 8 }],
  ])('%j holds %s', (extras, holds, params) => {
    const shelf = phraseShelf({ ...flow, FlowLevel: 0, ...extras })
    // `toEqual` compares the whole of `params`, so a stray DepartmentID or ParentID with a value
    // fails the row. The last row also shows that the texts '3' and '8' come out as numbers.
    expect([shelf.holds, shelf.params]).toEqual([holds, params])
  })

  test('two taps lead from the categories to a subclass\'s phrases', () => {
    const categories = phraseShelf({ ...flow, FlowLevel: 2 })
    const subclasses = phraseShelf(categories.open({ ID: 3, DepartmentName: '口腔内科' }).extras as ShelfExtras)
    const next = subclasses.open({ ID: 8, ThesaurusName: '充填' })
    expect(next.extras).toMatchObject({ DepartmentID: 3, DepartmentID_Name: '口腔内科', ParentID: 8, ParentName: '充填' })
    // `subclass` is set only at level 2, so this also proves that FlowLevel came through both
    // taps.
    expect(phraseShelf(next.extras as ShelfExtras)).toMatchObject({ holds: 'phrases', subclass: 8 })
  })
})
