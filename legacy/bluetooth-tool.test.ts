import { beforeEach, expect, test, vi } from 'vitest'
import { BluetoothTool, type BluetoothAdapter } from './bluetooth-tool'

vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

const link = { write: vi.fn(async (_bytes: Uint8Array) => {}), close: vi.fn(async () => {}) }
const printer = { name: 'P58', address: 'A', isBonded: true }
const adapter = {
  isOn: true,
  askToTurnOn: vi.fn(),
  turnOff: vi.fn(),
  discover: async (found) => [printer, printer, { name: 'other', address: 'B', isBonded: false }, printer].forEach(found),
  connect: vi.fn(async () => link),
} satisfies BluetoothAdapter
let tool: BluetoothTool
beforeEach(async () => {
  tool = new BluetoothTool(adapter)
  await tool.getConnetedDevices()
})

test('a printer that reports again and again is listed once; a stranger is not printed on', async () => {
  expect(tool.connetedDevices).toEqual({ BondList: [{ name: 'P58', adress: 'A' }], unBondList: [{ name: 'other', adress: 'B' }] })
  expect(await tool.connDevice('B')).toBe(false)
  expect(adapter.connect).not.toHaveBeenCalled()
  tool.turnOnBluetooth(1)
  expect(tool.connetedDevices.BondList).toEqual([])
  expect(adapter.askToTurnOn).not.toHaveBeenCalled()
})

test('the test print: two lines and a QR code of 20 bytes', async () => {
  expect(await tool.connDevice('A')).toBe(true)
  const hex = Buffer.from(link.write.mock.calls[0]![0]).toString('hex')
  const text = 'b4f2d3a1b2e2cad40d0a'
  expect(hex).toMatch(new RegExp(`^1b401b6101${text}0d1b401b6100${text}1d286b1700315030.{40}1d286b03003145301d286b03003143081d286b0300315130$`))
  expect(link.close).toHaveBeenCalled()
  adapter.connect.mockRejectedValueOnce(new Error())
  expect(await tool.connDevice('A')).toBe(false)
})
