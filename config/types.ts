import type { OperationName, Params } from '../core/catalogue'
import type { CheckRule } from '../core/rules'
import type { Right } from '../records/rights'
import type { ComponentStep } from './component-types'
import type { DefaultFilter, FilterItem } from './filter-types'
import type { FormItem, LinkCheck, PictureSize, Value } from './form-types'
import type { ModuleQuery, PageAddress } from './pages'
import type { RowTemplateName } from './row-templates'

/** One screen, as data: the operations it calls, its buttons, its rows or fields, and what opens next. */
export interface Step extends Texts, Operations, Buttons, Routes, ListKeys, ChildKeys, RecordKeys {
  /** A mark that picks what a page of its own does. */
  Action?: Value
}

interface Texts {
  title?: string
  /** Follows the title until the user filters. */
  titleSuffix?: string
  titlenav?: string
  /** Shown when the list is empty and not filtered. */
  defaultMsg?: string
  /** Shown when a list to tick is empty. */
  noListMsg?: string
  /** Follows the filter texts. */
  extraMsg?: string
  filterPage_title?: string
  /** A note under the form. It may hold line breaks. */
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
  /** Saves a record, creates one from an add form or from a list's prompt. */
  updateApiname?: OperationName
  delApiname?: OperationName
  /** Saves what the single-field editor changed. */
  editApiname?: OperationName
  /** Creates a child in the prompt of a master page. */
  NewApiname?: OperationName
  infoApiname?: OperationName
}

export type ButtonName =
  | 'btn_add'
  | 'btn_seach'
  | 'list_tap'
  | 'info_edit'
  | 'btn_del'
  | 'btn_cancel'
  | 'btn_print'
  | 'btn_setting'
  | 'btn_task'
  | 'part_del'
  | 'part_edit'
  | 'part_switch'

/** A button shows when its flag is true and the user holds the right that `authset` names for it. */
type Buttons = { readonly [Name in ButtonName]?: boolean } & {
  authset?: { readonly [Name in ButtonName]?: Right }
}

/** A prompt for one value, in place of a page. */
export interface Prompt {
  Inlayer?: boolean
  boxtitle?: string
  boxmsg?: string
  field_value?: string
  checktype?: readonly CheckRule[]
  errorMsg?: string
}

/** The page that opens next. */
export interface Route {
  /** The page, opened with the route's module query. */
  steptemplate?: PageAddress
  /** A page that reads its own table: opened without a query. */
  steppath?: PageAddress
  stepname?: string
  /** The area of the next step, where it isn't the opener's own. */
  pagesetName?: string
  urlParam?: ModuleQuery
}

export interface AddStep extends Route, Prompt {
  /** Parameters handed to the add page when the list has none of its own. */
  hiddenfliter?: Params
}

export interface SetStep extends Route, Omit<Prompt, 'field_value'> {
  infotitle?: string
  /** The master's field shown as its title, or both texts of a master that can't be edited. */
  field_value?: string | { left: string; right: string }
}

export interface NextStep extends Route {
  /** The row's field shown as the next page's title. */
  title_field?: string
  /** Other targets for rows whose `key` holds `value`; the last that fits wins. */
  infoSpecial?: readonly SpecialRoute[]
  /** Name under which the value that fitted `infoSpecial` is handed on. */
  field?: string
  /** Opens the fee page that fits the sheet's state. */
  toPage?: 'PayFee_info'
  /** Opens the single-field editor. */
  isEdit?: boolean
  /** Opens the page all the same. */
  special?: boolean
  label?: string
  field_value?: string
  /** 0 one line, 1 a text block. */
  type?: 0 | 1
  checktype?: readonly CheckRule[]
  errorMsg?: string
  callbackmethods?: string
  codeFormat?: boolean
  btn_del?: boolean
  delOpt?: { delApiname: OperationName }
  extras_fields?: readonly string[]
  // Statistics: the detail list behind a figure
  ispagesetting?: boolean
  infoParam?: string
  infovalue?: Value
  timePart?: string
}

export interface SpecialRoute {
  key: string
  value: Value
  url: PageAddress
  id: string
  stepname: string
}

interface Routes {
  addstep?: AddStep
  nextstep?: NextStep
  setstep?: SetStep
  taskstep?: Route
  printstep?: Route
  /** What an add form opens after a save, in place of returning. */
  gotoview?: { url: PageAddress; urlParam?: ModuleQuery; id?: string; stepname: string; pagesetName?: string }
}

export type DisplayFilter =
  | 'getdate'
  | 'getdateTime'
  | 'getTime'
  | 'getType'
  | 'ellipsis'
  | 'ellipsis_small'
  | 'name'
  | 'getorder'
  | 'formatPrice'

/** A piece of a row: a text as it stands, or a field of the row. */
export interface Piece {
  type: 'text' | 'field'
  value: string
  Filter?: DisplayFilter
  prefix?: string
  Suffix?: string
}

export interface SmallPiece extends Piece {
  /** Joins the piece to the label or the value instead of a small line. */
  randset?: '' | 'withlabel' | 'withlabel_value' | 'label_right' | 'labelvalue_right'
  randleft?: Piece
  randright?: Piece
  /** The piece shows only where this field of the row is set. */
  link_field?: string
}

export interface RowItem {
  label: Piece
  label_value?: Piece
  small_value?: readonly SmallPiece[]
}

/** Marks rows: the field `signParam`_sign holds `signParam`, with `signValue` where `judgeParam` is `judgeValue`. */
export interface RowSign {
  judgeParam: string
  judgeValue: Value
  signParam: string
  signValue: string
  position?: 'left' | 'right'
}

/** A search field or a picker of a dictionary's choices. */
export interface InlineControl {
  showtype: 'keyword' | 'datapicker'
  fieldName: string
  label: string
  dic_name?: string
}

interface ListKeys {
  /** Asks the server for its own default list until the user filters. */
  DefaultFlag?: boolean | 0 | 1
  defliters?: readonly DefaultFilter[]
  isflitersMsg?: boolean
  defaultListFliters?: Params
  /** Parameters sent with every request. */
  listfliter?: Params
  /** The older list: parameters sent with every request, and filter controls above the rows. */
  fliters?: Record<string, Value | InlineControl>
  fliterShow?: boolean
  fliterlist?: readonly FilterItem[]
  /** The search button offers the choices of the only filter item on the page itself. */
  is_CurrentPage_Fliter?: boolean
  Currentfliter?: Params
  Currentfliter_Msg?: readonly string[]
  is_OrgID?: boolean
  /** Asks for the rows of all organisations. */
  isOrgID_1?: boolean
  /** Rows of another organisation can't be opened. */
  isDefferOrg?: boolean
  nopaging?: boolean
  /** Fields of the row that the next page receives under their own names. */
  extras_fields?: readonly string[]
  /** The parameter that carries the master's ID. */
  listfliter_field?: string
  /** Parameters taken from the page's selector. */
  listKEY?: readonly string[]
  update_fliter?: Params
  listmode?: '' | 'Customtemp'
  list_template?: RowTemplateName
  list_item?: RowItem
  addSign?: RowSign
  listhandle?: boolean
  /** The older list: a footer of a text and the reply's `total`. */
  footerbox?: { type: 'field'; label: string }
  footer_bar?: boolean
  footer?: { content?: string }
  switch_flied?: string
}

/** Children that open no page of their own: what their icons do. */
interface ChildKeys {
  headerHidden?: boolean
  /** An add button in the title bar. */
  Whole_add?: boolean
  updatestep?: Prompt
  /** The parameter that carries the child's ID. */
  updateApi_fliter?: string
  /** The parameter that carries the master's ID, and those taken from the child. */
  delfliter_field?: string
  delfliter_extra?: Readonly<Record<string, string>>
  /** Leaves out the organisation that the opener names. */
  other_userOrg?: boolean
}

interface RecordKeys {
  form_item?: readonly FormItem[]
  linkcheck?: LinkCheck | readonly LinkCheck[]
  /** "altogether" (the default) saves the whole form, "single" each field as it is changed. */
  updateType?: 'altogether' | 'single'
  /** After a save the user reads the server's answer. */
  tellsReply?: boolean
  /** The field that the server keeps as a fraction and the screen shows in percent. */
  DiscountNum?: string
  imgType?: PictureSize
  /** The form keeps a sum of its fields. */
  addResult?: boolean
  /** Shows the block that links the record to a visit. */
  RelevService_Setion?: boolean
  /** Withdraws a button where the record's field doesn't hold the value. */
  btn_link?: { readonly [Name in ButtonName | 'btn_update']?: { field: string; value: Value } }
  /** "BuiltIn": a built-in master can be neither edited nor deleted. */
  infoAction?: 'BuiltIn'
  selectProduct?: { label: string; field_value: string; field_text: string }
}

/** A card of the use-settings page: texts with a field each, or a table of the rows of a list operation. */
export interface SettingCard {
  label: string
  infoextro: boolean
  /** The organisation's switch that opens the card's rows. */
  field_ctrl?: string
  ctrl: '' | 1
  list_item: readonly { text: string; field: string }[]
  listApiname?: OperationName
  listfliter_field?: string
}

export interface CardStep extends Omit<Step, 'form_item'> {
  form_item: readonly SettingCard[]
}

/** A business area: its screens by name. `filstep` names the one shown when the opener names none. */
export type Area = Record<string, Step | ComponentStep | CardStep | { stepname: string }>

export type Table = Record<string, Area>
