import type { Params } from '../../records/catalogue'

/** One level of the phrases for a part of the visit's record. */
export interface PhraseExtras {
  /** `ID`: the record's part. */
  fliter: { ID: number }
  /** 0: phrases directly. 1: phrases by charge category. 2: phrases by subclass within a category. */
  FlowLevel: number
  CaseFlow: string
  pagetitle?: string
  /** Undefined, 0 and -1 mean none. */
  DepartmentID?: number
  DepartmentID_Name?: string
  ParentID?: number
  ParentName?: string
}

/** The records that the level lists, and the parameters for reading them and for new ones. */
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
