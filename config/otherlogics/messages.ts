import type { Area } from '../types'

/** Templates for SMS, in classes and subclasses. */
export const Message = {
  Message_set: {
    title: '短信设置',
    listApiname: 'MessageTapleList',
    listfliter: { ParentID: 0 },
    list_item: { label: { type: 'field', value: 'Content' } },
    addstep: {
      Inlayer: true,
      field_value: 'Content',
      boxtitle: '新建短信大类',
      boxmsg: '请输入',
      checktype: ['require', 'StrMaxLength:50'],
      errorMsg: '请最多输入50个字符，不可为空！',
    },
    updateApiname: 'MessageTapleNew',
    update_fliter: { ParentID: 0, ContentType: 1 },
    nextstep: { steptemplate: 'app/otherlogics/MassageType_model', extras: ({ Content }) => ({ Content }) },
  },
} satisfies Area
