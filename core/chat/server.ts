import { asNumber } from '../../lib/values'
import { stop } from '../../platform/dialogs'
import { signedIn } from '../user'
import { settings } from '../settings'
import { localStorageUtils } from '../storage'

/** The chat server's settings. Clinics without them have no chat. */
const chat = () => settings.chat ?? stop('未设置聊天服务器', true)

export const customerCode = (): string => localStorageUtils.getParam('SaleCustomCode') ?? ''

/** The address of the user's socket. `visitorid`: the guest in the open conversation. Encrypted if the page is. */
export function socketUrl(visitorid = '0'): string {
  const { url, line = url } = chat()
  const { protocol, host, pathname } = new URL(line, location.href)
  const safe = /^(https|wss):/.test(protocol) || location.protocol === 'https:'
  return `${safe ? 'wss' : 'ws'}://${host}${pathname}/msg/${[customerCode(), signedIn().UserID, visitorid].map((part) => encodeURIComponent(part)).join('/')}`
}

const numbers = new Set(['code', 'datatype', 'id', 'orgid', 'status', 'type', 'contenttype', 'readnum', 'UserID'])
/** Parses the chat server's replies. It writes some numbers as texts. */
export const readChat = (text: string): unknown => JSON.parse(text, (name, value) => (numbers.has(name) ? asNumber(value) : value))

/** Sends a request to the chat server. Doesn't show messages to the user. */
export async function askChat<Data>(operation: '/msguser/list' | '/msg/list', data: Record<string, string | number>): Promise<Data> {
  const { url, token } = chat()
  const body = new URLSearchParams({ salecustomcode: customerCode(), orgid: String(signedIn().CurrentOrgID) })
  for (const [name, value] of Object.entries(data)) body.set(name, String(value))
  const reply = await fetch(url + operation, { method: 'POST', headers: { token }, body, signal: AbortSignal.timeout(10_000) })
  const { code, data: answer } = readChat(await reply.text()) as { code: number; data: Data }
  if (code !== 1200) throw new Error(`${operation}: ${String(code)}`)
  return answer
}
