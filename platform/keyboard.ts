import { systemName } from './app'

/**
 * Where the keyboard lies over the page instead of making it smaller, the app shrinks to what stays visible,
 * so that the buttons at its bottom can be reached. What is being typed in stays in sight.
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
 * An iPhone's keyboard comes up only for a field that gets the focus within the tap. This one holds it for the first
 * field of a page that is still on its way.
 */
export function raiseKeyboard(): void {
  if (systemName() !== 'iOS') return
  const standIn = Object.assign(document.createElement('input'), { ariaHidden: 'true' })
  // Smaller texts would make the browser zoom in.
  standIn.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 16px; pointer-events: none'
  document.body.append(standIn)
  standIn.focus({ preventScroll: true })
  standIn.addEventListener('blur', () => standIn.remove())
  setTimeout(() => standIn.remove(), 3000)
}
