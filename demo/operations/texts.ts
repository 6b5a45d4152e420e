import { entity } from '../entity'
import type { Operations } from '../operation'
import { sendSMS } from '../sms'

const messages = entity('messages', {
  ownOrganisation: true,
  view({ ObjectMobile, CreateUser }, { clinic }) {
    const guest = clinic.patients.rows.find(({ Mobile }) => Mobile === ObjectMobile)?.PatientName ?? ''
    return { Receive: guest || ObjectMobile, PatientNameObj: guest, SendPerson: clinic.users.find(CreateUser)?.UserName }
  },
})

/** Phrases for the visit record, and SMS with their templates. */
export const operations: Operations = {
  ...entity('phrases', {
    search: ['ThesaurusName'],
    usedBy: [['phrases', 'ParentID', '该小类下有范文，不能删除！']],
  }),

  ...messages,
  MessageRecordNew(call) {
    const { ObjectMobile = '', Detail = '' } = call.params
    sendSMS(call.clinic, ObjectMobile, Detail)
    return { ...messages.MessageRecordNew!(call), msg: '发送成功' }
  },
  ...entity('messageTemplates', {
    usedBy: [['messageTemplates', 'ParentID', '该类别下有短信范文，不能删除！']],
  }),
}
