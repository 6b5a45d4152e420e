/*
 * Turns a tapped row into a request to open a page, or into the message shown instead. `openRow`
 * decides in a fixed order: a blocked row, a fee sheet, the single-field editor, then a page found
 * by its address. For such a page the extras are layered from several sources, and a later layer
 * replaces equal keys of an earlier one, so their order decides which filter the page gets. What
 * the step, the page and the session contribute comes in through the context.
 */
import { defaults } from '../core/catalogue/defaults'
import type { OperationName, Params } from '../core/catalogue'
import { get_currentDate } from '../core/dates'
import { openFeeSheet } from './fee-sheets'
import type { ListContext } from './list-context'
import type { ListFilter } from './list-request'
import type { ModuleQuery, PageAddress } from './pages'
import type { OpenRequest, Row } from './row-types'
import type { Area, NextStep, Step } from './types'
import { isOn } from './values'

type Extras = Record<string, unknown>

const noTarget = '您无权限查看！'
const thisPage: PageAddress = 'app/commless/comm_List'

/**
 * What a tap on a row opens, or what the user reads when it opens nothing. `area` holds the steps of the
 * list's own area, `filter` what the list is filtered by now.
 */
export function openRow(row: Row, context: ListContext, area: Area, filter: ListFilter): OpenRequest | string {
  const { step, extras: page } = context
  const { nextstep: next = {} } = step
  // Comes first so that a blocked row opens nothing, whatever its step says. `||` lets an empty
  // `noInfo_Msg` fall back to the general message too.
  if (row.noInfo) return String(row.noInfo_Msg || noTarget)
  // Where the list's extras have `isFeeID`, the sheet is found by the row's `FeeID`, since `ID`
  // then isn't the sheet's. `stepExtras` sets that flag for 'OutStorageFee_List'.
  if (next.toPage) return openFeeSheet(row, page.isFeeID ? row.FeeID : row.ID) ?? noTarget
  if (next.isEdit) return openEditor(row, step, next)

  const { stepname = '', urlParam = '' } = next
  // Compared as text, so 2 fits '2'. `findLast` lets a later entry override an earlier one that
  // fits as well.
  const special = next.infoSpecial?.findLast(({ key, value }) => String(row[key]) === String(value))
  // An entry that fits goes before `steppath`, and that before `steptemplate`. When no entry fits,
  // the step's own address still serves.
  const address = special?.url ?? next.steppath ?? next.steptemplate
  if (!address) return noTarget

  // A list opened from a list starts with an empty filter, because the row's ID is not what
  // narrows it; `stepExtras` supplies the filter. Its settings are the area's step of the same
  // name, undefined if the area has none.
  const isAgain = address === thisPage
  const target: Extras = isAgain ? { fliter: {}, pagesetting: area[stepname] } : { fliter: { ID: row.ID } }
  // Spreads replace whole keys and don't merge: a `fliter` from `stepExtras` drops the `{ ID }` of
  // `target`. The picked fields come last and can overwrite even `pagesetName` and `stepname`.
  // `urlParam` is left off when the step has a `steppath`.
  return {
    url: withQuery(address, next.steppath ? '' : urlParam),
    id: special?.id ?? (isAgain ? `${stepname}_new` : stepname),
    extras: {
      ...target,
      ...ownExtras[address]?.(row, context),
      ...(special && next.field && { [next.field]: row[special.key] }),
      ...stepExtras(row, context, next, filter),
      pagesetName: next.pagesetName ?? page.pagesetName,
      stepname: special?.stepname ?? stepname,
      ...pick(row, step.extras_fields),
    },
  }
}

/**
 * The query is appended as it is, so it must bring its own '?'. `as const` keeps the result typed
 * as an address plus a query instead of a plain string.
 */
export const withQuery = (address: PageAddress, query: ModuleQuery) => `${address}${query}` as const

/**
 * A field the row lacks still appears as a key, with the value undefined.
 */
export const pick = (row: Row, fields: readonly string[] = []): Extras =>
  Object.fromEntries(fields.map((name) => [name, row[name]]))

/** What pages of their own need beside the row's ID. */
const ownExtras: Partial<Record<PageAddress, (row: Row, context: ListContext) => Extras>> = {
  'app/setting/user_message': (_row, { session }) => ({ fliter_Org: { OrgID: session.member.CurrentOrgID } }),
  'app/defaultlogics/note_registerInfo': (_row, { extras: { PatientNote } }) => (PatientNote ? { PatientNote } : {}),
  // 0 to edit, 1 to read: a verified visit stays as it is.
  'app/defaultlogics/ServiceRecord_Info': (row) => ({ Action: isOn(row.DoctorVerifyFlag) ? 1 : 0 }),
  'app/defaultlogics/Outmade_Info': (_row, { extras: { PatientID } }) => (PatientID ? { PatientID } : {}),
  'app/defaultlogics/HealthPlan_Info': (row) => ({ fliter: { HealthPlanID: row.HealthPlanID ?? row.ID } }),
}

/** What single steps need. */
function stepExtras(row: Row, { extras, session }: ListContext, next: NextStep, filter: ListFilter): Extras {
  const today = get_currentDate(1, session.today)
  // A period missing from the filter becomes today alone, such as '2024-02-10 - 2024-02-10'. An
  // empty string counts as present and is kept.
  const inFilter = (name: string) => filter.fliters[name] ?? `${today} - ${today}`
  const product = `【${row.ProductTypeName ?? ''} / ${row.Product_Name ?? ''} 】`

  // Goes by the step's own name, even when an `infoSpecial` entry puts another `stepname` into the
  // request.
  switch (next.stepname) {
    // The page is filtered by the row's `SterlizeID`; the row's own ID travels separately in
    // `extra_fliter`.
    case 'Sterlize_info_two': return { fliter: { ID: row.SterlizeID }, extra_fliter: { ID: row.ID } }
    case 'PrepayType_Info':
    case 'PreferType_Info':
      return extras.formpage === 'Customer' ? { formpage: 'Customer', CustomerInfo: extras.CustomerInfo } : {}
    case 'UserRole_set':
      return {
        fliter: { UserName: row.RoleName, RoleID: row.ID, OrgID: session.orgID },
        formpage: 'UserRole',
      }
    // Filter texts with '所有' ("all") narrow nothing and are left out of the title: ['所有类别', '领用']
    // adds just 【领用】.
    case 'OutStorageDetail_List':
      return {
        titlenav: product + filter.texts.filter((text) => !text.includes('所有')).map((text) => `【${text}】`).join(''),
        fliter: {
          ProductTypeID: row.ProductTypeID,
          StockID: row.StockID,
          OutputType: filter.fliters.OutputType,
          OutputStatus: 2,
          OutputTime: inFilter('OutputTime'),
          StaticsFlag: 1,
        },
      }
    case 'OutStorageFee_List':
      return {
        titlenav: `【${row.FeeTypeName ?? ''} / ${row.FeeItem ?? ''} 】【${inFilter('PayTime')} 】`,
        fliter: { FeeItemID: row.FeeItemID, PayTime: inFilter('PayTime'), StaticsFlag: 4, ServeOrProduct: 1 },
        isFeeID: true,
      }
    case 'InStorageinfo_List':
      return {
        titlenav: `${product}\u00a0 【${row.Style ?? ''} / ${row.SaleUnit ?? ''}】`,
        fliter: { ProductID: row.ProductID, Createtime: inFilter('Createtime'), InStatus: 1 },
      }
    default: return {}
  }
}

/**
 * Copies the defaults, so adding keys to the result leaves the shared table as it is. Without an
 * operation the result is an empty object.
 */
const defaultsOf = (operation: OperationName | undefined): Params => ({ ...(operation && defaults[operation]) })

/** The single-field editor on one field of the row. */
export function openEditor(row: Row, step: Step, next: NextStep): OpenRequest | string {
  const { steptemplate, stepname, urlParam = '', field_value = '', delOpt, btn_del = false } = next
  if (!steptemplate) return noTarget
  const { delApiname } = delOpt ?? {}
  // `delOpt` stays empty unless `btn_del` is set, even if the step names a delete operation. Since
  // `??` replaces only null and undefined, a step can switch off the required check with an empty
  // `checktype`.
  return {
    url: withQuery(steptemplate, urlParam),
    id: stepname,
    extras: {
      label: next.label,
      ParamName: field_value,
      ParamValue: row[field_value],
      UpdateOpt: {
        apiName: step.editApiname,
        apiData: defaultsOf(step.editApiname),
        extras_fields: pick(row, next.extras_fields),
      },
      delOpt: btn_del ? { apiName: delApiname, apiData: defaultsOf(delApiname), fliter: { ID: row.ID } } : {},
      type: next.type ?? 0,
      checktype: next.checktype ?? ['require'],
      errorMsg: next.errorMsg,
      callbackmethods: next.callbackmethods ?? '',
      codeFormat: next.codeFormat ?? false,
      btn_del,
    },
  }
}
