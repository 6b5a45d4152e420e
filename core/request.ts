import { withoutEmpty } from '../lib/values'
import { complain } from '../platform/dialogs'
import { hasEnded } from '../platform/ending'
import { postForm } from '../platform/post-form'
import { Handled, isShown, unexpected, type Quiet } from '../platform/handled'
import { showWaiting } from '../platform/waiting'
import type { Counted } from '../records/operations'
import type { CatalogueEntry, Params } from '../records/catalogue'
import { hasRight } from '../records/rights'
import { partsOf } from '../records/table'
import { outdate } from './fresh'
import { isSignedIn, storedRights, storedUser } from './user'
import { RemoteHost } from './remote-host'
import { settings } from './settings'
import { signInAgain } from './sign-in-again'
import { localStorageUtils } from './storage'

/** A catalogue entry with its parameters filled in. Fields of the caller's own come back in the reply's `ajaxparams`. */
export interface Service extends Pick<CatalogueEntry, 'url' | 'method' | 'data' | 'checkupdate'>, Partial<Pick<CatalogueEntry, 'reads'>> {
  isShowWaiting?: boolean
  isnopage?: boolean
  [own: string]: unknown
}

/** A reply from the clinic's server or the control centre. */
export interface Reply<Data = unknown> extends Counted {
  /** Success is "001" from the clinic's server and 1200 from the control centre. */
  code: string | number
  msg?: string
  data: Data
  /** The ID of the new record. */
  ID?: number
  apiurl: string
  ajaxparams: Service
  [field: string]: unknown
}

export interface SendOptions {
  /** Replaces the standard headers. */
  headers?: Record<string, string>
  /** Sends the request to the control centre instead of the clinic's server. */
  isSwitchCenter?: boolean
  timeout?: number
  /** Ends the request, instead of the time-out. */
  signal?: AbortSignal
  /** A form with files. It is sent instead of the parameters. */
  form?: FormData
  /** Receives the uploaded share, from 0 to 1. */
  onShare?: (share: number) => void
  quiet?: Quiet
  /** Codes that count as success whatever the reply contains, even nothing. The caller deals with them. */
  expected?: readonly string[]
}

export const formEncoded = 'application/x-www-form-urlencoded; charset=utf-8'

/** The headers of every request. The organisation is only sent while somebody is signed in, and not with a new sign-in. */
export function standardHeaders(url?: string): Record<string, string> {
  const user = url !== '/Login' && isSignedIn() ? storedUser() : undefined
  return {
    'Content-Type': formEncoded,
    Terminalsource: 'app',
    token: localStorageUtils.getParam('MEMBER_TOKEN') ?? '',
    ...(user && { CurrentOrgID: String(user.CurrentOrgID ?? 0) }),
  }
}

function encode(data: Params): URLSearchParams {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(data)) {
    if (value !== undefined) form.set(name, value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return form
}

const isSecret = /password|token|secret|signature|accesskey/i

/** A text for the development log, without passwords and tokens. */
export function masked(value: unknown): string {
  return JSON.stringify(value, (key, inner) => (isSecret.test(key) && inner ? '***' : inner))?.slice(0, 10001) ?? ''
}

function log(address: string, ...what: unknown[]) {
  if (import.meta.env?.DEV) console.debug(address, ...what.map((one) => (one instanceof Error ? one : masked(one))))
}

/** The JSON reader for a reply. The one for records is loaded on demand, because the first pages don't need it. */
const readerOf = async ({ url }: Service, isSwitchCenter?: boolean) => (isSwitchCenter ? withoutEmpty : (await import('./arrival')).arriving(url, !hasRight(storedRights(), 'ViewMobile')))

/** The server has answered with an error status, or a proxy in front of it. */
class ErrorStatus extends Error {}

async function fetchReply(service: Service, { headers = standardHeaders(service.url), isSwitchCenter, timeout = 10000, signal = AbortSignal.timeout(timeout), form, onShare }: SendOptions): Promise<Reply> {
  if (hasEnded()) return new Promise(() => {})
  const address = (isSwitchCenter ? settings.controlCentre.url : RemoteHost().appUrl) + service.url
  const data = { ...service.data }
  if (service.isnopage) {
    delete data.page
    delete data.rows
  }
  log(address, data)
  const isJson = headers['Content-Type']?.includes('json')
  const body = isJson ? JSON.stringify(data) : encode(data)
  const inAddress = service.method === 'get' && String(body) ? `${address.includes('?') ? '&' : '?'}${body}` : ''
  const reader = readerOf(service, isSwitchCenter)
  reader.catch(() => {})
  const response = form ? await postForm(address, { headers, body: form, signal }, onShare) : await fetch(address + inAddress, {
    method: service.method.toUpperCase(),
    headers,
    body: service.method === 'post' && headers['Content-Type'] ? String(body) : undefined,
    signal,
    // Otherwise the browser delays a request while the same one is still open.
    cache: 'no-store',
  })
  if (!response.ok) throw new ErrorStatus(`${service.url}: ${response.status}`)
  const reply = JSON.parse(await response.text(), await reader) as Reply
  log(service.url, reply)
  return reply
}

let refreshDictionary = () => {}

/** Calls `action` when a reply announces a newer dictionary than the one on the phone. */
export function onNewerDictionary(action: () => void): void {
  refreshDictionary = action
}

/** Sends a request. If the sign-in has expired, the request is repeated once the user has signed in again. */
async function replyTo(service: Service, options: SendOptions): Promise<Reply> {
  const token = localStorageUtils.getParam('MEMBER_TOKEN')
  const headers = options.headers?.token === undefined ? options.headers : { ...options.headers, token: token ?? '' }
  const reply = await fetchReply(service, { ...options, headers })
  return String(reply.code) === '997' && (await signInAgain(token)) ? replyTo(service, options) : reply
}

/** There was no reply, or an unreadable one. The server may still have processed the request. */
export class NoAnswer extends Handled {
  override name = 'NoAnswer'
  /** The message after a save: `offline`, unless there is a connection and the server has failed. */
  saveText = (offline: string): string => (this.cause instanceof ErrorStatus ? unexpected : offline)
}

/**
 * Sends one request and returns the reply, whatever its code. If there is none, the user is told, and the promise rejects with
 * `NoAnswer`.
 */
export async function kzmuiAjax<Data>(service: Service, options: SendOptions = {}): Promise<Reply<Data>> {
  const dictionaryVersion = Number(localStorageUtils.getParam('LocalDicVer') ?? 0)
  const done = service.isShowWaiting ? showWaiting('加载中...') : undefined
  try {
    const reply = await replyTo(service, options)
    if (service.checkupdate && (reply.apiver ?? 0) > dictionaryVersion) {
      refreshDictionary()
    }
    // A reply may come without `data`.
    return Object.assign(reply, { data: (reply.data ?? {}) as Data, apiurl: service.url, ajaxparams: service })
  } catch (error) {
    log(service.url, error)
    if (isShown(options.quiet, 'unanswered')) complain(unexpected)
    throw new NoAnswer(service.url, { cause: error, text: unexpected })
  } finally {
    // Keeps the dialog open if another request follows at once.
    if (done) setTimeout(done, 70)
  }
}

/** The codes for success of the clinic's server and the control centre. */
const success = ['001', '1200']
export const hasAccepted = ({ code }: Pick<Reply, 'code'>): boolean => success.includes(String(code))

/** Whether the operation reads a record that has to exist. An organisation may be without some of its settings. */
function needsRecord(operation: string): boolean {
  const { stem, verb } = partsOf(operation)
  return verb === 'Info' && !/(Setting|Setup)$/.test(stem)
}

/** Returns the reply if the server accepted the request. Otherwise the user is told why, and the function throws. */
export function accepted<Data>(reply: Reply<Data>, quiet?: Quiet, expected: readonly string[] = []): Reply<Data> {
  const code = String(reply.code)
  const isMissing = hasAccepted(reply) && needsRecord(reply.apiurl) && !Object.keys(reply.data as object).length
  if (expected.includes(code) || (hasAccepted(reply) && !isMissing)) return reply
  // The record may have been deleted, and the pages below still show it.
  if (!quiet && needsRecord(reply.apiurl)) outdate()
  const text = isMissing ? '暂无数据' : reply.msg || '操作失败'
  if (code !== '997' && isShown(quiet, 'refused')) complain(text)
  throw new Handled(`${reply.apiurl}: ${code}`, { text })
}
