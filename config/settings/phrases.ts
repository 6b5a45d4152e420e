import type { Area } from '../types'

/** Phrases for the parts of a visit's record. */
export const Thesauru = {
  page_list: {
    title: '范文设置',
    listApiname: 'CaseFlowList',
    nopaging: true,
    list_item: {
      label: { type: 'field', value: 'CaseFlow', Filter: 'ellipsis' },
    },
    nextstep: { steptemplate: 'app/setting/Thesauru', title_field: 'CaseFlow', extras: ({ FlowLevel, CaseFlow }) => ({ FlowLevel, CaseFlow }) },
  },

  page_info: {
    title: '范文设置',
    info_edit: true,
    btn_del: true,
    listApiname: 'ThesaurusList',
    listfliter_field: 'CaseFlow',
    updateApiname: 'ThesaurusUpdate',
    delApiname: 'ThesaurusDelete',
    form_item: [],
  },
} satisfies Area
