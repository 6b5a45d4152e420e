import type { OperationName, Params } from '../core/catalogue'
import type { Choice, Chosen } from '../core/pickers'
import type { CheckRule } from '../core/rules'
import type { PartnerName } from '../records/partners'
import type { Right } from '../records/rights'
import type { Row } from './row-types'

/** How a field is shown and edited: the files in ui/form/kinds, which say what else an item of theirs can have. */
type ShowType =
  | FieldKindName
  | 'justshow'
  | 'hidden'
  // Drawn by pages of their own only
  | 'selectListShow'
  | 'selectedit'
  | 'recharge'

export type Value = string | number

/** Picker lists that the app builds on demand from several operations. */
export type PickerListName =
  | 'GetUserList'
  | 'GetUserList2'
  | 'GetUserOperation_Doctor'
  | 'GetUserOperation_Nurse'
  | 'GetUserOperation_Talk'
  | 'GetDepartment_ServiceType'
  | 'ServiceList'
  | 'GetMessageTapleList'
  | 'GetAuthLAll'
  | 'GetKeepAccountsTypeList'

/** A list of the clinic's codes. Its case doesn't count. */
export type DictionaryName = CodeListName | Lowercase<CodeListName>

/** Where a picker's choices come from. Without `dic_type` it is a list of the code dictionary. */
export type PickerSource =
  | { dic_type?: 'GetDictionary'; dic_name?: DictionaryName }
  | { dic_type: 'GetDictionary_Custom'; choices: readonly Choice[] }
  | { dic_type: 'CustomDic'; dic_name: PickerListName }
  | {
      dic_type: 'Apidata'
      dic_name: OperationName
      /** The row's member shown as the choice's text; several are joined with " - ". */
      dic_field?: string | readonly string[]
      dic_fix?: readonly { prefix?: string; suffix?: string }[]
      dic_filter?: Params
      isnoPaging?: boolean
      /** Members of the row that the choice carries along. */
      extra_field?: string | readonly string[]
      /** The row's member that is the choice's value, where it isn't its `ID`. */
      otherKEY?: string
      /** Takes the place of `dic_filter` where the parameters depend on who is signed in. */
      getFilterFn?: (member: { CurrentOrgID?: Value }) => Params
      getPickerDataAfter?: (rows: readonly Row[]) => Choice[]
    }
  | {
      dic_type: 'Apidatalevel'
      dic_name: OperationName
      dic_field?: string
      levelfield: readonly LevelField[]
      dic_param?: Params
      /** Drops the operation's default parameters. */
      isResetFliter?: boolean
      fliter?: Params
    }

interface LevelField {
  valuefield: string
  namefield?: string
  label?: string
}

/** Choices that stand for all (-1): of the list, or of each entry that holds others. */
export interface AllChoices {
  layer?: 1 | 2 | 3
  selectall?: boolean
  selectall_text?: string
  /** Of several levels: one for the whole list, too. */
  layerTopAll?: boolean
}

/** One level of a picker with several columns. */
export interface LevelParam {
  /** Receives the chosen value; it is sent when `refer` is true. */
  field: string
  fieldname: string
  refer?: boolean
  defaultvalue?: Value
  defaulttext?: string
}

/** The small button beside a picker, which opens the settings list behind it. */
interface SideButton {
  class?: string
  style?: string
  text?: string
  /** Whose list it is. */
  partner: PartnerName
}

interface FormItemKeys extends AllChoices {
  label: string
  showtype: ShowType
  /** Name of the value in the record and in the request. */
  field_value?: string
  /** Name of the text shown. Without it the value is its own text. */
  field_text?: string
  checktype?: readonly CheckRule[]
  /** Shown when a check fails, in place of "请输入正确" and the label. */
  errorMsg?: string
  /** The card the item stands in. Items are listed card by card. */
  group_no?: number
  /** Begins a card within its group. */
  marginTop?: boolean
  isblock?: boolean
  color?: string
  /** Stands in the row while it holds nothing. */
  nulltext?: string
  /**
   * A plain value, or one worked out when the form opens: Member, currentDate, nextDate, currentTimes,
   * userAuth, currentOrg, currentOrgName, firstData.
   */
  defaultvalue?: Value
  defaulttext?: string
  /** With `defaultvalue` userAuth: the right that fills in the signed-in user. */
  auth?: Right
  /** Without this right the item is read-only. */
  isAuth_edit?: Right
  /** Nobody changes it on his own record. */
  isOwnFixed?: boolean
  /** Sends the value of a read-only item too. */
  isSubmit?: boolean
  /** The item hides while the field `showlink` holds `showvalue`, or one of its values. */
  showlink?: string
  showvalue?: Value | readonly Value[]
  /** The other way round: the item shows only while the field holds the value. */
  linkShows?: boolean
  /** What the user reads of the value where somebody else has changed it, too. */
  inWords?(value: unknown, data: Params): string
  /** Fields that follow from it. Where somebody else has changed it, too, the user decides about all of them at once. */
  together?: readonly string[]
  levelparam?: readonly LevelParam[]
  /** What else a choice writes into the form. */
  follows?(chosen: Chosen, data: Params): Params
  /** Offers "无" (value 0) first; it is sent empty, with "asZero" as the choice that it is, and with "leftOut" (value -1) not at all. */
  haveNulldata?: boolean | 'asZero' | 'leftOut'
  /** Read-only while the form has a value of this name. */
  fixedBy?: string
  /** What the user reads where there is nothing to choose from. */
  emptyMsg?: string
  /** Shows the choice as its list names it now, and none that is gone from there. */
  followsList?: boolean
  isnumber?: boolean
  /** Starts empty, whatever is stored. */
  isEmpty?: boolean
  /** What is stored never shows. It is saved again unless something else is entered. */
  isSecret?: boolean
  iconBtn?: SideButton
  /** The item marked `addResult` holds the sum of those marked `addAction`. */
  addAction?: boolean
  addResult?: boolean
  /** Items marked so are left out for the registration category. */
  DepartmentCode?: 'REGISTER'
  // Read by pages of their own only
  Auth?: Right
  PatientSource?: number
  Action?: Value
}

export type FormItem = FormItemKeys & FieldKindKeys & PickerSource

