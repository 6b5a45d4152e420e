import { spawn, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { createServer, type AddressInfo } from 'node:net'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect as hasty } from '@playwright/test'
import { ahead, turnClock } from '../../scripts/day.mjs'

/** Long, because the browser starts slowly on a busy machine. */
export const expect = hasty.configure({ timeout: 60_000 })

const browser = fileURLToPath(new URL('window.py', import.meta.url))
const screenshot = fileURLToPath(new URL('screenshot.py', import.meta.url))

async function freePort(): Promise<number> {
  const server = createServer().listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}

/** Starts a virtual screen and returns its number. */
async function openScreen(): Promise<{ screen: ChildProcess; display: string }> {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '390x844x24', '-nolisten', 'tcp'], { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] })
  const [number] = await once(screen.stdio[3]!, 'data') as [Buffer]
  return { screen, display: `:${String(number).trim()}` }
}

/** Runs on the page: the centre of the visible element with this text. Prefers the innermost and latest one. */
async function placeOf(text: string) {
  const middle = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect()
    return [left + width / 2, top + height / 2] as const
  }
  const says = (element: Element) => {
    const texts = [element.textContent, element.getAttribute('placeholder'), element.getAttribute('aria-label')]
    // Buttons may end with an amount.
    return texts.some((one) => [one?.replace(/\s/g, ''), one?.replace(/\s|￥[\d.]+$/g, '')].includes(text))
  }
  const isOnTop = (element: Element) => {
    const top = document.elementFromPoint(...middle(element))
    return top && (element.contains(top) || top.contains(element))
  }
  const found = [...document.querySelectorAll('body *')].filter((element) => says(element) && ![...element.children].some(says) && isOnTop(element)).at(-1)
  const place = found && middle(found).map(Math.round)
  for (let frames = 0; found && frames < 2; frames++) await new Promise(requestAnimationFrame)
  return found && String(middle(found).map(Math.round)) === String(place) ? place : undefined
}

/** WebKit, the engine of all browsers on iPhones. Taps are mouse clicks, because its driver doesn't support touch. */
export class Iphone {
  /** Errors in the background. */
  readonly faults: string[] = []

  private constructor(private address: string, private processes: ChildProcess[], private env: NodeJS.ProcessEnv) {}

  /** `folder`: the browser's profile. */
  static async open(folder: string): Promise<Iphone> {
    const [port, { screen, display }] = await Promise.all([freePort(), openScreen()])
    const env = {
      ...process.env, DISPLAY: display, GDK_BACKEND: 'x11', GTK_A11Y: 'none', NO_AT_BRIDGE: '1', LIBGL_ALWAYS_SOFTWARE: '1',
      PHONE_FOLDER: folder, PHONE_SCRIPT: `(${turnClock})(${ahead})`,
    }
    const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: ['ignore', 'ignore', 'pipe'] })
    const iphone = new Iphone(`http://127.0.0.1:${port}`, [driver, screen], env)
    driver.stderr!.on('data', (text: Buffer) => iphone.hear(String(text)))
    try {
      await expect.poll(() => fetch(`${iphone.address}/status`).then(({ ok }) => ok, () => false), { intervals: [50] }).toBe(true)
      const wanted = { alwaysMatch: { 'webkitgtk:browserOptions': { binary: browser, args: [] } } }
      const { sessionId } = await iphone.call<{ sessionId: string }>('POST', '/session', { capabilities: wanted })
      iphone.address += `/session/${sessionId}`
      return iphone
    } catch (error) {
      await iphone.close()
      throw error
    }
  }

  async close(): Promise<void> {
    await this.call('DELETE', '').catch(() => {})
    for (const process of this.processes) process.kill()
  }

  goto = (url: string) => this.call('POST', '/url', { url })

  /** Swipes from the edge. */
  goBack = () => this.call('POST', '/back')

  /** Runs a function on the page. Its parameters and result must be plain data. */
  evaluate = <Result, Given extends unknown[]>(work: (...given: Given) => Result, ...given: Given) =>
    this.call<Awaited<Result>>('POST', '/execute/sync', { script: `return (${work})(...arguments)`, args: given })

  /** Waits until the text is visible and can be tapped. */
  async find(text: string): Promise<number[]> {
    let place: number[] | null | undefined
    await expect.poll(async () => Boolean(place = await this.evaluate(placeOf, text.replace(/\s/g, ''))), { message: `"${text}" shows`, intervals: [100] }).toBe(true)
    return place!
  }

  async tap(text: string): Promise<void> {
    const [x, y] = await this.find(text)
    const actions = [{ type: 'pointerMove', duration: 0, x, y }, { type: 'pointerDown', button: 0 }, { type: 'pointerUp', button: 0 }]
    await this.call('POST', '/actions', { actions: [{ type: 'pointer', id: 'finger', actions }] })
  }

  /** Types into the field with this placeholder or name. */
  async fill(name: string, text: string): Promise<void> {
    await this.tap(name)
    await this.enter(() => document.activeElement, text)
  }

  /** Selects a file after a tap on the text. */
  async choose(text: string, file: string): Promise<void> {
    // The driver would close the file chooser.
    await this.evaluate(() => void (HTMLInputElement.prototype.click = () => {}))
    await this.tap(text)
    await this.enter(() => document.querySelector('input[type=file]'), resolve(file))
  }

  private async enter(field: () => Element | null, text: string) {
    const names = await this.evaluate(field) as unknown as Record<string, string>
    await this.call('POST', `/element/${Object.values(names)[0]}/value`, { text })
  }

  async screenshot(file: string): Promise<void> {
    await once(spawn(screenshot, [file], { env: this.env }), 'exit')
  }

  private async call<Result>(method: 'GET' | 'POST' | 'DELETE', path: string, body: object = {}): Promise<Result> {
    const response = await fetch(this.address + path, { method, body: method === 'POST' ? JSON.stringify(body) : undefined })
    const { value } = await response.json() as { value: Result & { error?: string; message?: string } }
    if (!response.ok) throw new Error(`${path}: ${value.error}: ${value.message}`)
    return value
  }

  private hear(text: string) {
    this.faults.push(...text.split('\n').filter((line) => /CONSOLE (JS )?ERROR/.test(line) && !/Failed to load resource|WebSocket|access control checks/.test(line)))
  }
}
