import { table } from './table'

/** A part of the visit record that has phrases. */
const caseFlow = {
  CaseFlow: '',
  CaseFlowCode: '',
  /** 0 phrases at once, 1 under a charge category, 2 under a category and a subclass. */
  FlowLevel: 0 as 0 | 1 | 2,
  ParentID: 0,
  OrderNumber: 0,
}

/** A phrase, or a subclass of phrases. */
const phrase = { CaseFlow: 0, DepartmentID: 0, ParentID: 0, ThesaurusName: '' }

export const tables = {
  caseFlows: table('CaseFlow', caseFlow, { title: 'CaseFlow', verbs: ['List'] }),
  phrases: table('Thesaurus', phrase, { title: 'ThesaurusName' }),
}
export type Phrase = typeof phrase & { ID: number }

/** What a page needs to know of a part to offer its phrases. */
export type PhraseClass = Omit<typeof caseFlow, 'ParentID'> & { ID: number }
