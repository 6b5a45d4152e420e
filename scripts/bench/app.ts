// The app's windows with a stopwatch beside them.
import { createApp, watch, type Component } from 'vue'
import { readSettings } from '../../core/settings'
import PhoneScreen from '../../platform/PhoneScreen.vue'
import { openVault } from '../../platform/vault'
import { open, usePages, type OpenOptions, type PageWindow } from '../../platform/windows'
import '../../ui/theme.css'

// All pages are there from the start: a page's way over the network is not what is measured.
const pages = import.meta.glob<Component>(['../../app/**/*.vue', './pages/*.vue'], { import: 'default', eager: true })
usePages(async (address) => pages[`../../${address}.vue`] ?? pages[`./${address.replace('app/', '')}.vue`]!)

const bench = {
  /** Opens a page to stay. */
  async show(options: OpenOptions) {
    const win = open({ ...options, animation: 'none' })
    await new Promise((resolve) => watch(win.component, (page) => page && resolve(page), { immediate: true }))
    await rest()
    return win
  },

  /** From the call to open a page to its first painted content. */
  async openings(options: OpenOptions, runs: number) {
    const first = await bench.show(options)
    first.close()
    const times = []
    for (let run = 0; run < runs; run++) {
      await rest()
      let win!: PageWindow
      times.push(await timeOf(() => (win = open(options))))
      if (!element(win)?.innerText.trim()) throw new Error(`${options.url} shows nothing`)
      win.close({ animated: false })
    }
    return times
  },

  /** Each frame while a thumb flings the page's list down. */
  async scrolling(id: string, frames: number) {
    const list = document.querySelector(`[data-window="${id}"] .page-content`)!
    const times = []
    for (let frame = 0; frame < frames; frame++) times.push(await timeOf(() => (list.scrollTop += list.clientHeight / 2)))
    return times
  },

  /** From a letter typed to the letter painted. */
  async typing(field: string, letters: string) {
    document.querySelector<HTMLInputElement>(`input[name="${field}"]`)!.focus()
    const times = []
    for (const letter of letters) times.push(await timeOf(() => document.execCommand('insertText', false, letter)))
    return times
  },
}
export type Bench = typeof bench
Object.assign(window, { bench })

/**
 * The work from an action to its painted frame, in milliseconds. It starts with a frame, which
 * then paints what the action changed: the wait for the screen's next turn is not counted.
 */
function timeOf(action: () => unknown) {
  return new Promise<number>((resolve) => requestAnimationFrame(() => {
    const start = performance.now()
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => resolve(performance.now() - start)
    action()
    port2.postMessage(undefined)
  }))
}

const element = (win: PageWindow) => document.querySelector<HTMLElement>(`[data-window="${win.id}"]`)
const rest = () => new Promise((resolve) => setTimeout(resolve, 50))

await Promise.all([readSettings(), openVault()])
createApp(PhoneScreen).mount('#app')
document.documentElement.dataset.ready = ''
