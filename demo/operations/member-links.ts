/*
 * Connects guests to members' accounts by storing the member's ID in the guest's CustomerID, where
 * 0 means no account. CustomerBindNew records the link and applies it at once if the organisation
 * doesn't ask for confirmation. Otherwise CustomerValidate applies it: a call without a code sends
 * one, and a later call with the code completes the link.
 */
import { Refusal, type Call, type Operations } from '../operation'
import { needRight } from '../rights'
import { sendCheckCode, useCheckCode } from '../sms'

function link({ clinic }: Call, PatientID: unknown, CustomerID: number): void {
  const guest = clinic.patients.find(PatientID)
  if (!guest) throw new Refusal('客人不存在或已被删除！')
  guest.CustomerID = CustomerID
}

/** Guests who may use a member's account. The member confirms each link by SMS if the organisation requires that. */
export const operations: Operations = {
  CustomerBindNew(call) {
    const { clinic, orgID, params: { PatientID, CustomerID, BindDirection } } = call
    if (BindDirection === '0') {
      needRight(call, 'CustomerEditAndDelete')
      link(call, PatientID, 0)
      return { msg: '解绑成功' }
    }
    const member = clinic.members.find(CustomerID)
    if (!member) throw new Refusal('会员不存在或已被删除！')
    const { ID } = clinic.memberLinks.add({ PatientID: Number(PatientID), CustomerID: member.ID })
    // If confirmation is required, the guest stays unchanged for now. The returned ID is the one
    // CustomerValidate looks up.
    if (!clinic.organisations.find(orgID)?.SendValidMessageForCustomerBindPatient) link(call, PatientID, member.ID)
    return { ID, msg: '绑定成功' }
  },

  /** Without a code it sends one to the member. */
  CustomerValidate(call) {
    const { clinic, params: { ID, ValidCode } } = call
    const asked = clinic.memberLinks.find(ID)
    const member = clinic.members.find(asked?.CustomerID)
    if (!asked || !member) throw new Refusal('关联记录不存在！')
    if (ValidCode === undefined) {
      sendCheckCode(clinic, member.Mobile, 15)
      return { msg: '验证码已发送' }
    }
    useCheckCode(clinic, member.Mobile, ValidCode)
    link(call, asked.PatientID, asked.CustomerID)
    return { msg: '绑定成功' }
  },
}
