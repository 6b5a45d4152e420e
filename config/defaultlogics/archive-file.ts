/*
 * Defines the forms for new and stored images or documents in three settings: the archive, a visit
 * and a lab order. Two shared bases, one for new and one for stored records, are spread into the
 * steps first, so what a step names after them wins. The settings differ mainly in `alsoSent`,
 * which adds parameters on saving: archive and visit forms send the teeth, those of lab orders
 * don't, and a new lab order file goes out with ImageClass 1 instead of 0.
 */
import type { Params } from '../../records/catalogue'
import { hidden } from '../common'
import type { FormItem } from '../form-types'
import type { Area, Step } from '../types'

const phrases = { ID: 5, CaseFlow: '图像文档', CaseFlowCode: 'Image-Document', FlowLevel: 0, OrderNumber: 5 } as const

const fields: FormItem[] = [
  { label: '图像或文档', field_value: 'FileName', showtype: 'archiveFile', checktype: ['require'], errorMsg: '请录入/拍摄图片或上传文档!' },
  ...hidden('FileType'),
  { label: '图像说明', field_value: 'FileNote', showtype: 'textedit', CaseFlow: true, CaseFlowArr: [phrases], editorTitle: '图像文档', marginTop: true },
  { label: '备注', field_value: 'Note', showtype: 'textedit' },
  { label: '上传时间', field_value: 'Createtime', showtype: 'datepicker', datetype: 'datetime' },
]
/**
 * Only new records start with the current time. The map copies that one field, so `fields`, which
 * the forms of stored records use, stays without a default.
 */
const asNew = fields.map((field): FormItem => (field.field_value === 'Createtime' ? { ...field, defaultvalue: 'currentTimes' } : field))
const author: FormItem = { label: '上传人', field_value: 'CreateUser', field_text: 'CreateUser_Name', showtype: 'justshow' }

/** Fields for teeth, which the pages don't show. Records keep theirs. */
const teeth = ['TopRight', 'TopLeft', 'BottomRight', 'BottomLeft'] as const

/**
 * `??` fills in just null and undefined: an empty FileDirectory or a FileType of 0 goes out as it
 * is.
 */
const fileOf = ({ FileType, FileDirectory }: Params): Params => ({ FileType: FileType ?? 0, FileDirectory: FileDirectory ?? '' })
const withTeeth = (data: Params): Params => ({ ...fileOf(data), ...Object.fromEntries(teeth.map((name) => [name, data[name] ?? ''])) })
/**
 * With nothing but a FileType of 2 in `data`, this gives FileType 2, an empty FileDirectory, four
 * empty teeth, ImageClass 0 and ServerRecordID 0.
 */
const inArchive = (_params: Params, data: Params): Params => ({ ...withTeeth(data), ImageClass: 0, ServerRecordID: data.ServerRecordID ?? 0 })

const forNew = {
  info_edit: true,
  successMsg: '成功',
  updateApiname: 'ServiceRecordImageNew',
  form_item: asNew,
} satisfies Step

/**
 * The teeth are hidden fields of this form, since `withTeeth` sends an empty text for any that
 * `data` lacks.
 */
const forStored = {
  getinfoApiname: 'ServiceRecordImageInfo',
  updateApiname: 'ServiceRecordImageUpdate',
  delApiname: 'ServiceRecordImageDelete',
  successMsg: '成功',
  form_item: [...fields, author, ...hidden(...teeth)],
} satisfies Step

/**
 * The items are copied, so the archive's forms keep their editor title and message. The message is
 * replaced only where an item has one; otherwise the spread adds nothing.
 */
const ofVisit = (items: readonly FormItem[]) => items.map((one) => ({ ...one, editorTitle: undefined, ...(one.errorMsg && { errorMsg: '请录入/拍摄图片或上传文档' }) }))

/** Pictures and documents of a guest, a visit or a lab order. */
export const ServiceRecordImage = {
  archiveNew: { ...forNew, title: '新建图像与文档', tellsReply: true, RelevService_Setion: true, alsoSent: inArchive },
  archiveInfo: { ...forStored, title: '图像与文档详情', btn_del: true, RelevService_Setion: true },
  archiveEdit: { ...forStored, title: '编辑图像与文档', tellsReply: true, info_edit: true, RelevService_Setion: true, alsoSent: inArchive },

  serviceNew: { ...forNew, title: '添加图像/文档', form_item: ofVisit(asNew), alsoSent: (_params, data) => ({ ...withTeeth(data), ImageClass: 0 }) },
  serviceInfo: { ...forStored, title: '编辑图像/文档', info_edit: true, btn_del: true, form_item: ofVisit(forStored.form_item), alsoSent: (_params, data) => withTeeth(data) },

  outmadeNew: { ...forNew, title: '添加图像/文档', form_item: ofVisit(asNew), alsoSent: (_params, data) => ({ ...fileOf(data), ImageClass: 1 }) },
  outmadeInfo: { ...forStored, title: '编辑图像/文档', info_edit: true, btn_del: true, form_item: ofVisit([...fields, author]), alsoSent: (_params, data) => fileOf(data) },
} satisfies Area
