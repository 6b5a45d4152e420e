import type { PickerListName } from '../core/dictionary-lists'
import type { Choice, Chosen } from '../lib/pickers'
import type { CheckRule } from '../lib/rules'
import type { OperationName, Params } from '../records/catalogue'
import type { PartnerName } from '../records/partners'
import type { Right } from '../records/rights'
import type { Row } from './row-types'

/** The kind of a field: a file in ui/form/kinds, which also defines the item's further properties. */
type ShowType =
  | FieldKindName
  | 'justshow'
  | 'hidden'
  // Only drawn by specific pages
  | 'selectListShow'

export type Value = string | number

/** The name of a code list, case-insensitive. */
export type DictionaryName = CodeListName | Lowercase<CodeListName>

/** The source of a picker's choices. Without `dic_type` it is a list of the code dictionary. */
export type PickerSource =
  | { dic_type?: 'GetDictionary'; dic_name?: DictionaryName }
  | { dic_type: 'GetDictionary_Custom'; choices: readonly Choice[] }
  | { dic_type: 'CustomDic'; dic_name: PickerListName }
  | {
      dic_type: 'Apidata'
      dic_name: OperationName
      /** The row's field with the choice's text. Several are joined by " - ". */
      dic_field?: string | readonly string[]
      dic_fix?: readonly { prefix?: string; suffix?: string }[]
      dic_filter?: Params
      isnoPaging?: boolean
      /** Further fields of the row to include in the choice. */
      extra_field?: string | readonly string[]
      /** The row's field with the choice's value, if it isn't `ID`. */
      otherKEY?: string
      /** Replaces `dic_filter` if the parameters depend on the user. */
      getFilterFn?: (user: { CurrentOrgID?: Value }) => Params
      getPickerDataAfter?: (rows: readonly Row[]) => Choice[]
    }
  | {
      dic_type: 'Apidatalevel'
      dic_name: OperationName
      dic_field?: string
      levelfield: readonly LevelField[]
      /** Omits the operation's default parameters. */
      isResetFliter?: boolean
      fliter?: Params
      // No table uses this at present
      dic_param?: Params
    }

interface LevelField {
  valuefield: string
  namefield?: string
  label?: string
}

/** Additional choices for all (-1): for the list, or for each entry with children. */
export interface AllChoices {
  layer?: 1 | 2 | 3
  selectall?: boolean
  selectall_text?: string
  /** Also adds one for the whole list, if there are several levels. */
  layerTopAll?: boolean
}

/** One level of a picker with several columns. */
export interface LevelParam {
  /** The field for the selected value. It is sent if `refer` is true. */
  field: string
  fieldname: string
  refer?: boolean
  defaultvalue?: Value
  defaulttext?: string
}

/** A small button next to a picker, which opens the settings of its list. */
interface SideButton {
  class?: string
  style?: string
  text?: string
  /** The kind of partners in the list. */
  partner: PartnerName
}

interface FormItemKeys extends AllChoices {
  label: string
  showtype: ShowType
  /** The field with the value, in the record and in requests. */
  field_value?: string
  /** The field with the displayed text. By default it is the value. */
  field_text?: string
  checktype?: readonly CheckRule[]
  /** The message of a failed check. By default "请输入正确" and the label. */
  errorMsg?: string
  /** The number of the item's card. Items are ordered by card. */
  group_no?: number
  /** Starts a new card within the group. */
  marginTop?: boolean
  isblock?: boolean
  color?: string
  /** The text for an empty value. */
  nulltext?: string
  /**
   * A value, or one that is resolved when the form opens: Member, currentDate, nextDate, currentTimes, userAuth, currentOrg,
   * currentOrgName, firstData. In a form for stored records it replaces the stored value.
   */
  defaultvalue?: Value
  defaulttext?: string
  /** With `defaultvalue` userAuth: users with this right are entered themselves. */
  auth?: Right
  /** Users without this right can't edit the item. */
  isAuth_edit?: Right
  /** Users can't edit the item on their own record. */
  isOwnFixed?: boolean
  /** The server stores the text with "【" and "】" around it, in `field_text`. */
  inBrackets?: boolean
  /** Sends the value even if the item is read-only. */
  isSubmit?: boolean
  /** The value belongs to the form and not to its record, so it isn't sent. */
  isFormOnly?: boolean
  /** Hides the item while the field `showlink` has the value `showvalue`, or one of them. An empty field counts as 0 unless there are several. */
  showlink?: string
  showvalue?: Value | readonly Value[]
  /** Inverts the link: the item is only visible while the field has the value. */
  linkShows?: boolean
  /** The value's text for the question that appears if another user has changed it as well. */
  inWords?(value: unknown, data: Params): string
  /** Fields that depend on this one. If another user has changed it as well, the user decides about all of them together. */
  together?: readonly string[]
  levelparam?: readonly LevelParam[]
  /** Further form values that a choice sets. */
  follows?(chosen: Chosen, data: Params): Params
  /** Adds "无" (value 0) as the first choice. It is sent as an empty value, as 0 with "asZero", or not at all with "leftOut" (value -1). */
  haveNulldata?: boolean | 'asZero' | 'leftOut'
  /** Makes the item read-only while the form has a value with this name. */
  fixedBy?: string
  /** The message if there are no choices. */
  emptyMsg?: string
  /** Shows the choice's current name from the list, and nothing if it was removed there. */
  followsList?: boolean
  isnumber?: boolean
  /** The value is an amount of money. */
  isMoney?: boolean
  /** Never shows the stored value. It is kept unless the user enters a new one. */
  isSecret?: boolean
  iconBtn?: SideButton
  /** The item with `addResult` contains the sum of those with `addAction`. */
  addAction?: boolean
  addResult?: boolean
  /** Omitted for the registration category. */
  DepartmentCode?: 'REGISTER'
  // No table uses this at present
  /** Starts empty even if there is a stored value. */
  isEmpty?: boolean
}

export type FormItem = FormItemKeys & FieldKindKeys & PickerSource

