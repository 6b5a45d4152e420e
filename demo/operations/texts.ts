/*
 * Serves phrases, consent templates, sent messages and message templates through the handlers of
 * `entity`, with own versions for sending a message and listing templates. Those follow the spread
 * of the generated handlers, since the later property wins.
 */
import { entity } from '../entity'
import { Refusal, type Operations } from '../operation'
import { sendOnAccount } from '../sms'

const messages = entity('messages', {
  ownOrganisation: true,
  // If several guests share the number, the first one found gives the name. Without a name, the
  // number itself is shown as the receiver.
  view({ ObjectMobile, CreateUser }, { clinic }) {
    const guest = clinic.patients.rows.find(({ Mobile }) => Mobile === ObjectMobile)?.PatientName ?? ''
    return { Receive: guest || ObjectMobile, PatientNameObj: guest, SendPerson: clinic.users.find(CreateUser)?.UserName }
  },
})

const templates = entity('messageTemplates', {
  usedBy: [['messageTemplates', 'ParentID', '该类别下有短信范文，不能删除！']],
})

/** Phrases for visits' records, consent forms, and SMS with their templates. */
export const operations: Operations = {
  ...entity('phrases', {
    search: ['ThesaurusName'],
    usedBy: [['phrases', 'ParentID', '该小类下有范文，不能删除！']],
  }),

  ...entity('consentTemplates', { order: 'ID' }),

  ...messages,
  MessageRecordNew(call) {
    const { clinic, params: { ObjectMobile = '', Detail = '', SendTime, MsgType, PredateID } } = call
    // Splitting an empty text gives one empty entry, so the check below relies on the filter.
    const numbers = ObjectMobile.split(',').filter(Boolean)
    if (!numbers.length || !Detail.trim()) throw new Refusal('请输入手机号码和短信内容！')
    const ID = sendOnAccount(call, numbers, Detail, SendTime, { together: true, MsgType: Number(MsgType ?? 0) })
    const appointment = clinic.appointments.find(PredateID)
    // Marked only after sending, so a send that throws leaves the appointment unmarked.
    if (appointment) appointment.MessageSendFlag = 1
    return { ID, msg: '发送成功' }
  },
  ...templates,
  /** The top level by default, as long as no content type is given. */
  MessageTapleList: (call) => templates.MessageTapleList!({ ...call, params: { ...!call.params.ContentType && { ParentID: '0' }, ...call.params } }),
}
