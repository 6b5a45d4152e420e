import { everybody } from '../common'
import type { Area } from '../types'

/** Phrases that staff insert into a visit's record, kept for each step of the record. */
export const Thesauru = {
  page_list: {
    title: '范文设置',
    btn_add: false,
    btn_seach: false,
    list_tap: true,
    authset: everybody('btn_add', 'btn_seach', 'list_tap'),
    fliterlist: [],
    listApiname: 'CaseFlowList',
    nopaging: true,
    list_item: {
      label: { type: 'field', value: 'CaseFlow', Filter: 'ellipsis' },
      label_value: { type: 'text', value: '' },
    },
    extras_fields: ['FlowLevel', 'CaseFlow'],
    nextstep: { steptemplate: 'app/setting/Thesauru', title_field: 'CaseFlow' },
  },

  page_info: {
    title: '范文设置',
    info_edit: true,
    btn_del: true,
    list_tap: true,
    btn_add: true,
    authset: everybody('btn_add', 'list_tap', 'info_edit', 'btn_del'),
    updateType: 'altogether',
    listApiname: 'ThesaurusList',
    listfliter_field: 'CaseFlow',
    updateApiname: 'ThesaurusUpdate',
    delApiname: 'ThesaurusDelete',
    form_item: [],
  },
} satisfies Area
