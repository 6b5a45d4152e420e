/*
 * Defines the form for adding a guest, and exports its name and phone fields for use elsewhere.
 * Both are mandatory, and so is the sex, which starts with the value 1 and its matching text.
 */
import type { FormItem } from '../form-types'
import type { Area } from '../types'

export const guestName: FormItem = {
  label: '姓名',
  field_value: 'PatientName',
  showtype: 'inputedit',
  checktype: ['require', 'StrMaxLength:30'],
  errorMsg: '姓名: 请最多输入30个字符，不可为空！',
}

export const guestNumber: FormItem = {
  label: '手机/电话',
  field_value: 'Mobile',
  showtype: 'inputedit',
  istelephone: true,
  checktype: ['require'],
  errorMsg: '手机/电话: 请输入不可为空！',
}

/**
 * Two rows share the label for the file number and depend on `isCodeTyped`: one takes a typed
 * number, the other says that the system assigns it. Their conditions must stay opposites.
 */
export const Patient = {
  page_add1: {
    title: '添加客人',
    info_edit: true,
    updateApiname: 'PatientNew',
    form_item: [
      guestName,
      guestNumber,
      {
        label: '性别',
        field_value: 'Sex',
        field_text: 'Sex_Name',
        showtype: 'datapicker',
        checktype: ['require'],
        dic_name: 'Sex',
        defaultvalue: 1,
        defaulttext: '男',
      },
      // The page sets `isCodeTyped` if the organisation assigns file numbers by hand.
      {
        label: '档案号',
        field_value: 'DocumentCode',
        showtype: 'inputedit',
        checktype: ['require', 'StrMaxLength:50'],
        errorMsg: '档案号: 请输入最长50个字符，不可为空！',
        showlink: 'isCodeTyped',
      },
      { label: '档案号', showtype: 'justshow', nulltext: '系统自动生成', showlink: 'isCodeTyped', showvalue: 1 },
    ],
  },
} satisfies Area
