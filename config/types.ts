import type { PageAddress } from '../core/page-types'
import type { Session } from '../core/session'
import type { ConditionText } from '../lib/condition-text'
import type { LinkCheck } from '../lib/linked-checks'
import type { DefaultFilter } from '../lib/pickers'
import type { CheckRule } from '../lib/rules'
import type { OperationName, Params } from '../records/catalogue'
import type { PictureSize } from '../records/stored-names'
import type { ReceiptName } from '../records/receipts/receipt'
import type { Right } from '../records/rights'
import type { ComponentStep } from './component-types'
import type { DisplayFilter } from './display-filters'
import type { FilterItem } from './filter-types'
import type { DictionaryName, FormItem, Value } from './form-types'
import type { ListContext, ListReply } from './list-types'
import type { DrawRow, OpenRequest, Row } from './row-types'

/** A screen described as data: its operations, buttons, rows or fields, and the pages that it opens. */
export interface Step extends Texts, Operations, Buttons, Routes, Rows, ListKeys, RecordKeys, SpareStep {
  /** What app/setting/UserRoleList shows of an employee or a role. */
  Action?: 'categories' | 'roles' | 'rightGroups' | 'rights'
}

interface Texts {
  title?: string
  /** Added to the title until the user filters. */
  titleSuffix?: string
  /** The whole title until then. */
  initialTitle?: string
  /** The message for an empty list without a filter. */
  defaultMsg?: string
  filterPage_title?: string
  /** A note below the form. May contain line breaks. */
  NoteExplain?: string
  Explain_content?: string
  infotitle_right?: string
  infotitle_add?: string
  addBtn_text?: string
  btn_update_text?: string
  successMsg?: string
}

interface Operations {
  listApiname?: OperationName
  getinfoApiname?: OperationName
  /** Saves a record, or creates one from a form or prompt. */
  updateApiname?: OperationName
  delApiname?: OperationName
  /** Saves a value from the text editor. */
  editApiname?: OperationName
  /** Creates a child from the prompt of a master page. */
  NewApiname?: OperationName
}

/** Buttons that are present if the step defines their target: `addstep`; `nextstep` or `open`. */
type LeadingButton = 'btn_add' | 'list_tap'

export type ButtonName =
  | LeadingButton
  | 'info_edit'
  | 'btn_del'
  | 'btn_setting'
  | 'part_del'
  | 'part_edit'
  | SpareButton

/** The step's buttons. Everybody can use them, unless `authset` names a required right. */
type Buttons = { readonly [Name in Exclude<ButtonName, LeadingButton>]?: boolean } & {
  authset?: { readonly [Name in ButtonName]?: Right }
}

/** A prompt for one value, used instead of a page. */
export interface Prompt {
  Inlayer?: boolean
  boxtitle?: string
  boxmsg?: string
  field_value?: string
  checktype?: readonly CheckRule[]
  errorMsg?: string
}

type Extras = Record<string, unknown>

/** The page that opens next and its screen: 'module.Area.Step'. Some pages need none. */
export interface Route {
  steptemplate?: PageAddress
  screen?: string
}

interface AddStep extends Route, Prompt, SpareAddStep {}

interface SetStep extends Route, Omit<Prompt, 'field_value'> {
  infotitle?: string
  /** The master's field for the title, or two texts for a read-only master. */
  field_value?: string | { left: string; right: string }
}

/** The page that a row opens. It receives the row's ID as `fliter`. */
export interface NextStep extends Route, SpareNextStep {
  /** Further parameters, or a replacement for `fliter`. */
  extras?(row: Row, context: ListContext): Extras
  /** The row's field for the next page's title. */
  title_field?: string
  /** Other routes for rows whose `key` has the `value`. The last match applies. */
  infoSpecial?: readonly SpecialRoute[]
  /** Opens the text editor for the row's field. */
  isEdit?: boolean
  label?: string
  field_value?: string
  checktype?: readonly CheckRule[]
  errorMsg?: string
  btn_del?: boolean
  delOpt?: { delApiname: OperationName }
  extras_fields?: readonly string[]
  // Statistics: the list behind a figure
  infoParam?: string
  timePart?: string
}

interface SpecialRoute extends Route {
  key: string
  value: Value
}

interface Routes {
  addstep?: AddStep
  nextstep?: NextStep
  setstep?: SetStep
  /** The page to open after saving an add form, instead of returning. `opened`: the form's own `fliter`. */
  gotoview?: Route & { extras?(ID: number, opened: Params): Extras }
}

/** The handling of a list's rows. Functions for several lists are in config/rows. */
interface Rows {
  /** Draws a row. By default `list_item` describes it. */
  draw?: DrawRow
  /** Prepares a received row. Returns undefined to hide it. */
  prepare?(row: Row, context: ListContext): Row | undefined
  /** The page that a row opens, or a message instead, if `nextstep` isn't sufficient. */
  open?(row: Row, context: ListContext): OpenRequest | string | false
  /** The text below the list, updated with every reply. */
  footer?(reply: ListReply, context: ListContext): string
  /** Shows a guest's total spending below the list. */
  tellsSpending?: boolean
}

/** A piece of a row: a fixed text, or a field of the row. */
export interface Piece {
  type: 'text' | 'field'
  value: string
  Filter?: DisplayFilter
  prefix?: string
  Suffix?: string
}

export interface RowItem {
  label: Piece
  label_value?: Piece
  small_value?: readonly SmallPiece[]
}

/** A mark for some rows: `signValue` is added to the text of `signParam` if the field `judgeParam` has the value `judgeValue`. */
export interface RowSign {
  judgeParam: string
  judgeValue: Value
  signParam: string
  signValue: string
  position?: 'left' | 'right'
}

interface ListKeys {
  /** The card of the record above the list is collapsed initially. */
  startsFolded?: boolean
  /** Requests the server's default list until the user filters. */
  DefaultFlag?: boolean | 0 | 1
  defliters?: readonly DefaultFilter[]
  isflitersMsg?: boolean
  /** Parameters of every request. */
  listfliter?: Params
  /** Older list: parameters of every request, and filter controls above the rows. */
  fliters?: Record<string, Value | InlineControl>
  /** The search conditions. */
  fliterlist?: readonly FilterItem[]
  /** The search button offers the choices of the only filter item directly. */
  is_CurrentPage_Fliter?: boolean
  Currentfliter?: Params
  Currentfliter_Msg?: readonly ConditionText[]
  is_OrgID?: boolean
  /** Includes the rows of all organisations. Only the user's own can be opened. */
  isOrgID_1?: boolean
  /** Only rows of the user's own organisation can be opened. */
  isDefferOrg?: boolean
  nopaging?: boolean
  /** The parameter for the master's ID. */
  listfliter_field?: string
  update_fliter?: Params
  /** Sends -1 for all, which only some operations support. */
  sendsAll?: boolean
  /** Adds parameters that depend on the selected conditions. */
  filtered?(fliters: Params): Params
  list_item?: RowItem
  addSign?: RowSign
}

interface RecordKeys {
  form_item?: readonly FormItem[]
  linkcheck?: LinkCheck | readonly LinkCheck[]
  /** "altogether" (default): saves the whole form. "single": saves each field as soon as it changes. */
  updateType?: 'altogether' | 'single'
  /** Whether this record can be changed and deleted, regardless of the buttons' rights. */
  mayChange?(record: Row, session: Session): boolean
  /** Additional parameters of every save. */
  alsoSent?(params: Params, data: Params, stored?: Row): Params
  /** Values that depend on others, updated after every change. */
  derive?(data: Params): Params
  /** Checks read-only fields as well. New records always do. */
  checksAll?: boolean
  /** Checks that involve several fields. */
  fault?(data: Params): { fault: string; field: string } | undefined
  /** Shows the server's message after saving. */
  tellsReply?: boolean
  /** A field that the server stores as a fraction and the screen shows as a percentage. */
  DiscountNum?: string
  imgType?: PictureSize
  /** The form contains a total of its fields. */
  addResult?: boolean
  /** Shows the section that links the record to a visit. */
  RelevService_Setion?: boolean
  /** "BuiltIn": built-in masters can't be edited or deleted. */
  infoAction?: 'BuiltIn'
  selectProduct?: { label: string; field_value: string; field_text: string; nulltext?: string }
}

/** A card of the settings page: labelled fields, or a table with the rows of a list. */
export interface SettingCard {
  label: string
  /** The organisation's switch that enables the card. */
  field_ctrl?: string
  list_item: readonly { text: string; field: string }[]
  listApiname?: OperationName
  listfliter_field?: string
}

interface CardStep extends Omit<Step, 'form_item'> {
  form_item: readonly SettingCard[]
}

/** A statistic: the counted values and the choice of conditions. */
export interface StatisticsStep extends Pick<Step, 'defaultMsg' | 'filterPage_title' | 'extraMsg' | 'nextstep'> {
  title: string
  /** Replaces the title until the user selects conditions. */
  todaysTitle?: string
  listApiname: OperationName
  /** The code list with the types. */
  DicTypeName?: DictionaryName
  /** The parameter for the type. */
  filter_default?: string
  /** The initial type: its name, and its code unless that is 0. */
  Statistics_text?: string
  initialType?: number
  /** The initial conditions, if the server has no default. */
  todays?(today: string): Params
  fliterlist: readonly FilterItem[]
  /** Other conditions for certain types. */
  itemsOf?(type: number): readonly FilterItem[] | undefined
}

/** The screens of a business area, by name. */
export type Area = Record<string, Step | ComponentStep | CardStep | StatisticsStep>

export type Table = Record<string, Area>

// Options that the generic pages support, but that no table uses at present

type SpareButton = 'btn_cancel' | 'btn_print' | 'part_switch' | 'Whole_add'

interface SpareStep {
  titlenav?: string
  /** The record is the reply itself, as for totals, and not its `data`. */
  isWholeReply?: boolean
  /** The message for an empty list with checkboxes. */
  noListMsg?: string
  /** Shown after the filter texts. */
  extraMsg?: string
  /** The target of the button next to a list's conditions. */
  taskstep?: Route
  /** The receipt for printing a record. */
  printstep?: ReceiptName
  /** The document that "作废" marks as void, with a reason. */
  document?: StockDocument
  /** Fixed rows for lists without an operation. */
  list_data?: readonly Row[]
  /** Parameters that apply until the user filters. */
  defaultListFliters?: Params
  /** Shows the total that is defined for the operation in config/rows/by-operation. */
  footer_bar?: boolean
  /** Hides the card of the record above the list. */
  headerHidden?: boolean
  /** Omits the organisation that the page was opened with. */
  other_userOrg?: boolean
  /** The parameters for deleting a row from its fields, and the one for the master's ID. */
  delfliter_extra?: Readonly<Record<string, string>>
  delfliter_field?: string
  /** The prompt for a row's new text. */
  updatestep?: Prompt
  /** The parameter for the row's ID. */
  updateApi_fliter?: string
  /** The row's field for its switch. */
  switch_flied?: string
  // The older list
  /** Rows use the texts defined for their operation. */
  listhandle?: boolean
  /** Shows the label and the reply's `total` below the list. */
  footerbox?: { type: 'field'; label: string }
  /** Shows the filter texts above the rows. */
  fliterShow?: boolean
}

export type StockDocument = 'InStorage' | 'OutStorage'

interface SpareAddStep {
  /** The add page's parameters if the list has none of its own. */
  hiddenfliter?: Params
}

interface SpareNextStep {
  /** The parameter for the value that matched `infoSpecial`. */
  field?: string
  /** The text editor has 0: one line, 1: several lines. */
  type?: 0 | 1
  /** Sends several lines as they were typed. Otherwise they are URI-encoded. */
  codeFormat?: boolean
}

/** A piece below the first line. */
export interface SmallPiece extends Piece {
  /** Moves the piece into the first line, before or after its label or value. */
  randset?: 'withlabel' | 'withlabel_value' | 'label_right' | 'labelvalue_right'
  /** Texts directly before and after the piece. */
  randleft?: Piece
  randright?: Piece
  /** Shows the piece only if this field of the row isn't empty. */
  link_field?: string
}

/** A search field above the rows of the older list, or a picker with choices from the dictionary. */
export interface InlineControl {
  showtype: 'keyword' | 'datapicker'
  fieldName: string
  label: string
  dic_name?: DictionaryName
}
