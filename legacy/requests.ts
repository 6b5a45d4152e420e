import { DicUpdate } from '../core/dictionary'
import { kzmuiAjax as send, masked, type Reply, type SendOptions, type Service } from '../core/request'
import { settings } from '../core/settings'
import { clearStorageKeys, localStorageUtils } from '../core/storage'
import { restart } from '../platform/app'
import { toast } from '../platform/dialogs'
import { connection } from '../platform/network'
import { showWaiting } from '../platform/waiting'
import type { Entry } from './operations'

/** A list that loads on pull-down and pull-up. */
export interface Scroller {
  beginPulldown(): void
  endPulldown(): void
  resetPullup(): void
  endPullup(noMore: boolean): void
}

/** The page's lists by id. "pullrefresh" is the one that a failed request stops pulling. */
export const scrollers = new Map<string, Scroller>()

export function muiHelperEndPulldownToRefresh(id: string): void {
  scrollers.get(id)?.endPulldown()
  scrollers.get(id)?.resetPullup()
}
export const muiHelperEndPullupToRefresh = (id: string, flag = false): void => scrollers.get(id)?.endPullup(flag)

export interface OlderReply {
  code: string | number
  msg?: string
  data?: unknown
  dictionaryVersion?: number
}
type CallBack = (reply: OlderReply) => void

/** Whether requests go to the debug server. Stays on once a request has found the switch. */
let isDebug = false

export const getNetWorkState = (): boolean => connection() !== 'none'

async function sendOlder({ url, data, method, timeout = 30_000 }: Entry): Promise<OlderReply> {
  const { getParam } = localStorageUtils
  isDebug ||= getParam('MEMBER_appDebug') === '1'
  const address = settings.legacy![isDebug ? 'DebugHost' : 'RemoteHost'] + url
  console.debug(address, masked(data))
  const form = new URLSearchParams(Object.entries(data).map(([name, value]) => [name, String(value ?? '')]))
  const query = method === 'get' && form.size ? `${url.includes('?') ? '&' : '?'}${form}` : ''
  const reply = await fetch(address + query, {
    method: method.toUpperCase(),
    headers: { token: getParam('MEMBER_TOKEN') ?? '', CurrentUnitID: getParam('CURRENT_UNIT_ID') ?? '' },
    body: method === 'post' ? form : undefined,
    signal: AbortSignal.timeout(timeout),
  })
  if (!reply.ok) throw new Error(`${url}: ${reply.status}`)
  return reply.json()
}

/** Shows a failure in an element of the page, with a link that reloads the list. */
function offerRetry(place: HTMLElement): void {
  const again = Object.assign(document.createElement('a'), { id: 'reloadPage', href: '#', textContent: '点击重试' })
  again.addEventListener('click', (event) => {
    event.preventDefault()
    scrollers.get('pullrefresh')?.beginPulldown()
  })
  place.replaceChildren('连接出错,', again)
}

let endWaiting: (() => void) | undefined
/** The waiting notice of all requests. The first reply closes it. */
export function showWait(): void {
  endWaiting ??= showWaiting('加载中...')
}
export function closeWait(): void {
  endWaiting?.()
  endWaiting = undefined
}

/** Passes a reply on. `flag` closes the waiting notice. */
export function DealAjaxResult(_address: string, flag: boolean, reply: OlderReply, okFun?: CallBack): void {
  if (flag) closeWait()
  okFun?.(reply)
}

/** Shows a failed request. `flag` closes the waiting notice, otherwise the list's pull ends. */
export function DealError(id: string | undefined, flag: boolean): void {
  if (flag) closeWait()
  else {
    muiHelperEndPulldownToRefresh('pullrefresh')
    muiHelperEndPullupToRefresh('pullrefresh')
  }
  const place = id && document.getElementById(id)
  if (place) offerRetry(place)
  else toast('网络连接或服务器错误,稍后重试一下')
}

/** The app's request function for pages that show failures in an element. */
export async function kzmuiAjax<Data>({ msgid = '', ...service }: Service & { msgid?: string }, options?: SendOptions): Promise<Reply<Data>> {
  const place = document.getElementById(msgid)
  try {
    return await send<Data>(service as Service, { ...options, quiet: Boolean(place) || options?.quiet })
  } catch (error) {
    if (place) offerRetry(place)
    throw error
  }
}

/** Sends a request. False if the phone is offline. */
async function ask(id: string | undefined, flag: boolean, service: Entry, callBack: CallBack | undefined, forUpdate: boolean): Promise<boolean> {
  if (!getNetWorkState()) {
    toast('似乎已断开与互联网的连接')
    return false
  }
  if (flag && !forUpdate) showWait()
  const reply = await sendOlder(service).catch(() => DealError(id, flag))
  if (!reply) return true
  if (String(reply.code) === '997') {
    toast('用户认证失败,请重新登录！')
    clearStorageKeys(true)
    void restart()
  }
  if (!forUpdate && Number(reply.dictionaryVersion) > Number(localStorageUtils.getParam('LocalDicVer') ?? 1)) void DicUpdate.init()
  DealAjaxResult(service.url, flag, reply, callBack)
  return true
}

/** Sends a request. `flag` shows a waiting notice; `id` names the element for failures and the retry link. */
export const muiHelperAjax = (id: string | undefined, flag: boolean, service: Entry, callBack?: CallBack): Promise<boolean> =>
  ask(id, flag, service, callBack, false)

/** Sends a request of the dictionary's update. */
export const muiHelperAjaxforupdate = (id: string | undefined, flag: boolean, service: Entry, callBack?: CallBack): Promise<boolean> =>
  ask(id, flag, service, callBack, true)

/** Shows a picture after it has loaded. Its path is in `data-lazyload`. */
export function lazyload(element: HTMLImageElement): void {
  if (element.dataset.loaded) return
  const picture = new Image()
  picture.onload = () => {
    element.src = picture.src
    element.dataset.loaded = 'true'
    element.classList.add('anim_opacity')
  }
  picture.src = settings.legacy!.RemoteHostResource + element.dataset.lazyload
}

/** Loads a page's pictures as they scroll into view. Until then a placeholder shows. */
export function lazyloadNewVersion(page: ParentNode): void {
  const observer = new IntersectionObserver((entries) => entries.forEach(({ isIntersecting, target }) => {
    if (!isIntersecting) return
    observer.unobserve(target)
    lazyload(target as HTMLImageElement)
  }))
  for (const picture of page.querySelectorAll<HTMLImageElement>('img[data-lazyload]')) {
    picture.src = '../../images/commodity-sample/no.png'
    observer.observe(picture)
  }
}
