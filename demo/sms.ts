import type { message } from '../records/messages'
import type { Clinic } from './clinic'
import { dateTime } from './clock'
import { cents } from './money'
import { Refusal, type Call } from './operation'

/** The code in every SMS. */
export const smsCode = '123456'

const minute = 60_000

/** Logs an SMS instead of sending it. */
function sendSMS(clinic: Clinic, mobile: string, text: string): void {
  clinic.log(`SMS to ${mobile}: ${text}`)
}

/** The price of a message to one number, in cents. */
const price = 10

/** Sends messages at the organisation's expense and records them. Refuses if the credit isn't sufficient. */
export function sendOnAccount({ clinic, user, orgID }: Call, mobiles: readonly string[], Detail: string, SendTime = '', { together = false, ...more }: Partial<typeof message> & { together?: boolean } = {}): number {
  const account = clinic.messageAccounts.rows.find(({ OrgID }) => OrgID === orgID)
  if (!account?.MessageUser) throw new Refusal('您还未设置过账户和密码!')
  const now = dateTime(clinic.now())
  if (SendTime && SendTime < now) throw new Refusal('定时发送时间不可小于当前时间！')
  const left = cents(account.balance) - price * mobiles.length * Math.ceil((account.sign + Detail).length / 70)
  if (left < 0) throw new Refusal('短信余额不足！')
  account.balance = left / 100
  for (const mobile of mobiles) sendSMS(clinic, mobile, `${account.sign}${Detail}`)
  const record = (ObjectMobile: string) =>
    clinic.messages.add({ ...more, ObjectMobile, Detail, SendTime: SendTime || now, OrgID: orgID, CreateUser: user.ID }).ID
  return together ? record(mobiles.join(',')) : Math.max(...mobiles.map(record))
}

type Occasion = 'SendMessageForPredate' | 'SendMessageForReceipt' | 'SendMessageForPay'

/** Sends an automatic message to a guest. Failures are ignored. */
export function tellGuest(call: Call, occasion: Occasion, PatientID: number, Detail: string, SendTime?: string): void {
  const { Mobile } = call.clinic.patients.find(PatientID) ?? {}
  if (!Mobile || !call.clinic.organisations.find(call.orgID)?.[occasion]) return
  try {
    sendOnAccount(call, [Mobile], Detail, SendTime)
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
  }
}

export function sendCheckCode(clinic: Clinic, mobile = '', minutes = 3): void {
  if (!/^1\d{10}$/.test(mobile)) throw new Refusal('请输入正确的手机号码！')
  clinic.checkCodes.set(mobile, { code: smsCode, until: clinic.now().getTime() + minutes * minute })
  sendSMS(clinic, mobile, `您的验证码是${smsCode}，${minutes}分钟内有效。`)
}

/** Validates a code. It is only valid once and for its number. */
export function useCheckCode(clinic: Clinic, mobile = '', typed = ''): void {
  const sent = clinic.checkCodes.get(mobile)
  if (!sent || sent.code !== typed.trim() || sent.until < clinic.now().getTime()) throw new Refusal('验证码错误或已失效！')
  clinic.checkCodes.delete(mobile)
}
