import type { OperationName, Params } from '../../../core/catalogue'

/** What the phrase library is opened with. -1, 0 and nothing stand for none. */
export interface ShelfExtras {
  /** The step of the visit record that the phrases are for. */
  fliter: { ID: number }
  /** The step's name and level: 0 phrases at once, 1 by charge category, 2 by category and subclass. */
  CaseFlow: string
  FlowLevel: number | string
  pagesetName: string
  stepname: string
  pagetitle?: string
  DepartmentID?: number | string
  DepartmentID_Name?: string
  ParentID?: number | string
  ParentName?: string
}

type Row = Record<string, string | number>

/** One level of the library: its phrases, or the categories or subclasses that lead to them. */
export function phraseShelf(extras: ShelfExtras) {
  const { fliter, CaseFlow, FlowLevel, DepartmentID_Name, pagesetName, stepname } = extras
  const level = Number(FlowLevel)
  const category = Number(extras.DepartmentID) > 0 ? Number(extras.DepartmentID) : undefined
  const chosen = Number(extras.ParentID) > 0 ? Number(extras.ParentID) : undefined
  const subclass = chosen ?? (level === 2 && category ? 0 : undefined)
  const holds = level === 0 || chosen || (level === 1 && category) ? 'phrases' : category ? 'subclasses' : 'categories'

  const place: Params = { CaseFlow: fliter.ID }
  if (category) place.DepartmentID = category
  if (category && subclass !== undefined) place.ParentID = subclass

  const operation: OperationName = holds === 'categories' ? 'DepartmentList' : 'ThesaurusList'
  return {
    holds,
    /** The subclass whose phrases these are. */
    subclass: level === 2 && holds === 'phrases' ? chosen : undefined,
    operation,
    params: holds === 'categories' ? { BuiltIn: 0, CaseFlow: fliter.ID } : place,
    /** Where a new phrase or subclass belongs. */
    place,
    nameOf: (row: Row) => String((holds === 'categories' ? row.DepartmentName : row.ThesaurusName) ?? ''),
    /** The next level down. */
    open(row: Row) {
      const below = holds === 'categories'
        ? { DepartmentID: row.ID, DepartmentID_Name: row.DepartmentName }
        : { DepartmentID: category, DepartmentID_Name, ParentID: row.ID, ParentName: row.ThesaurusName }
      return {
        url: 'app/setting/Thesauru',
        id: holds === 'categories' ? 'Thesauru_newchild' : 'Thesauru_new',
        extras: { fliter, CaseFlow, FlowLevel, pagesetName, stepname, ...below },
      }
    },
  } as const
}
