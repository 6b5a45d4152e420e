import { stop } from '../platform/dialogs'
import type { OperationName, Params } from './catalogue'
import { accepted, formEncoded, kzmuiAjax } from './request'
import { settings } from './settings'

/** A clinic's system, as the control centre's directory knows it. */
export interface Customer {
  /** The base address of that system's server. */
  ip: string
  salecustomcode: string
  customfullname: string
}

export interface Customers {
  total?: number
  list?: Customer[]
}

type CentreOperation = Extract<OperationName, 'salecustomer/list' | 'appSetupInfo'>

/**
 * Signs the app's service account in at the control centre and gives the token that its other operations
 * want. `quiet`: a failure isn't told.
 */
export async function get_centerlogin(quiet = false): Promise<string> {
  const { loginname, passwordsalt } = settings.controlCentre
  const service = { url: '/centerlogin', method: 'post' as const, data: { loginname, passwordsalt } }
  const reply = await kzmuiAjax<{ Token: string }>(service, { headers: { 'Content-Type': formEncoded }, isSwitchCenter: true, quiet })
  if (Number(reply.code) === 1200) return reply.data.Token
  stop('验证失败!', quiet)
}

/** Asks the control centre, with a token of an earlier sign-in or a new one. */
export async function askCentre<Data>(
  operation: CentreOperation,
  data: Params = {},
  { token, quiet = false }: { token?: string; quiet?: boolean } = {},
): Promise<Data> {
  const headers = { 'Content-Type': formEncoded, Terminalsource: 'app', Token: token ?? (await get_centerlogin(quiet)) }
  const service = { url: `/${operation}`, method: 'get' as const, reads: true, data }
  return accepted(await kzmuiAjax<Data>(service, { headers, isSwitchCenter: true, quiet }), quiet).data
}
