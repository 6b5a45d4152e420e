/*
 * Prints the test page over a fake link and compares the exact bytes. The single test depends on
 * its order: it searches, is refused for the unpaired address B, prints on A, then meets a failed
 * connection. Emptying the lists comes last because the checks before it need A in BondList.
 */
import { expect, test, vi } from 'vitest'
import { toast } from '../platform/dialogs'
import type { SerialPrinters } from '../platform/printer/serial'
import { BluetoothTool } from './bluetooth-tool'

vi.mock('../platform/dialogs', () => ({ toast: vi.fn() }))

const link = { write: vi.fn(async (_bytes: Uint8Array<ArrayBuffer>) => {}), close: vi.fn() }
const printers = {
  connetedDevices: { BondList: [{ name: 'P58', adress: 'A' }], unBondList: [{ name: 'other', adress: 'B' }], finding: false },
  getBluetoothStatus: async () => true,
  search: async () => {},
  stopdiscovery() {},
  connetPrint: vi.fn(async () => link),
} satisfies SerialPrinters

test('the test page is printed only on paired printers, with two lines and a QR code', async () => {
  const tool = new BluetoothTool(printers)
  await tool.getConnetedDevices()
  expect(vi.mocked(toast).mock.calls).toEqual([['开始搜索'], ['监听开启'], ['搜索结束']])
  expect(await tool.connDevice('B')).toBe(false)
  expect(printers.connetPrint).not.toHaveBeenCalled()

  expect(await tool.connDevice('A')).toBe(true)
  const hex = Buffer.from(link.write.mock.calls[0]![0]).toString('hex')
  const text = 'b4f2d3a1b2e2cad40d0a'
  // Each line resets the printer (1b40) and sets the alignment (1b61, then 01 centred or 00 left).
  // The QR length 1700 is 23: three parameter bytes plus ten characters at two GBK bytes each,
  // hence 40 hex digits.
  expect(hex).toMatch(new RegExp(`^1b401b6101${text}0d1b401b6100${text}1d286b1700315030.{40}1d286b03003145301d286b03003143081d286b0300315130$`))
  expect(link.close).toHaveBeenCalled()
  printers.connetPrint.mockRejectedValueOnce(new Error())
  expect(await tool.connDevice('A')).toBe(false)
  tool.turnOffBluetooth()
  expect(tool.connetedDevices.BondList).toEqual([])
})
