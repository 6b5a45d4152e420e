import type { Area, Step } from '../types'

/** A short list whose rows are names: added in a prompt, changed and deleted in the single-field editor. */
const names = (title: string, stem: 'SterilizeMethod' | 'SterilizeObject', length: 30 | 50) => {
  const check = { checktype: ['require', `StrMaxLength:${length}`], errorMsg: `请最多输入${length}个字符，不可为空！` } as const
  return {
    title,
    btn_add: true,
    list_tap: true,
    listApiname: `${stem}List`,
    list_item: { label: { type: 'field', value: stem, Filter: 'ellipsis' } },
    addstep: { Inlayer: true, field_value: stem, boxtitle: `添加${title}`, boxmsg: '请输入', ...check },
    updateApiname: `${stem}New`,
    nextstep: { isEdit: true, label: title, field_value: stem, ...check, extras_fields: ['ID'], btn_del: true, delOpt: { delApiname: `${stem}Delete` } },
    editApiname: `${stem}Update`,
  } satisfies Step
}

/** How the clinic sterilises, and what. */
export const SterlizeRecord = {
  Sterlize_method: names('消毒方法', 'SterilizeMethod', 50),
  Sterlize_obj: names('消毒对象', 'SterilizeObject', 30),
} satisfies Area
