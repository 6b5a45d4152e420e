import { computed, onScopeDispose, reactive, shallowReactive } from 'vue'
import { complain, toast } from '../platform/dialogs'
import { holdOverlay, overlayOn } from '../platform/overlay'
import { isInFront, useWindow, type Extras, type PageWindow } from '../platform/page-window'
import { isShown } from '../platform/handled'
import { goOn, open as openWindow, type OpenOptions } from '../platform/windows'
import { catalogue, type OperationName, type Params } from '../records/catalogue'
import { partsOf } from '../records/table'
import type { Ask } from './ask'
import { allRows, wholeList } from './all-rows'
import { outdate, readAnew } from './fresh'
import { isSignedIn } from './user'
import { createNewRecord } from './new-record'
import { openFor } from './open-page'
import type { Opening, PageAddress } from './page-types'
import { accepted, hasAccepted, kzmuiAjax, NoAnswer, type Reply, type SendOptions, type Service } from './request'
import { askLater } from './retries'

export interface AskOptions extends SendOptions {
  /** Shows the waiting dialog during the request. Always shown for deletions, because they start from a question. */
  isShowWaiting?: boolean
}

/** Calls `end` at the latest when the component that called this is removed. */
function whileHere(end: () => void) {
  onScopeDispose(end, true)
  return end
}

const pages = new WeakMap<PageWindow, { generation: number; page: Page }>()

/**
 * The functions and data of a page. Its components share them. `usePage<Extras, Answer>()` declares the page's parameters and
 * its result.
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
  /** Whether the last save failed without a connection, or may have counted. What was entered then outlives the page as a draft. */
  const doubt = shallowReactive({ isOpen: false })
  const info_data = reactive<Record<string, any>>({}) // eslint-disable-line @typescript-eslint/no-explicit-any -- records of every kind

  /** Keeps the user on the page during a save, so that they see how it ends. */
  function stay(): () => void {
    const tell = () => toast('正在提交，请稍候')
    const releases = [window.onBack(tell), holdOverlay(tell)]
    return () => releases.forEach((release) => release())
  }

  /**
   * Makes the page inert from the tap on a save button until the result, so that the user can't leave or change the entries.
   * Ends when the returned function is called.
   */
  function rest(): () => void {
    const release = stay()
    const layers = [window, overlayOn(window)]
    const turn = (by: number) => layers.forEach((layer) => layer && (layer.rests.value += by))
    let rests = false
    // An inert page closes the keyboard. If a check fails at once, the user can continue typing.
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

  /** Sends a service. Also returns refused replies. */
  async function send<Data>(service: Service, options: SendOptions = {}): Promise<Reply<Data>> {
    if (service.reads) {
      return kzmuiAjax<Data>(service, options).catch((error) => {
        askLater(window, service.url, () => kzmuiAjax({ ...service, isShowWaiting: false }, { ...options, quiet: true }))
        throw error
      })
    }
    const release = stay()
    try {
      const reply = await kzmuiAjax<Data>(service, { ...options, quiet: true })
      doubt.isOpen = false
      if (!hasAccepted(reply)) readAnew()
      return reply
    } catch (error) {
      doubt.isOpen = true
      if (error instanceof NoAnswer && isShown(options.quiet, 'unanswered')) {
        complain(error.saveText('网络中断，不知道是否成功，请联网后核对'))
        // Once the connection is back, the page reloads and shows whether the change succeeded.
        if (isSignedIn()) askLater(window, service.url, () => kzmuiAjax({ ...catalogue.GetAuth }, { quiet: true }).then(readAnew))
      }
      throw error
    } finally {
      release()
      outdate()
    }
  }

  /** Sends an operation. Rejects if the server refuses, after telling the user why. */
  const request: Ask<AskOptions> = async (
    operation: OperationName,
    data: Params = {},
    { isShowWaiting = partsOf(operation).verb === 'Delete', ...options }: AskOptions = {},
  ): Promise<Reply> => {
    const reply = accepted(await send({ ...catalogue[operation], isShowWaiting, data }, options), options.quiet, options.expected)
    return wholeList(reply, data, () => allRows(request, operation, data, { ...options, isShowWaiting }))
  }

  /** Opens a page on top of this one. */
  const openView = <Address extends PageAddress>(page: Opening<Address>) => openWindow(page as OpenOptions, window)

  return {
    window,
    extras: window.extras,
    info_data,
    send,
    request,
    rest,
    doubt,
    newRecord: createNewRecord({ request, rest, doubt }),
    openView,
    /** Opens a page and waits for its result. Undefined if the user leaves it. */
    openFor: <Address extends PageAddress>(page: Opening<Address>) => openFor(page, window),
    /** Replaces this page with the next one of a flow. */
    goOn: <Address extends PageAddress>(page: Opening<Address>) => goOn(page as OpenOptions, window),
    /** Handles the back key and the header's arrow until the returned function is called. */
    onBack: (handler: () => unknown) => whileHere(window.onBack(handler)),
    /** Tells whether the user has entered or selected something. Meanwhile the page only reloads after saves. */
    usedWhile: (isUsed: () => boolean) => whileHere(window.usedWhile(isUsed)),
    /** Does the same as the back key. Asks first if entries would be lost. */
    back: () => window.back(),
    close: () => window.close(),
    /** Closes the page and passes the result to its opener. */
    handBack: (result?: unknown) => window.close({ result }),
    /** False while another page lies on top. */
    inFront: computed(() => isInFront(window)),
  }
}

export type Page<E = Extras, Answer = never> = Omit<ReturnType<typeof createPage>, 'extras' | 'handBack'> & {
  extras: E
  handBack: (result?: Answer) => void
}
