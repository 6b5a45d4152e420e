import { topWindow } from '../platform/page-window'
import { closeOthers, findWindow, open, openFor } from '../platform/windows'
import { showWaiting } from '../platform/waiting'

export const openView = ({ url, id, extras }: { url: string; id: string; extras?: object }) => open({ url, id, extras })
export const goFilter = (fliterOption: object) => openView({ url: '../common/filters.html', id: 'filters', extras: { fliterOption } })

/** `domqury`: the id of the element to edit. Its `data-edittype` sets the editor. */
export const goModifyEdit = ({ domqury, ParamName, ParamValue, UpdateOpt = {}, callbackmethods = '' }: {
  domqury: string
  ParamName: string
  ParamValue?: unknown
  UpdateOpt?: object
  callbackmethods?: string
}) => openView({
  url: '/mobile/common/modify_edit.html',
  id: 'modify_edit',
  extras: { domqury, ParamName, ParamValue, UpdateOpt, callbackmethods, type: document.getElementById(domqury)?.dataset.edittype ?? 0 },
})

/** Shows a web page below the header until the element is removed. */
export function embed(address: string, into: HTMLElement, statusBar = 0): void {
  const frame = Object.assign(document.createElement('iframe'), { id: 'embed', src: address })
  const top = statusBar ? Math.round(statusBar) + 45 : 44
  frame.style.cssText = `position: absolute; inset: ${top}px 0 0; width: 100%; height: calc(100% - ${top}px); border: 0`
  frame.addEventListener('load', showWaiting(), { once: true })
  into.append(frame)
}

/** Closes windows by id, without animation. */
export const close_view = (ids: readonly string[]): void => ids.forEach((id) => findWindow(id).close({ animated: false }))

/** Closes all windows except the current one and the main frame. */
export const closeAllWebview = (): void => closeOthers([topWindow(), findWindow('main')])

/** Opens the scan page. Returns the code's text. */
export const commgetBarcode2 = () => openFor<string>({ url: 'app/QR/qr', id: 'QR', extras: { pagesetName: 'QR' } })
