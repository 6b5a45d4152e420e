import { systemName } from '../platform/app'

/** The height of the phone's status bar, read from "(Immersed/24)" in the browser's user agent. */
export const statusBarHeight = (userAgent: string): number => Number(/\([^)]*Immersed\/(\d+(?:\.\d+)?)/.exec(userAgent)?.[1] ?? 21)

/** Moves the page's header and content below the status bar. */
export function makeRoom(header: HTMLElement | null, content: HTMLElement | null, height = statusBarHeight(navigator.userAgent)): void {
  if (header) Object.assign(header.style, { paddingTop: `${height}px`, height: `${height + 44}px` })
  if (content) content.style.paddingTop = `${height + 44}px`
}

/** Scrolls back a page that an iPhone leaves shifted after the keyboard closes. */
export function inputBlur(): void {
  if (systemName() === 'iOS') setTimeout(() => scrollTo(0, Math.max(scrollY - 1, 0)), 200)
}

/** Arranges the links of each `.navbar` in rows of `data-col` links, with round icons. */
export function arrangeNavbars(): void {
  for (const icon of document.querySelectorAll<HTMLElement>(':is(.navimg_circle, .navimg_circlefill) .icon')) {
    const size = `${1.8 * parseFloat(getComputedStyle(icon).fontSize)}px`
    Object.assign(icon.style, { lineHeight: size, height: size, width: size })
  }
  for (const bar of document.querySelectorAll<HTMLElement>('.navbar')) {
    for (const kind of ['a.kz-tablecell', 'a.control-item']) {
      const items = [...bar.querySelectorAll<HTMLAnchorElement>(kind)]
      const perRow = Number(bar.dataset.col)
      if (perRow && items.length > perRow) bar.replaceChildren(inRows(items, perRow))
    }
  }
}

function inRows(items: readonly HTMLElement[], perRow: number): HTMLUListElement {
  const list = document.createElement('ul')
  for (let from = 0; from < items.length; from += perRow) {
    const row = document.createElement('li')
    row.append(...items.slice(from, from + perRow))
    list.append(row)
  }
  return list
}
