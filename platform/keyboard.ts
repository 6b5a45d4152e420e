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
