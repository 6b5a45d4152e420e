import type { CodeList } from './kept'
import { table } from './table'

export const MobileType: CodeList = { 0: '到店客人', 1: '登记客人', 2: '会员' }

/** An SMS that was sent. `MsgType` 2 is a birthday greeting. */
export const message = { ObjectMobile: '', Receive: '', Detail: '', MsgType: 0, SendTime: '' }

/** A text for SMS (`ContentType` 0) or a class of such texts (1). */
export const messageTemplate = { ParentID: 0, ContentType: 0, Content: '' }

export const tables = {
  messages: table('MessageRecord', message, { verbs: ['List', 'New'], adds: { SendPerson: '', PatientNameObj: '' } }),
  messageTemplates: table('MessageTaple', messageTemplate, { title: 'Content', verbs: ['List', 'New', 'Update', 'Delete'] }),
}

/** What keeps an SMS from going out, now or at the time that it is to wait for. */
export function sendingFault(text: string, time: string | undefined, now: string): string | undefined {
  if (!text.trim()) return '请输入短信内容！'
  if (time === undefined) return undefined
  if (!time) return '请选择发送时间！'
  return time < now ? '发送时间不可小于当前时间！' : undefined
}
