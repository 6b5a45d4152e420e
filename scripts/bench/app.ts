// The app's windows with performance marks at the start and end of their work: see work.ts.
import { createApp, type Component } from 'vue'
import { readSettings } from '../../core/settings'
import PhoneScreen from '../../platform/PhoneScreen.vue'
import { openVault } from '../../platform/vault'
import type { PageWindow } from '../../platform/page-window'
import { open, usePages, type OpenOptions } from '../../platform/windows'
import { loadTable } from '../../screens/tables'
import '../../ui/theme.css'

// All pages are loaded at the start, so loading time isn't measured.
const pages = import.meta.glob<Component>(['../../app/**/*.vue', './pages/*.vue'], { import: 'default', eager: true })
usePages(async (address) => pages[`../../${address}.vue`] ?? pages[`./${address.replace('app/', '')}.vue`]!)

const bench = {
  /** Measures from the call that opens a page to its first content. */
  async openings(options: OpenOptions, runs: number) {
    for (let run = 0; run < runs; run++) {
      let win!: PageWindow
      await frame(() => (win = open(options)))
      performance.mark('rest')
      if (!element(win).innerText.trim()) throw new Error(`${options.url} shows nothing`)
      win.close({ animated: false })
      await rest()
    }
  },

  /** Measures the frames while a list or grid scrolls fast. */
  scrolling: (options: OpenOptions, frames: number, what: string) => onPage(options, async (page) => {
    const list = page.querySelector(what)!
    const across = list.scrollWidth > list.clientWidth
    // Lists that grow upwards start at the bottom.
    const down = getComputedStyle(list).flexDirection === 'column-reverse' ? -1 : 1
    const fling = () => (across ? list.scrollBy(list.clientWidth / 8, 8) : list.scrollBy(0, (down * list.clientHeight) / 2))
    for (let at = 0; at < frames; at++) await frame(fling)
    performance.mark('rest')
  }),

  /** Measures from a typed letter to its display. */
  typing: (options: OpenOptions, letters: string) => onPage(options, async (page) => {
    const input = page.querySelector<HTMLInputElement>('input, textarea')!
    input.focus()
    for (const letter of letters) {
      await frame(() => document.execCommand('insertText', false, letter))
      performance.mark('rest')
    }
    if (input.value !== letters) throw new Error(`"${input.value}" was typed`)
  }),
}
export type Bench = typeof bench
Object.assign(window, { bench })

/** Runs the action at the start of a frame, which then paints the result. */
function frame(action: () => unknown) {
  return new Promise<void>((resolve) => requestAnimationFrame(() => {
    performance.mark('work')
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => resolve()
    action()
    port2.postMessage(undefined)
  }))
}

async function onPage(options: OpenOptions, measure: (page: HTMLElement) => Promise<void>) {
  const win = open({ ...options, animation: 'none' })
  await rest()
  await measure(element(win))
  win.close()
  await rest()
}

const element = (win: PageWindow) => document.querySelector<HTMLElement>(`[data-window="${win.id}"]`)!
const rest = () => new Promise((resolve) => setTimeout(resolve, 100))

async function start() {
  await Promise.all([readSettings(), openVault(), ...['settings', 'defaultlogics', 'otherlogics', 'statistics'].map(loadTable)])
  createApp(PhoneScreen).mount('#app')
  document.documentElement.dataset.ready = ''
}
void start()
