/*
 * Runs `printOverBluetooth` against a simulated printer, with the browser's Bluetooth API, the
 * storage and the toasts replaced. The printer collects the bytes it is sent in `taken`, so the
 * tests can compare data, connection state and messages. Timers are real, and the delays below
 * depend on those in the printing code.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { printOverBluetooth } from './bluetooth'

/**
 * Hoisted because `vi.mock` runs before the file's other statements.
 */
const toasts = vi.hoisted(() => [] as string[])
vi.mock('../dialogs', () => ({ statusToast: (text: string) => toasts.push(text), clearToast: () => {} }))

/** A printer with a data characteristic and one for its settings. `heard`: whether the phone has heard its signal. Until then it can't connect. */
function printerOf({ id = 'p58', heard = true } = {}) {
  const taken: number[] = []
  const printer = {
    id,
    taken,
    heard,
    gatt: { connected: false } as Record<string, unknown>,
    // Fires 200 ms after registration whatever the event, well within the time that `hear` allows.
    addEventListener: (_: string, listener: () => void) => void setTimeout(listener, 200),
    watchAdvertisements: async () => void (printer.heard = true),
  }
  const pipe = (properties: object, target: number[]) =>
    ({ properties, service: { device: printer }, writeValueWithoutResponse: async (piece: Uint8Array) => void target.push(...piece) })
  // The settings channel comes first and has no `writeValueWithResponse`, so a print succeeds only
  // if the ranking puts the second one ahead.
  const characteristics = [pipe({ write: true }, []), pipe({ writeWithoutResponse: true }, taken)]
  Object.assign(printer.gatt, {
    device: printer,
    async connect() {
      // Makes the first attempt fail, which sends `connect` through `hear` before it tries again.
      if (!printer.heard) throw new Error('no longer in range')
      printer.gatt.connected = true
    },
    disconnect() {
      printer.gatt.connected = false
    },
    getPrimaryServices: async () => [{ getCharacteristics: async () => characteristics }],
  })
  return printer
}

const bytes = Uint8Array.from({ length: 50 }, (_, at) => at)
const job = () => ({ anew: false, signal: new AbortController().signal })

beforeEach(() => {
  toasts.length = 0
  // Each key reads as 'p58', the default id of `printerOf`.
  vi.stubGlobal('localStorage', { getItem: () => 'p58', setItem: () => {}, removeItem: () => {} })
})

test('after a restart, the app finds the last printer once it is in range', async () => {
  const printer = printerOf({ heard: false })
  vi.stubGlobal('navigator', { bluetooth: { getDevices: async () => [printerOf({ id: 'other' }), printer] } })
  await printOverBluetooth(bytes, job())
  expect([printer.taken, printer.gatt.connected, toasts.at(-1)]).toEqual([[...bytes], false, '打印成功'])
})

test('a print fails if the printer disconnects without confirming the data', async () => {
  const printer = printerOf()
  vi.stubGlobal('navigator', { bluetooth: { requestDevice: async () => printer, getDevices: async () => [] } })
  const printing = printOverBluetooth(bytes, { ...job(), anew: true })
  // The few pieces take some 20 ms each, so 500 ms falls into the final pause of 1000 ms: all data
  // is written, and only the connection check after the pause can notice.
  setTimeout(() => (printer.gatt.connected = false), 500)
  await expect(printing).rejects.toThrow('打印中断，请重试')
  expect(toasts).not.toContain('打印成功')
})
