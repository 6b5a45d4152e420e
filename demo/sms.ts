import type { Clinic } from './clinic'
import { Refusal } from './operation'

/** The check code of every SMS, so that tests and people know it. */
export const smsCode = '123456'

const minute = 60_000

/** No SMS leaves the demonstration clinic: whoever watches it reads them. */
export function sendSMS(clinic: Clinic, mobile: string, text: string): void {
  clinic.log(`SMS to ${mobile}: ${text}`)
}

export function sendCheckCode(clinic: Clinic, mobile = '', minutes = 3): void {
  if (!/^1\d{10}$/.test(mobile)) throw new Refusal('请输入正确的手机号码！')
  clinic.checkCodes.set(mobile, { code: smsCode, until: clinic.now().getTime() + minutes * minute })
  sendSMS(clinic, mobile, `您的验证码是${smsCode}，${minutes}分钟内有效。`)
}

/** A code counts once, and for the number that it was sent to. */
export function useCheckCode(clinic: Clinic, mobile = '', typed = ''): void {
  const sent = clinic.checkCodes.get(mobile)
  if (!sent || sent.code !== typed.trim() || sent.until < clinic.now().getTime()) throw new Refusal('验证码错误或已失效！')
  clinic.checkCodes.delete(mobile)
}
