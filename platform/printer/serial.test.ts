/*
 * Checks serial printing from the bytes of a single line up to whole print jobs and device
 * searches. Stub printers log their calls in `steps`, so that the order of connecting, writing and
 * closing can be compared as a whole. The real `browserPrinters` runs against a stubbed
 * `navigator` instead. `localStorage` is a stub too, as `printOverSerial` keeps the printer's
 * address there between calls.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { browserPrinters, noteDevice, printOverSerial, type DeviceLists, type SerialPrinters } from './serial'
import { printStr, type SerialLine } from './serial-commands'

const hex = (bytes: Iterable<number>) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join(' ')
/**
 * Part of each expected line, after the size command if there is one and before the alignment.
 */
const start = '1d 50 b4 64 1b 33 0f 1d 56 01'

// After 1d 21, size 1 gives 11, size 2 gives 10 and size 4 gives 01. Size 0 or none leaves the
// command out. 好 becomes ba c3, its GBK code.
test.each<[string, SerialLine, string]>([
  ['strong and centred', { str: '好', isStrong: true, align: 'center' }, `1b 40 ${start} 1b 61 01 1b 45 01 ba c3 0d 0a 0d`],
  ['large', { str: 'A', fontsize: 1 }, `1b 40 1d 21 11 ${start} 1b 61 00 41 0d 0a 0d`],
  ['wide', { str: 'A', fontsize: 2 }, `1b 40 1d 21 10 ${start} 1b 61 00 41 0d 0a 0d`],
  ['high', { str: 'A', fontsize: 4 }, `1b 40 1d 21 01 ${start} 1b 61 00 41 0d 0a 0d`],
  ['empty', { str: '', fontsize: 0 }, `1b 40 ${start} 1b 61 00 0d 0a 0d`],
])('a line that is %s is printed with its own commands', (_, line, bytes) => expect(hex(printStr([line], 1))).toBe(`1b 64 01 ${bytes}`))

test('a device that reports twice in a row is listed once', () => {
  const lists: DeviceLists = { BondList: [], unBondList: [] }
  // Only the last name of the same list counts: the second P58 is dropped, the one after P80
  // stays, and the paired P58 goes into the still empty `BondList`.
  for (const name of ['P58', 'P58', 'P80', 'P58']) noteDevice(lists, { name, adress: name }, false)
  noteDevice(lists, { name: 'P58', adress: 'P58' }, true)
  expect([lists.unBondList.map(({ name }) => name), lists.BondList.length]).toEqual([['P58', 'P80', 'P58'], 1])
})

const kept = new Map<string, string>()
const steps: string[] = []
beforeEach(() => {
  kept.clear()
  steps.length = 0
  vi.stubGlobal('localStorage', {
    getItem: (name: string) => kept.get(name) ?? null,
    setItem: (name: string, text: string) => kept.set(name, text),
    removeItem: (name: string) => kept.delete(name),
  })
})

/**
 * Makes a new object for each call, so the address of an earlier print can only come from
 * `localStorage`.
 */
const printers = (own: Partial<SerialPrinters> = {}, finding = false): SerialPrinters => ({
  connetedDevices: { BondList: [], unBondList: [], finding },
  getBluetoothStatus: async () => true,
  search: async (which) => void steps.push(`search ${which}`),
  stopdiscovery: () => steps.push('stop searching'),
  connetPrint: async (address) => {
    steps.push(`connect ${address}`)
    return { write: async (bytes) => void steps.push(`write ${bytes.length > 0}`), close: () => void steps.push('close') }
  },
  ...own,
})
const lines = [{ str: '散客' }]

test('a selected printer is used again, and disconnected after each print', async () => {
  expect(await printOverSerial(lines, printers())).toBe('searching')
  // A search is still running here, so printing stops it before it connects. The next call passes
  // no address and takes the one stored by this print.
  expect(await printOverSerial(lines, printers({}, true), '66:22')).toBe('printed')
  expect(await printOverSerial(lines, printers())).toBe('printed')
  const printed = ['connect 66:22', 'write true', 'close']
  expect(steps).toEqual(['search heard', 'stop searching', ...printed, ...printed])
})

test("a printer that can't be reached is forgotten", async () => {
  const gone = printers({ connetPrint: () => Promise.reject(new Error('gone')) })
  expect([await printOverSerial(lines, gone, '66:22'), await printOverSerial(lines, gone)]).toEqual(['out of reach', 'searching'])
  expect(steps).toEqual(['search paired', 'search heard'])
})

test('nothing is printed if Bluetooth is off or the browser has none', async () => {
  // Without `navigator.bluetooth` the availability is undefined, which counts as switched off.
  vi.stubGlobal('navigator', {})
  expect([await printOverSerial(lines, printers({ getBluetoothStatus: async () => false })), await printOverSerial(lines, browserPrinters())])
    .toEqual(['switched off', 'switched off'])
  expect(steps).toEqual([])
})

test('a search lists printers that are heard within ten seconds, or all known ones', async () => {
  vi.useFakeTimers()
  const device = (name: string, after: number) => ({
    id: name, name, watchAdvertisements: async () => {}, addEventListener: (_: string, heard: () => void) => void setTimeout(heard, after),
  })
  vi.stubGlobal('navigator', { bluetooth: { getDevices: async () => [device('P58', 3000), device('P80', 12_000)] } })
  const { connetedDevices, search } = browserPrinters()
  const names = () => [connetedDevices.finding, ...connetedDevices.BondList.map(({ name }) => name)]
  void search('heard')
  await vi.advanceTimersByTimeAsync(4000)
  expect(names()).toEqual([true, 'P58'])
  // Now 13 seconds have passed. The search ended after 10, so the signal of P80 at 12 comes too
  // late.
  await vi.advanceTimersByTimeAsync(9000)
  expect(names()).toEqual([false, 'P58'])
  // Doesn't wait for signals, so the clock needn't move.
  await search('paired')
  expect(names()).toEqual([false, 'P58', 'P80'])
  vi.useRealTimers()
})
