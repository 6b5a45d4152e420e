/*
 * Works out which page opens, and with which parameters, for a row, the add button or the filter
 * panel. Nothing is opened here: callers get a description of the page. For a row, rights and
 * organisation are checked first, then come the step's own `open`, the text editor and finally the
 * configured route. Rows and the add button share `routePage`, which gives no page if the route
 * has no address.
 */
import type { ListContext } from '../config/list-types'
import type { OpenRequest, Row } from '../config/row-types'
import type { NextStep, Route, Step } from '../config/types'
import type { OperationName, Params } from '../records/catalogue'
import { defaults } from '../records/catalogue/defaults'
import { isOurs } from '../records/organisation'
import { mayUse } from './may-use'

type Extras = Record<string, unknown>

const noTarget = '您无权限查看！'
const listPage = 'app/commless/comm_List'

/** The page and parameters that a route opens. Undefined without a page. */
export function routePage({ steptemplate: url, screen }: Route = {}, extras: Extras = {}): OpenRequest | undefined {
  // `extras` come last, so a screen among them replaces that of the route.
  return url && { url, extras: { ...(screen && { screen }), ...extras } }
}

const pick = (row: Row, fields: readonly string[] = []): Extras =>
  Object.fromEntries(fields.map((name) => [name, row[name]]))

/** The page that a row opens, or a message why it doesn't. False for rows without an action. */
export function rowPage(row: Row, step: Step, context: ListContext): OpenRequest | string | false {
  const { nextstep: next = {} } = step
  // This check comes first, so a user without the right gets no reaction instead of a message.
  if (!mayUse(step, 'list_tap', context.session)) return false
  if (step.isDefferOrg && !isOurs(row, context.session)) return noTarget
  if (step.isOrgID_1 && !isOurs(row, context.session)) return '您无查看权限！'
  // Placed after the checks above, so they also apply to steps with their own `open`.
  if (step.open) return step.open(row, context)
  if (next.isEdit) return editorPage(row, step, next)

  // The last match wins. Comparing as strings lets a configured '2' fit a 2 in the row.
  const special = next.infoSpecial?.findLast(({ key, value }) => String(row[key]) === String(value))
  const route = special ?? next
  // The title, `field` and `extras` are read from `next` even if a special target supplies the
  // page. `next.extras` is spread last and can therefore replace the filter or the title.
  return routePage(route, {
    fliter: route.steptemplate === listPage ? {} : { ID: row.ID },
    ...(next.title_field && { pagetitle: row[next.title_field] }),
    ...(special && next.field && { [next.field]: row[special.key] }),
    ...next.extras?.(row, context),
  }) ?? noTarget
}

/** The page for a new record. Undefined if a prompt is used. */
export function addPage({ addstep = {} }: Step, context: ListContext): OpenRequest | undefined {
  if (addstep.Inlayer) return undefined
  const { fliter: opened = {}, titlenav, PatientNote, CustomerNote, extras_param } = context.extras
  // The list's filter is used whole or not at all: a single key in it is enough to ignore
  // `hiddenfliter`.
  const fliter = Object.keys(opened).length ? opened : addstep.hiddenfliter ?? {}
  // A list page starts with an empty filter and without the title and notes. `extras_param` can
  // override both variants.
  return routePage(addstep, {
    ...(addstep.steptemplate === listPage ? { fliter: {} } : { fliter, titlenav, PatientNote, CustomerNote }),
    ...extras_param,
  })
}

/** The filter panel with a step's filter items. */
export const filterPage = ({ title = '', filterPage_title = `查询${title}`, fliterlist = [] }: Step) => ({
  url: 'app/common/comm_filters',
  extras: { fliterOption: { title: filterPage_title, itemlist: fliterlist } },
} as const)

/**
 * Copies the defaults, so adding or removing keys in the result leaves the shared table alone.
 * Without an operation or defaults the result is empty.
 */
const defaultsOf = (operation: OperationName | undefined): Params => ({ ...(operation && defaults[operation]) })

/** The text editor for a field of the row. */
function editorPage(row: Row, step: Step, next: NextStep): OpenRequest {
  const { field_value = '', delOpt, btn_del = false } = next
  const { delApiname } = delOpt ?? {}
  // The deletion gets the row's ID by itself, but the update gets only what `extras_fields` lists,
  // so a step must name ID there if its update needs it. Without `btn_del`, `delOpt` stays empty
  // even if a delete operation is configured.
  return {
    url: 'app/commless/modify_edit',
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
      codeFormat: next.codeFormat ?? false,
      btn_del,
    },
  }
}
