/*
 * Configures the sterilisation tasks and the two short lists that go with them. `names` derives
 * the API names and the field of a list from one stem: `SterilizeMethod` leads to
 * `SterilizeMethodList`, `SterilizeMethodNew`, `SterilizeMethodUpdate` and
 * `SterilizeMethodDelete`. The stem therefore has to match the server's names exactly.
 */
import { field, line, lines, small } from '../row-text'
import type { Area, Step } from '../types'

/** A short list of names. A prompt adds one, the text editor changes and deletes it. */
const names = (title: string, stem: 'SterilizeMethod' | 'SterilizeObject', length: 30 | 50) => {
  // The prompt and the editor both spread this, so adding and changing a name obey the same limit.
  const check = { checktype: ['require', `StrMaxLength:${length}`], errorMsg: `请最多输入${length}个字符，不可为空！` } as const
  return {
    title,
    listApiname: `${stem}List`,
    list_item: { label: { type: 'field', value: stem, Filter: 'ellipsis' } },
    addstep: { Inlayer: true, field_value: stem, boxtitle: `添加${title}`, boxmsg: '请输入', ...check },
    updateApiname: `${stem}New`,
    nextstep: { isEdit: true, label: title, field_value: stem, ...check, extras_fields: ['ID'], btn_del: true, delOpt: { delApiname: `${stem}Delete` } },
    editApiname: `${stem}Update`,
  } satisfies Step
}

/** The methods and objects of sterilisation. */
export const SterlizeRecord = {
  Sterlize_Task: {
    title: '消毒任务',
    info_edit: true,
    listApiname: 'SterilizeManageList',
    // A task with `SterlizeFlag` 0 shows its name and the red mark, without cycle and note. Other
    // values, undefined included, give the full two lines.
    draw: (row, { show }) => (row.SterlizeFlag === 0
      ? lines(line(field(row, 'PlanName'), { text: '【已停止】', tone: 'red' }))
      : lines(line(show.ellipsis_small(row.PlanName), show.ellipsis_small(row.SterlizeCycle)), line(small(show.ellipsis(row.Note))))),
    addstep: { steptemplate: 'app/otherlogics/Sterlize_add' },
    nextstep: { steptemplate: 'app/otherlogics/Sterlize_info' },
    setstep: { steptemplate: 'app/otherlogics/Sterlize_set' },
  },
  Sterlize_method: names('消毒方法', 'SterilizeMethod', 50),
  Sterlize_obj: names('消毒对象', 'SterilizeObject', 30),
} satisfies Area
