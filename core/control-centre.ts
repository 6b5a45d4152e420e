import { stop } from '../platform/dialogs'
import type { OperationName, Params } from '../records/catalogue'
import { accepted, formEncoded, kzmuiAjax } from './request'
import { settings } from './settings'

/** A clinic's system in the control centre's directory. */
export interface ClinicSystem {
  /** The base address of the clinic's server. */
  ip: string
  salecustomcode: string
  customfullname: string
}

export interface Customers {
  total?: number
  list?: ClinicSystem[]
}

type CentreOperation = Extract<OperationName, 'salecustomer/list' | 'appSetupInfo'>

/**
 * Signs in to the control centre with the app's service account and returns the token for other operations. `quiet`: without
 * messages about failures.
 */
export async function get_centerlogin(quiet = false): Promise<string> {
  const { loginname, passwordsalt } = settings.controlCentre
  const service = { url: '/centerlogin', method: 'post' as const, data: { loginname, passwordsalt } }
  const reply = await kzmuiAjax<{ Token: string }>(service, { headers: { 'Content-Type': formEncoded }, isSwitchCenter: true, quiet })
  if (Number(reply.code) === 1200) return reply.data.Token
  stop('验证失败!', quiet)
}

/** Sends a request to the control centre. Signs in if there is no token yet. */
export async function askCentre<Data>(
  operation: CentreOperation,
  data: Params = {},
  { token, quiet = false }: { token?: string; quiet?: boolean } = {},
): Promise<Data> {
  const headers = { 'Content-Type': formEncoded, Terminalsource: 'app', Token: token ?? (await get_centerlogin(quiet)) }
  const service = { url: `/${operation}`, method: 'get' as const, reads: true, data }
  return accepted(await kzmuiAjax<Data>(service, { headers, isSwitchCenter: true, quiet }), quiet).data
}
