import { table } from './table'

/** A part of a visit's record that has phrases. */
const caseFlow = {
  CaseFlow: '',
  CaseFlowCode: '',
  /** 0: phrases directly, 1: by charge category, 2: by category and subclass. */
  FlowLevel: 0 as 0 | 1 | 2,
  ParentID: 0,
  OrderNumber: 0,
}

/** A phrase or a subclass of phrases. */
const phrase = { CaseFlow: 0, DepartmentID: 0, ParentID: 0, ThesaurusName: '' }

export const tables = {
  caseFlows: table('CaseFlow', caseFlow, { title: 'CaseFlow', verbs: ['List'] }),
  phrases: table('Thesaurus', phrase, { title: 'ThesaurusName' }),
}
export type Phrase = typeof phrase & { ID: number }

/** The properties of a part that pages with phrases need. */
export type PhraseClass = Omit<typeof caseFlow, 'ParentID'> & { ID: number }
