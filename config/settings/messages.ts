/*
 * Sets up the clinic's SMS account: one page shows its name, balance and signature, and further
 * forms create the account, change its login or edit the signature. The forms for a new and a
 * stored account come from one field list, the second being derived from the first. Reading and
 * updating go through the same two operations on each page that has them, while creating has its
 * own.
 */
import type { FormItem } from '../form-types'
import type { Area } from '../types'

/**
 * `storedAccount` finds the password by `ispassword` and drops `require` from its rules, so an
 * empty input is acceptable there. Other entries pass through unchanged, which keeps the account
 * name mandatory in both forms.
 */
const account: FormItem[] = [
  {
    label: '短信账号',
    field_value: 'MessageUser',
    showtype: 'inputedit',
    checktype: ['require', 'StrMaxLength:20'],
    errorMsg: '短信账号: 请最多输入20个字符，不可为空',
  },
  {
    label: '短信密码',
    field_value: 'MessagePassword',
    showtype: 'inputedit',
    ispassword: true,
    checktype: ['require', 'password'],
    errorMsg: '短信密码: 请输入6-20个字母、数字、下划线',
  },
]

/** The stored account's form. Without a new password the old one stays, even if the account is renamed. */
const storedAccount: FormItem[] = account.map((item) =>
  (item.ispassword ? { ...item, isSecret: true, checktype: ['password'], nulltext: '不修改请留空' } : item))

/** The clinic's account for sending SMS, and the signature of every message. */
export const MessageSetting = {
  info_list: {
    title: '短信设置',
    info_edit: true,
    updateType: 'single',
    getinfoApiname: 'MessageSettingInfo',
    updateApiname: 'MessageSettingUpdate',
    addstep: { steptemplate: 'app/common/comm_add', screen: 'settings.MessageSetting.page_add' },
    setstep: { steptemplate: 'app/common/comm_info', screen: 'settings.MessageSetting.page_info' },
    form_item: [
      { label: '短信账号', field_value: 'MessageUser', showtype: 'justshow' },
      { label: '短信余额', field_value: 'balance', showtype: 'justshow' },
      { label: '短信签名', field_value: 'sign', showtype: 'inputedit' },
    ],
  },

  page_add: {
    title: '新建短信账户',
    info_edit: true,
    updateApiname: 'MessageSettingNew',
    form_item: account,
  },

  page_info: {
    title: '短信账户设置',
    info_edit: true,
    getinfoApiname: 'MessageSettingInfo',
    updateApiname: 'MessageSettingUpdate',
    form_item: storedAccount,
  },

  Message_sign: {
    title: '短信签名编辑',
    info_edit: true,
    getinfoApiname: 'MessageSettingInfo',
    updateApiname: 'MessageSettingUpdate',
    form_item: [
      {
        label: '短信签名',
        field_value: 'msgSign',
        field_text: 'sign',
        showtype: 'textedit',
        inBrackets: true,
        checktype: ['require', 'StrMaxLength:16'],
        errorMsg: '请输入最多16个字符，不可为空！',
      },
    ],
  },
} satisfies Area
