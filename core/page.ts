import { computed, onScopeDispose, reactive } from 'vue'
import { complain, toast } from '../platform/dialogs'
import { holdOverlay, overlayOn } from '../platform/overlay'
import { isInFront, useWindow, type Extras, type PageWindow } from '../platform/page-window'
import { copy } from '../lib/plain-data'
import { tells } from '../platform/handled'
import { previewPicture } from '../platform/preview'
import { scan } from '../platform/scanner'
import { goOn, open as openWindow, type OpenOptions } from '../platform/windows'
import type { Ask } from './ask'
import { allRows, wholeList } from './all-rows'
import type { OperationName, Params } from '../records/catalogue'
import { createConfig } from './config'
import { createEditors, type BoundView } from './editors'
import { askLater, noteRefusal, noteSave } from './fresh'
import { isSignedIn, signedIn } from './user'
import { createNewRecord } from './new-record'
import { openFor } from './open-page'
import type { Opening, PageAddress } from './page-types'
import { RemoteHost } from './remote-host'
import { accepted, hasAccepted, kzmuiAjax, type Reply, type SendOptions, type Service } from './request'

export interface AskOptions extends SendOptions {
  /** Shows the waiting dialog while the request is open. Deletions always do: they begin with a question, not with a button that rests. */
  isShowWaiting?: boolean
  /** Send nothing but `data`, without the operation's default parameters. */
  only?: boolean
}

/** Ends at the latest with the component that asked for it. */
function whileHere(end: () => void) {
  onScopeDispose(end, true)
  return end
}

const pages = new WeakMap<PageWindow, { generation: number; page: Page }>()

/**
 * What a page has at hand. Everything here belongs to this page alone: its parameters, its copy of the
 * operation catalogue, the record that editors write back into. The components of a page share it.
 * Who hands something back says what: `usePage<Extras, Answer>()`.
 */
export function usePage<E extends object = Extras, Answer = never>(): Page<E, Answer> {
  const window = useWindow()
  const generation = window.generation.value
  const known = pages.get(window)
  if (known?.generation === generation) return known.page as Page<E, Answer>
  const page = createPage(window)
  pages.set(window, { generation, page })
  return page as unknown as Page<E, Answer>
}

function createPage(window: PageWindow) {
  const kzc_config = createConfig()
  const catalogue = kzc_config.apiList
  const info_data = reactive<Record<string, any>>({}) // eslint-disable-line @typescript-eslint/no-explicit-any -- records of every kind

  /** Who leaves while something is saved would miss how it went, and so would the page below. */
  function stay(): () => void {
    const tell = () => toast('正在提交，请稍候')
    const releases = [window.onBack(tell), holdOverlay(tell)]
    return () => releases.forEach((release) => release())
  }

  /**
   * From the tap until the answer, whatever is checked before: nobody leaves the page, and what he entered stays as it is.
   * Ends with the function returned.
   */
  function rest(): () => void {
    const release = stay()
    const layers = [window, overlayOn(window)]
    const turn = (by: number) => layers.forEach((layer) => layer && (layer.rests.value += by))
    let rests = false
    // A resting page loses the keyboard. Where a field is wrong the save ends at once, and the user types on.
    const timer = setTimeout(() => {
      rests = true
      turn(1)
    })
    return () => {
      clearTimeout(timer)
      if (rests) turn(-1)
      release()
    }
  }

  async function send<Data>(service: Service, options: SendOptions = {}): Promise<Reply<Data>> {
    if (service.reads) return kzmuiAjax<Data>(service, options)
    const release = stay()
    try {
      const reply = await kzmuiAjax<Data>(service, { ...options, quiet: true })
      if (!hasAccepted(reply)) noteRefusal()
      return reply
    } catch (error) {
      if (tells(options.quiet, 'unanswered')) {
        complain('网络中断，不知道是否成功，请联网后核对')
        // The page reloads once the line is back, and shows whether the change succeeded.
        if (isSignedIn()) askLater(service.url, () => kzmuiAjax({ ...catalogue.GetAuth }, { quiet: true }))
      }
      throw error
    } finally {
      release()
      noteSave()
    }
  }

  /** Sends one operation. Goes on only when the server accepts; otherwise the user has read why. */
  const request: Ask<AskOptions> = async (
    operation: OperationName,
    data: Params = {},
    { isShowWaiting = operation.endsWith('Delete'), only, ...options }: AskOptions = {},
  ): Promise<Reply> => {
    const service = copy(catalogue[operation])
    const sent = only ? data : { ...service.data, ...data }
    const reply = accepted(await send({ ...service, isShowWaiting, data: sent }, options), options.quiet, options.expected)
    return wholeList(reply, sent, () => allRows(request, operation, sent, { ...options, isShowWaiting, only: true }))
  }

  /** Opens a page on top of this one. */
  const openView = <Address extends PageAddress>(page: Opening<Address>) => openWindow(page as OpenOptions, window)

  const bound: { app: BoundView } = { app: { info_data } }
  const kzcFun = Object.assign(bound, {
    kzmuiAjax: send,
    RemoteHost,
    openView,
    commgetBarcode: scan,
    creakpreview: previewPicture,
    ...createEditors({ window, catalogue, bound, send }),
  })

  /** The user gives up finding out whether something has counted. What lies on top goes: a prompt, or else the page. */
  function leave() {
    const overlay = overlayOn(window)
    if (overlay) overlay.finish()
    else window.close()
  }

  const kzAPPFun = {
    /** The print texts of the current organisation. */
    get_PrintSetupInfo: async () => (await request('PrintSetupInfo', { OrgID: signedIn().CurrentOrgID }, { quiet: 'refused' })).data,
  }

  return {
    window,
    extras: window.extras,
    kzc_config,
    catalogue,
    info_data,
    kzcFun,
    kzAPPFun,
    request,
    rest,
    leave,
    ...createNewRecord({ request, catalogue, rest, leave }),
    openView,
    /** Opens a page and waits for what it hands back; undefined when the user leaves it. */
    openFor: <Address extends PageAddress>(page: Opening<Address>) => openFor(page, window),
    /** This page has done its step: the flow's next one takes its place. */
    goOn: <Address extends PageAddress>(page: Opening<Address>) => goOn(page as OpenOptions, window),
    /** Takes over the back key and the header's arrow, until the returned function is called. */
    onBack: (handler: () => unknown) => whileHere(window.onBack(handler)),
    /** As the back key does: it asks first where something would be lost. */
    back: () => window.back(),
    close: () => window.close(),
    /** Closes the page and gives its opener the result it waits for. */
    handBack: (result?: unknown) => window.close({ result }),
    /** False while another page lies on top. */
    inFront: computed(() => isInFront(window)),
  }
}

export type Page<E = Extras, Answer = never> = Omit<ReturnType<typeof createPage>, 'extras' | 'handBack'> & {
  extras: E
  handBack: (result?: Answer) => void
}
