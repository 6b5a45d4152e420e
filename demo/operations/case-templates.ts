/*
 * Keeps templates and their parts in one table and copies chosen texts into a visit. A row with
 * `Type` is a template and its `ParentID` is a charge category; a row without it is a part and its
 * `ParentID` is a template. Lookups must therefore test `Type`, because a category and a template
 * can have the same number.
 */
import { templateRow, type CaseTemplate, type TemplateGroup } from '../../records/case-template'
import { DetailType } from '../../records/visit'
import type { Clinic } from '../clinic'
import { linesIn } from '../known'
import { Refusal, type Call, type Operations } from '../operation'
import { page } from '../query'

type Sent = Partial<Clinic['templateRows']['rows'][number]>
const rowsIn = (call: Call, parameter: string) => linesIn(call, parameter, templateRow)

/**
 * Without the test of `Type`, the parts of template 3 would include the templates in category 3.
 */
const partsOf = ({ templateRows }: Clinic, ID: number) => templateRows.rows.filter(({ Type, ParentID }) => !Type && ParentID === ID)

function found({ clinic, params }: Call) {
  const row = clinic.templateRows.find(params.ID)
  // The number of a part is refused as well, so a part can't be opened or deleted as a template.
  if (!row?.Type) throw new Refusal('模板不存在或已被删除！')
  return row
}

/** Templates for visits, by charge category. */
export const operations: Operations = {
  ThesaurusSampleList({ clinic, orgID, params }) {
    const templates = clinic.templateRows.rows.filter(({ Type, OrgID }) => Type && OrgID === orgID)
    // Built-in categories are left out. Others appear even without templates, with an empty
    // `child`.
    const items = clinic.departments.rows.filter(({ BuiltIn }) => !BuiltIn).map(({ ID, DepartmentName }): TemplateGroup => ({
      DepartmentID: ID,
      ParentID: 0,
      DepartmentName,
      child: templates.filter(({ ParentID }) => ParentID === ID).map(({ ID, NameOrDetail }) => ({ ID, NameOrDetail })),
    }))
    // `records` counts the categories before paging, so the app can tell how many pages there are.
    return { data: { items: page(items, params.page, params.rows) }, records: items.length }
  },

  ThesaurusSampleInfo(call) {
    const { ID, ParentID, NameOrDetail } = found(call)
    const child = partsOf(call.clinic, ID).map((part) => ({ ...part, CaseFlow_Name: DetailType[part.CaseFlow]! }))
    const DepartmentName = call.clinic.departments.find(ParentID)?.DepartmentName ?? ''
    return { data: { ID, ParentID, DepartmentName, NameOrDetail, child } satisfies CaseTemplate }
  },

  ThesaurusSampleNew(call) {
    const { clinic, orgID: OrgID, user, params: { DepartmentID, NameOrDetail = '' } } = call
    // A name must be unique within the organisation and category; the same name may exist in
    // another category.
    const isTaken = clinic.templateRows.rows.some((row) => row.Type && row.OrgID === OrgID && row.ParentID === Number(DepartmentID) && row.NameOrDetail === NameOrDetail)
    if (isTaken) throw new Refusal('该收费大类下已有同名模板！')
    const own = { OrgID, CreateUser: user.ID }
    const { ID } = clinic.templateRows.add({ ...own, Type: 1, ParentID: Number(DepartmentID), NameOrDetail })
    // The template has to exist first, since its new number becomes the parent of the parts. `ID:
    // undefined` discards a number sent with a part.
    for (const part of rowsIn(call, 'SampleDetail')) clinic.templateRows.add({ ...part, ...own, ID: undefined, ParentID: ID })
    return { ID, msg: '新建成功!' }
  },

  ThesaurusSampleUpdate(call) {
    const { clinic, orgID: OrgID } = call
    // The first list holds new parts, which bring their `ParentID` along; the second holds changes
    // to stored ones.
    for (const part of rowsIn(call, 'SampleDetail1')) clinic.templateRows.add({ ...part, OrgID, ID: undefined })
    // A part that no longer exists is written to a temporary object, so it is skipped without an
    // error.
    for (const part of rowsIn(call, 'SampleDetail2')) Object.assign(clinic.templateRows.find(part.ID) ?? {}, part)
    return { msg: '更新成功!' }
  },

  ThesaurusSampleDelete(call) {
    const { ID } = found(call)
    // The list of parts is a copy made before the first removal, so removing rows doesn't disturb
    // the loop.
    for (const row of [...partsOf(call.clinic, ID), { ID }]) call.clinic.templateRows.remove(row.ID)
    return { msg: '删除成功!' }
  },

  /** Adds each text to the visit's record, findings and treatments with the teeth. */
  SampleToServiceRecord(call) {
    const { clinic, user, params: { ServerRecordID, ChildFlag, TopRight, TopLeft, BottomRight, BottomLeft } } = call
    const visit = clinic.visits.find(ServerRecordID)
    if (!visit) throw new Refusal('到店记录不存在！')
    const teeth = { ChildFlag: Number(ChildFlag), TopRight, TopLeft, BottomRight, BottomLeft }
    // The fixed fields follow `more` and win over it, so the visit, the patient and the author
    // can't be replaced.
    const write = ({ CaseFlow, NameOrDetail }: Sent, more: object = {}) => clinic.visitDetails.add({
      ...more, ServerRecordID: visit.ID, PatientID: visit.PatientID, CreateUser: user.ID, DetailType: CaseFlow, ServiceDetail: NameOrDetail,
    })
    // Texts of the first list are stored without teeth, those of the second with the teeth from
    // the request.
    for (const part of rowsIn(call, 'ThesaurusSample1')) write(part)
    for (const part of rowsIn(call, 'ThesaurusSample2')) write(part, teeth)
    return { msg: '使用成功!' }
  },
}
