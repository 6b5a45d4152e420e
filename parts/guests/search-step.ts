/*
 * Builds the static description of the guest search: one Step whose form_item array lists the
 * conditions in display order. Small factories fill in the properties that conditions of one kind
 * share, so the list itself holds little more than labels and field names. The dictionary passed
 * in is used only for the choice lists, and it is read once, while the Step is built.
 */
import { healthPhrases } from '../../config/defaultlogics/case-patient'
import type { FormItem } from '../../config/form-types'
import type { Step } from '../../config/types'
import { dictionaryItems, type DictionaryList } from '../../lib/pickers'

type Labelled = Pick<FormItem, 'label' | 'field_value' | 'marginTop'>

/** The conditions of the detailed search. All cards but the first are collapsed initially. */
export function searchStep(dictionary: readonly DictionaryList[]): Step {
  const typed = (item: Labelled & { nulltext?: string }): FormItem => ({ ...item, showtype: 'inputedit' })
  const day = (item: Labelled, wheelstart?: string): FormItem => ({ ...item, showtype: 'datepicker', datetype: 'date', wheelstart })
  const number = (label: string, field_value: string): FormItem =>
    ({ label, field_value, showtype: 'inputedit', isnumber: true, nulltext: '请输入整数', checktype: ['int'] })
  // The entry with value -1 comes first and is also the default, so an untouched condition stands
  // for 全部. The text goes to a field of its own: 'SexFlag' is paired with 'SexFlag_text'.
  const choice = (label: string, field_value: string, list: string): FormItem => ({
    label,
    field_value,
    field_text: `${field_value}_text`,
    showtype: 'datapicker',
    dic_type: 'GetDictionary_Custom',
    choices: [{ value: -1, text: '全部' }, ...dictionaryItems(dictionary, list)],
    defaultvalue: -1,
    defaulttext: '全部',
  })
  // The key type ties field_value to healthPhrases, so a field without an entry there doesn't
  // compile.
  const health = (field_value: keyof typeof healthPhrases, label: string, marginTop = false): FormItem =>
    ({ label, field_value, marginTop, showtype: 'textedit', CaseFlow: true, CaseFlowArr: [healthPhrases[field_value]] })

  return {
    title: '客人查询',
    info_edit: true,
    form_item: [
      typed({ label: '姓名', field_value: 'NameWords', nulltext: '姓名/档案号/手机号/卡号' }),
      day({ label: '登记时间起', field_value: 'Createtime_begin' }),
      day({ label: '登记时间止', field_value: 'Createtime_end' }),
      typed({ label: '地址', field_value: 'AddressWords', marginTop: true }),
      { label: '备注', field_value: 'NoteQuery', showtype: 'inputedit' },
      day({ label: '出生日期起', field_value: 'Birthday_begin' }, '1990-01-01'),
      day({ label: '出生日期止', field_value: 'Birthday_end' }, '1990-01-01'),
      choice('来源', 'PatientSourceFlag', 'PatientSource'),
      choice('证件类型', 'CardTypeFlag', 'CardType'),
      health('OriginalHistory', '原病史', true),
      health('FamilyHistory', '家族史'),
      health('AllergyDrugs', '过敏史'),
      { ...number('年龄段(最小)', 'Age_min'), marginTop: true },
      number('年龄段(最大)', 'Age_max'),
      choice('性别', 'SexFlag', 'Sex'),
    ],
  }
}
