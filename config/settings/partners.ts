/*
 * Builds list, add and detail screens for each kind of partner organisation from one small table
 * of labels and name fields. Operation and screen names are put together from the kind's key, so
 * the key has to agree with both. `partnersPage` gives the entry point to a list, from which the
 * add and detail screens are reached.
 */
import type { PartnerName } from '../../records/partners'
import type { FormItem } from '../form-types'
import type { Area, Step } from '../types'

/** The kinds of partner organisations. The names of their operations begin with the key, those of their screens end with it. */
export const partners: Record<PartnerName, { label: string; listfield: string }> = {
  FinishedFactory: { label: '义齿加工厂', listfield: 'FinishedFactoryName' },
  Provider: { label: '供应商', listfield: 'ProviderName' },
  CoPlatform: { label: '合作平台', listfield: 'PlatformName' },
  Manufactor: { label: '生产商', listfield: 'ManufactorName' },
}

/** The page with one kind of partner, active ones first. */
export const partnersPage = (partner: PartnerName) => ({
  url: 'app/common/comm_listwithinfo',
  extras: { screen: `settings.cooperation.${partner}`, fliter: { sidx: 'IsValid', sord: 'desc' } },
} as const)

/** The list of one kind of partner. */
function partnerList(partner: PartnerName): Step {
  // For `Provider` this gives the operation `ProviderList`, the screens `page_add_Provider` and
  // `page_info_Provider`, and the row label `ProviderName_sign`. That label is the name field from
  // `signParam` with `_sign` added, so both must come from the same `listfield`.
  const { label, listfield } = partners[partner]
  return {
    title: label,
    listApiname: `${partner}List`,
    setstep: { Inlayer: true, infotitle: '单位类别' },
    infotitle_right: label,
    addstep: { steptemplate: 'app/common/comm_add', screen: `settings.cooperation.page_add_${partner}` },
    nextstep: { steptemplate: 'app/common/comm_info', screen: `settings.cooperation.page_info_${partner}` },
    addSign: { judgeParam: 'IsValid', judgeValue: 0, signParam: listfield, signValue: '【停用】', position: 'left' },
    list_item: {
      label: { type: 'field', value: `${listfield}_sign`, Filter: 'ellipsis' },
      label_value: { type: 'text', value: '详情' },
    },
  }
}

const inUse: FormItem = { label: '在用', field_value: 'IsValid', showtype: 'kzswitch' }

function fields(partner: PartnerName): FormItem[] {
  // Platforms have a single free contact field and neither address nor contact person, so they
  // leave before the common form is built.
  if (partner === 'CoPlatform') {
    return [
      {
        label: '平台名称',
        field_value: 'PlatformName',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:100'],
        errorMsg: '平台名称: 请输入最多100个字符，不可为空!',
      },
      {
        label: '联系方式',
        field_value: 'Connection',
        showtype: 'inputedit',
        checktype: ['StrMaxLength:100'],
        errorMsg: '联系方式: 请输入最多100个字符或者为空',
      },
    ]
  }
  // The name input is bound to the same field that the list shows, which differs by kind:
  // `ProviderName` for one, `ManufactorName` for another.
  const { listfield } = partners[partner]
  return [
    {
      label: '单位名称',
      field_value: listfield,
      showtype: 'inputedit',
      checktype: ['require', 'StrMaxLength:100'],
      errorMsg: '单位名称: 请输入最多100个字符，不可为空!',
    },
    {
      label: '联系人',
      field_value: 'ContactPerson',
      showtype: 'inputedit',
      checktype: ['StrMaxLength:50'],
      errorMsg: '联系人: 请输入最多50个字符或者为空',
    },
    {
      label: '电话',
      field_value: 'Mobile',
      showtype: 'inputedit',
      checktype: ['StrMaxLength:100'],
      errorMsg: '电话: 请输入最多100个字符或者为空',
    },
    { label: '地址', field_value: 'Address', showtype: 'inputedit' },
  ]
}

const note: FormItem = { label: '备注', field_value: 'Note', showtype: 'textedit' }
const hasNote = (partner: PartnerName) => partner !== 'CoPlatform'

function record(partner: PartnerName, title: string): Step {
  // The switch for active partners appears here but not in `add`. `note` is copied before it gets
  // its `group_no`, so the shared object used by the add form stays without one.
  return {
    title,
    info_edit: true,
    btn_del: true,
    getinfoApiname: `${partner}Info`,
    updateApiname: `${partner}Update`,
    delApiname: `${partner}Delete`,
    form_item: [...fields(partner), inUse, ...(hasNote(partner) ? [{ ...note, group_no: 1 }] : [])],
  }
}

/** The form for a new partner, who is active by default. */
function add(partner: PartnerName, title: string): Step {
  return {
    title,
    info_edit: true,
    updateApiname: `${partner}New`,
    form_item: [...fields(partner), ...(hasNote(partner) ? [note] : [])],
  }
}

/**
 * Each kind needs three entries, whose keys must match the screen names built in `partnerList`. A
 * kind added to `partners` doesn't appear here by itself.
 */
export const cooperation = {
  FinishedFactory: partnerList('FinishedFactory'),
  Provider: partnerList('Provider'),
  CoPlatform: partnerList('CoPlatform'),
  Manufactor: partnerList('Manufactor'),
  page_info_FinishedFactory: record('FinishedFactory', '义齿加工厂设置'),
  page_info_Provider: record('Provider', '供应商设置'),
  page_info_CoPlatform: record('CoPlatform', '合作平台设置'),
  page_info_Manufactor: record('Manufactor', '生产商设置'),
  page_add_FinishedFactory: add('FinishedFactory', '添加义齿加工厂'),
  page_add_Provider: add('Provider', '添加供应商'),
  page_add_CoPlatform: add('CoPlatform', '添加合作平台'),
  page_add_Manufactor: add('Manufactor', '添加生产商'),
} satisfies Area
