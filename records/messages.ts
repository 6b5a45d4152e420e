import { checkField } from '../lib/verify'
import type { CodeList } from './fields'
import { table } from './table'

export const MobileType: CodeList = { 0: '到店客人', 1: '登记客人', 2: '会员' }

/** A sent SMS. `MsgType` 2: a birthday greeting. */
export const message = { ObjectMobile: '', Receive: '', Detail: '', MsgType: 0, SendTime: '' }

/** An SMS text (`ContentType` 0) or a class of texts (1). */
const messageTemplate = { ParentID: 0, ContentType: 0, Content: '' }

export const tables = {
  messages: table('MessageRecord', message, { verbs: ['List', 'New'], takes: { New: ['PredateID'] }, adds: { SendPerson: '', PatientNameObj: '' } }),
  messageTemplates: table('MessageTaple', messageTemplate, { title: 'Content', verbs: ['List', 'New', 'Update', 'Delete'], whole: true }),
}

/** The distinct numbers in a text, and those that can't receive SMS. */
export function numbersIn(text: string): { numbers: string[]; wrong: string[] } {
  const numbers = [...new Set(text.split(',').map((number) => number.trim()).filter(Boolean))]
  return { numbers, wrong: numbers.filter((number) => !checkField('phoneList', { value: [number] })) }
}

interface Written {
  text: string
  numbers: string
  /** The time to send at. Undefined: immediately. */
  time?: string
}

/** The message about an invalid SMS. Invalid numbers are reported separately. */
export function writtenFault({ text, numbers, time }: Written): string | undefined {
  if (!text.trim()) return '短信内容: 请输入短信内容，不可为空！'
  if (!numbers.trim()) return '手机号码: 请输入手机号码，不可为空！'
  if (time === '') return '请选择定时发送时间!'
  if (numbers.includes('，')) return '请输入正确格式的手机号，并以英文逗号隔开 !'
  if (!numbersIn(numbers).numbers.length) return '手机号码: 请输入手机号码，不可为空！'
  return undefined
}

/** The reason why an SMS can't be sent now or at the chosen time. */
export function sendingFault(text: string, time: string | undefined, now: string): string | undefined {
  if (!text.trim()) return '请输入短信内容！'
  if (time === undefined) return undefined
  if (!time) return '请选择发送时间！'
  return time < now ? '发送时间不可小于当前时间！' : undefined
}
