import { asRead } from '../lib/values'
import { table } from './table'
import { quadrants, toothFieldsOf, type ToothMap } from './tooth'
import { DetailType, type visitDetail } from './visit'

/** A template or one of its parts. The server keeps both in one table. */
export const templateRow = {
  /** 1: a template, whose parent is a charge category. */
  Type: 0,
  /** A part's template. */
  ParentID: 0,
  /** The part's number. Its phrases have the same one. */
  CaseFlow: 0,
  /** The template's name or the part's text. */
  NameOrDetail: '',
}

export const tables = {
  templateRows: table('ThesaurusSample', templateRow, { verbs: [] }),
}

export interface TemplatePart {
  /** 0 until it is saved. */
  ID: number
  Type: number
  CaseFlow: number
  CaseFlow_Name: string
  NameOrDetail: string
}

/** A named set of texts for the parts of a visit's record. */
export interface CaseTemplate {
  ID: number
  /** The charge category. */
  ParentID: number
  DepartmentName: string
  NameOrDetail: string
  child: TemplatePart[]
}

/** The templates of a charge category. */
export interface TemplateGroup {
  DepartmentID: number
  ParentID: number
  DepartmentName: string
  child?: { ID: number; NameOrDetail: string }[]
}

/** The parts in the order of the visit's record. */
const partNumbers = [6, 7, 8, 4, 9, 10, 11, 12, 13]
/** Findings and treatments, which concern certain teeth. The other parts concern the guest. */
const aboutTeeth = [4, 9, 10, 11, 12]

/** The part's name. For the plan it differs from the server's. */
export const partName = (CaseFlow: number, name?: string): string =>
  CaseFlow === 11 && (!name || name === DetailType[11]) ? '方案' : name || (DetailType[CaseFlow] ?? '')

export const newTemplate = (): CaseTemplate => wholeTemplate({ ID: 0, ParentID: -1, DepartmentName: '', NameOrDetail: '', child: [] })

/** Completes a template with empty parts, so that it has all nine. */
export function wholeTemplate(template: Omit<CaseTemplate, 'child'> & { child?: TemplatePart[] | null }): CaseTemplate {
  const parts = partNumbers.map((CaseFlow): TemplatePart => {
    const stored = template.child?.find((part) => part.CaseFlow === CaseFlow)
    const { ID = 0, Type = 0, NameOrDetail } = stored ?? {}
    return { ID, Type, CaseFlow, CaseFlow_Name: partName(CaseFlow, stored?.CaseFlow_Name), NameOrDetail: NameOrDetail ?? '' }
  })
  return { ...template, child: parts }
}

/** The texts of the parts by their numbers, for editing. */
export const textsOf = ({ ParentID, DepartmentName, NameOrDetail, child }: CaseTemplate) => ({
  ParentID, DepartmentName, NameOrDetail, ...Object.fromEntries(child.map((part) => [String(part.CaseFlow), part.NameOrDetail])),
})
export const withTexts = (template: CaseTemplate, { ParentID, DepartmentName, NameOrDetail, ...parts }: ReturnType<typeof textsOf>): CaseTemplate => ({
  ...template,
  ParentID,
  DepartmentName,
  NameOrDetail,
  child: template.child.map((part) => ({ ...part, NameOrDetail: (parts as Record<string, string>)[part.CaseFlow] ?? '' })),
})

export const templateFault = ({ NameOrDetail, DepartmentName }: Pick<CaseTemplate, 'NameOrDetail' | 'DepartmentName'>): string | undefined =>
  !NameOrDetail ? '请填写模板名称！' : !DepartmentName ? '请选择收费大类！' : undefined

const isFilled = ({ NameOrDetail }: TemplatePart) => Boolean(NameOrDetail)
const partOf = (ParentID: number) => ({ Type, ID, CaseFlow, NameOrDetail }: TemplatePart) => ({ Type, ID, ParentID, CaseFlow, NameOrDetail })

/** The parameters for saving a new template. */
export const addedTemplate = ({ ParentID: DepartmentID, NameOrDetail, child }: CaseTemplate) => ({
  DepartmentID,
  NameOrDetail,
  SampleDetail: JSON.stringify(child.filter(isFilled).map(partOf(0))),
})

/** The parameters for saving a changed template: new parts, and stored ones even if they are now empty. */
export function changedTemplate({ ID, ParentID, NameOrDetail, child }: CaseTemplate) {
  const own = { Type: 1, ID, ParentID, CaseFlow: 0, NameOrDetail }
  return {
    SampleDetail1: JSON.stringify(child.filter((part) => !part.ID && isFilled(part)).map(partOf(ID))),
    SampleDetail2: JSON.stringify([own, ...child.filter((part) => part.ID).map(partOf(ID))]),
  }
}

const wordsOf = ({ ParentID, NameOrDetail, child }: CaseTemplate) =>
  JSON.stringify([ParentID, ...[{ NameOrDetail }, ...child].map((part) => asRead(part.NameOrDetail))])
/** Whether two complete templates have the same content, regardless of their IDs. */
export const isSameTemplate = (one: CaseTemplate, other: CaseTemplate): boolean => wordsOf(one) === wordsOf(other)

/** The parameters for adding a template to a visit. Empty parts leave the visit's text unchanged. */
export function usedTemplate(parts: readonly TemplatePart[], toothmap: ToothMap, isDeciduous: boolean) {
  const texts = (isAboutTeeth: boolean) => parts
    .filter((part) => isFilled(part) && aboutTeeth.includes(part.CaseFlow) === isAboutTeeth)
    .map(({ CaseFlow, NameOrDetail }) => ({ CaseFlow, NameOrDetail }))
  const [general, ofTeeth] = [texts(false), texts(true)]
  return {
    ChildFlag: isDeciduous ? 1 : 0,
    ...toothFieldsOf(toothmap),
    ...(general.length && { ThesaurusSample1: JSON.stringify(general) }),
    ...(ofTeeth.length && { ThesaurusSample2: JSON.stringify(ofTeeth) }),
  }
}

/** Whether a visit's record contains all texts for the same teeth. */
export const isInVisit = (record: readonly typeof visitDetail[], parts: readonly TemplatePart[], toothmap: ToothMap): boolean =>
  parts.filter(isFilled).every(({ CaseFlow, NameOrDetail }) => record.some((detail) =>
    detail.DetailType === CaseFlow && asRead(detail.ServiceDetail).includes(asRead(NameOrDetail))
    && (!aboutTeeth.includes(CaseFlow) || quadrants.every((name, at) => (detail[name] ?? '') === toothmap[at]))))
