import type { OperationName, Params } from '../core/catalogue'
import type { LinkCheck } from '../core/linked-checks'
import type { PageAddress } from '../core/page-types'
import type { DefaultFilter } from '../core/pickers'
import type { CheckRule } from '../core/rules'
import type { Session } from '../core/session'
import type { PictureSize } from '../records/stored-names'
import type { ReceiptName } from '../records/receipts/receipt'
import type { Right } from '../records/rights'
import type { ComponentStep } from './component-types'
import type { DisplayFilter } from './display-filters'
import type { FilterItem } from './filter-types'
import type { DictionaryName, FormItem, Value } from './form-types'
import type { ListContext, ListReply } from './list-types'
import type { DrawRow, OpenRequest, Row } from './row-types'

/** One screen, as data: the operations it calls, its buttons, its rows or fields, and what opens next. */
export interface Step extends Texts, Operations, Buttons, Routes, Rows, ListKeys, RecordKeys {
  /** A mark that picks what a page of its own does. */
  Action?: number
}

interface Texts {
  title?: string
  /** Follows the title until the user filters. */
  titleSuffix?: string
  titlenav?: string
  /** Shown when the list is empty and not filtered. */
  defaultMsg?: string
  /** The same on a list to tick. */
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
}

/** They are there where the step says what they lead to: `addstep`; `nextstep` or `open`. */
type LeadingButton = 'btn_add' | 'list_tap'

export type ButtonName =
  | LeadingButton
  | 'info_edit'
  | 'btn_del'
  | 'btn_cancel'
  | 'btn_print'
  | 'btn_setting'
  | 'part_del'
  | 'part_edit'
  | 'part_switch'
  | 'Whole_add'

/** A button that the step has is there for everybody, unless `authset` names the right that it needs. */
type Buttons = { readonly [Name in Exclude<ButtonName, LeadingButton>]?: boolean } & {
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

type Extras = Record<string, unknown>

/** The page that opens next, and the screen that it shows: 'module.Area.Step'. A page of its own may need none. */
export interface Route {
  steptemplate?: PageAddress
  screen?: string
}

interface AddStep extends Route, Prompt {
  /** What the add page is opened for where the list is opened for nothing. */
  hiddenfliter?: Params
  /** What else the add page receives. */
  extras?(context: ListContext & { hasRows: boolean }): Extras
}

interface SetStep extends Route, Omit<Prompt, 'field_value'> {
  infotitle?: string
  /** The master's field shown as its title, or both texts of a master that can't be edited. */
  field_value?: string | { left: string; right: string }
}

/** What a row opens: its page receives the row's ID as `fliter`. */
export interface NextStep extends Route {
  /** What else the page receives, or in place of that. */
  extras?(row: Row, context: ListContext): Extras
  /** The row's field shown as the next page's title. */
  title_field?: string
  /** Other routes for rows whose `key` holds `value`; the last that fits wins. */
  infoSpecial?: readonly SpecialRoute[]
  /** Name under which the value that fitted `infoSpecial` is handed on. */
  field?: string
  /** Opens the single-field editor on the row's field. */
  isEdit?: boolean
  label?: string
  field_value?: string
  /** 0 one line, 1 a text block. */
  type?: 0 | 1
  checktype?: readonly CheckRule[]
  errorMsg?: string
  codeFormat?: boolean
  btn_del?: boolean
  delOpt?: { delApiname: OperationName }
  extras_fields?: readonly string[]
  // Statistics: the detail list behind a figure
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
  /** Where the button beside a list's conditions leads. */
  taskstep?: Route
  /** What a stored record is printed as. */
  printstep?: ReceiptName
  /** What an add form goes on to after a save, in place of returning. `opened` is what it was opened with as `fliter`. */
  gotoview?: Route & { extras?(ID: number, opened: Params): Extras }
}

/** What a list does with its rows. What several lists have in common are functions in config/rows. */
interface Rows {
  /** Draws a row. Without it `list_item` says what stands where. */
  draw?: DrawRow
  /** Makes an arrived row ready to be read; without a result it isn't shown. */
  prepare?(row: Row, context: ListContext): Row | undefined
  /** What a tap opens, or what the user reads instead, where `nextstep` can't say it. */
  open?(row: Row, context: ListContext): OpenRequest | string | false
  /** What the user reads in place of a record that isn't for him. */
  refuses?(row: Row, context: ListContext): string | false
  /** The text under the list, after each reply. */
  footer?(reply: ListReply, context: ListContext): string
  /** The sum that lists of its operation have under them: config/rows/by-operation. */
  footer_bar?: boolean
  /** The older list: rows have the texts of their operation. */
  listhandle?: boolean
  /** The older list: the reply's `total` stands under it, behind the label. */
  footerbox?: { type: 'field'; label: string }
  /** Under the list of one guest's fee sheets stands what he has spent. */
  tellsSpending?: boolean
}

/** A piece of a row: a text as it stands, or a field of the row. */
export interface Piece {
  type: 'text' | 'field'
  value: string
  Filter?: DisplayFilter
  prefix?: string
  Suffix?: string
}

/** One of the pieces below the first line. */
export interface SmallPiece extends Piece {
  /** Joins the first line instead, before or behind its label or its value. */
  randset?: 'withlabel' | 'withlabel_value' | 'label_right' | 'labelvalue_right'
  /** Stand right before and behind it. */
  randleft?: Piece
  randright?: Piece
  /** Shows only where this field of the row holds anything. */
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
  dic_name?: DictionaryName
}

/** How the rows of a record's list are changed where they stand, if they open nothing. */
interface RowButtons {
  /** What deletes a row: the parameters that come from the row's fields, and the one that carries the master's ID. */
  delfliter_extra?: Readonly<Record<string, string>>
  delfliter_field?: string
  /** Asks for a row's new text. */
  updatestep?: Prompt
  /** The parameter that carries the row's ID. */
  updateApi_fliter?: string
  /** The row's field that its switch shows. */
  switch_flied?: string
}

interface ListKeys extends RowButtons {
  /** Rows of a list that has no operation. */
  list_data?: readonly Row[]
  /** What is always asked for until the user filters. */
  defaultListFliters?: Params
  /** The list stands without the card of its record. */
  headerHidden?: boolean
  /** Leaves out the organisation that the page was opened with. */
  other_userOrg?: boolean
  /** The card of the record above the list opens with its title only. */
  startsFolded?: boolean
  /** Asks the server for its own default list until the user filters. */
  DefaultFlag?: boolean | 0 | 1
  defliters?: readonly DefaultFilter[]
  isflitersMsg?: boolean
  /** The older list: what it is filtered by stands above the rows. */
  fliterShow?: boolean
  /** Parameters sent with every request. */
  listfliter?: Params
  /** The older list: parameters sent with every request, and filter controls above the rows. */
  fliters?: Record<string, Value | InlineControl>
  /** What the list is searched by. */
  fliterlist?: readonly FilterItem[]
  /** The search button offers the choices of the only filter item on the page itself. */
  is_CurrentPage_Fliter?: boolean
  Currentfliter?: Params
  Currentfliter_Msg?: readonly string[]
  is_OrgID?: boolean
  /** Asks for the rows of all organisations. */
  isOrgID_1?: boolean
  nopaging?: boolean
  /** Fields of the row that the next page receives under their own names. */
  extras_fields?: readonly string[]
  /** The parameter that carries the master's ID. */
  listfliter_field?: string
  update_fliter?: Params
  /** Sends -1 for all, which other operations don't know. */
  sendsAll?: boolean
  /** What follows from the conditions that the user chose. */
  filtered?(fliters: Params): Params
  list_item?: RowItem
  addSign?: RowSign
}

export type StockDocument = 'InStorage' | 'OutStorage'

interface RecordKeys {
  form_item?: readonly FormItem[]
  linkcheck?: LinkCheck | readonly LinkCheck[]
  /** "altogether" (the default) saves the whole form, "single" each field as it is changed. */
  updateType?: 'altogether' | 'single'
  /** Who may change and delete this very record, whatever the buttons' rights say. */
  mayChange?(record: Row, session: Session): boolean
  /** What goes with every save. */
  alsoSent?(params: Params, data: Params, stored?: Row): Params
  /** What follows from the form's other values, after each change. */
  derive?(data: Params): Params
  /** What is still wrong when every field is right by itself. */
  fault?(data: Params): { fault: string; field: string } | undefined
  /** After a save the user reads the server's answer. */
  tellsReply?: boolean
  /** The field that the server keeps as a fraction and the screen shows in percent. */
  DiscountNum?: string
  imgType?: PictureSize
  /** What "作废" makes void, with a reason. */
  document?: StockDocument
  /** The form keeps a sum of its fields. */
  addResult?: boolean
  /** Shows the block that links the record to a visit. */
  RelevService_Setion?: boolean
  /** Withdraws a button where the record's field doesn't hold the value. */
  btn_link?: { readonly [Name in ButtonName | 'btn_update']?: { field: string; value: Value } }
  /** "BuiltIn": a built-in master can be neither edited nor deleted. */
  infoAction?: 'BuiltIn'
  selectProduct?: { label: string; field_value: string; field_text: string; nulltext?: string }
}

/** A card of the use-settings page: texts with a field each, or a table of the rows of a list operation. */
export interface SettingCard {
  label: string
  /** The organisation's switch that opens the card's rows. */
  field_ctrl?: string
  list_item: readonly { text: string; field: string }[]
  listApiname?: OperationName
  listfliter_field?: string
}

interface CardStep extends Omit<Step, 'form_item'> {
  form_item: readonly SettingCard[]
}

/** A statistic: what it counts, and how the user chooses that. */
export interface StatisticsStep extends Pick<Step, 'defaultMsg' | 'filterPage_title' | 'extraMsg' | 'nextstep'> {
  title: string
  /** Stands in its place as long as the user has chosen nothing. */
  todaysTitle?: string
  listApiname: OperationName
  /** The code list of its types. */
  DicTypeName?: DictionaryName
  /** The parameter that names the type. */
  filter_default?: string
  /** The type that shows at first. */
  Statistics_text?: string
  /** What is asked for at first, where the server doesn't choose. */
  todays?(today: string): Params
  fliterlist: readonly FilterItem[]
  /** Some types ask for something else. */
  itemsOf?(type: number): readonly FilterItem[] | undefined
}

/** A business area: its screens by name. */
export type Area = Record<string, Step | ComponentStep | CardStep | StatisticsStep>

export type Table = Record<string, Area>
