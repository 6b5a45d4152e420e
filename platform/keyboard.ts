import { systemName } from './app'

/**
 * Shrinks the app to the visible area where the keyboard covers the page instead of resizing it. The buttons at the
 * bottom stay reachable and the focused field stays visible.
 */
export function stayAboveKeyboard(): void {
  const view = window.visualViewport
  if (!view) return
  view.addEventListener('resize', () => {
    const covered = innerHeight - view.height * view.scale > 80
    document.documentElement.style.setProperty('--visible-height', covered ? `${view.height}px` : '100%')
    if (covered) scrollTo(0, 0)
    const field = document.activeElement
    if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
  })
}

/**
 * Raises an iPhone's keyboard by focusing a hidden field during the tap: iPhones ignore a focus that comes later. The
 * first field of the page that is loading then takes the focus over.
 */
export function raiseKeyboard(): void {
  if (systemName() !== 'iOS') return
  const standIn = Object.assign(document.createElement('input'), { ariaHidden: 'true' })
  // Browsers zoom in on fields with smaller text.
  standIn.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 16px; pointer-events: none'
  document.body.append(standIn)
  standIn.focus({ preventScroll: true })
  standIn.addEventListener('blur', () => standIn.remove())
  setTimeout(() => standIn.remove(), 3000)
}
