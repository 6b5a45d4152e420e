import type { Params } from '../../core/catalogue'

/** One level of the phrases for a part of the visit record. */
export interface PhraseExtras {
  /** `ID` is the part's. */
  fliter: { ID: number }
  /** 0: phrases at once. 1: under each charge category. 2: under subclasses within each category. */
  FlowLevel: number
  CaseFlow: string
  pagetitle?: string
  /** Absent, 0 and -1 stand for none. */
  DepartmentID?: number
  DepartmentID_Name?: string
  ParentID?: number
  ParentName?: string
}

/** What the level lists, and the parameters that find its rows and go with each new one. */
export function phraseLevel({ fliter, FlowLevel, DepartmentID = 0, ParentID = 0 }: PhraseExtras) {
  const CaseFlow = fliter.ID
  const [level, hasCategory, hasSubclass] = [FlowLevel, DepartmentID > 0, ParentID > 0]
  if (level > 0 && !hasCategory && !hasSubclass) {
    return { shows: 'categories', params: { BuiltIn: 0, CaseFlow }, added: { CaseFlow } as Params } as const
  }
  const params: Params = {
    CaseFlow,
    ...(hasCategory && { DepartmentID }),
    ...(hasSubclass ? { ParentID } : level === 2 && { ParentID: 0 }),
  }
  return { shows: level === 2 && !hasSubclass ? 'subclasses' : 'phrases', params, added: params } as const
}
