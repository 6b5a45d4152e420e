/*
 * Builds the steps and form fields for keeping the ranges and keywords of statistics. A caller
 * makes a form with keyName or bracket and passes it to addKey and changeKey, so adding and
 * changing follow the same rules.
 */
import type { LinkCheck } from '../../lib/linked-checks'
import type { CheckRule } from '../../lib/rules'
import type { FormItem } from '../form-types'
import type { Step } from '../types'

/** The ranges and keywords of statistics. `fliter` selects their kind by `StaticsKeysType`. */
export const keyList = (title: string, add: string, info: string) => ({
  title,
  listApiname: 'StaticsKeysList',
  addstep: { steptemplate: 'app/common/comm_add', screen: add },
  nextstep: { steptemplate: 'app/common/comm_info', screen: info },
} as const satisfies Step)

/**
 * The form is spread last and brings its linkcheck along, if it has one.
 */
export const addKey = (title: string, form: Pick<Step, 'form_item' | 'linkcheck'>) =>
  ({ title, info_edit: true, updateApiname: 'StaticsKeysNew', ...form } as const satisfies Step)

/**
 * Differs from addKey in loading the stored entry first and allowing its deletion.
 */
export const changeKey = (title: string, form: Pick<Step, 'form_item' | 'linkcheck'>) => ({
  title,
  info_edit: true,
  btn_del: true,
  getinfoApiname: 'StaticsKeysInfo',
  updateApiname: 'StaticsKeysUpdate',
  delApiname: 'StaticsKeysDelete',
  ...form,
} as const satisfies Step)

/**
 * subject opens the error message and may differ from the label.
 */
export const keyName = (label: string, subject: string): FormItem => ({
  label, field_value: 'StaticsKeysName', showtype: 'inputedit', checktype: ['require', 'StrMaxLength:30'], errorMsg: `${subject}: 请最多输入30个字符，不可为空！`,
})

/** A range between two integers. */
export function bracket([least, most]: readonly [string, string], range: CheckRule, errorMsg: string, msg: string): { form_item: FormItem[]; linkcheck: LinkCheck } {
  // Both ends share one range rule and one message.
  const end = (label: string, field_value: string): FormItem =>
    ({ label, field_value, showtype: 'inputedit', isnumber: true, checktype: ['require', 'int', range], errorMsg })
  // Equal ends are allowed: 5 to 5 passes, 6 to 5 gives msg.
  return {
    form_item: [end(least, 'MinValue'), end(most, 'MaxValue')],
    linkcheck: { Action: 'compare', nums: 2, type: 'number', pareValue: ['MaxValue', 'MinValue'], checktype: '>=', msg },
  }
}
