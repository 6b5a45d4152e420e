import { storage } from '../storage'
import type { ReceiptLine } from './commands'
import { printStr } from './serial-commands'

export interface SerialLink {
  write(bytes: Uint8Array): Promise<void>
  close(): Promise<void>
}

/** A phone's classic Bluetooth, over which older printers are reached as over a serial port. */
export interface ClassicBluetooth {
  getBluetoothStatus(): boolean
  /** Fills the lists of devices, until it is stopped. */
  search(how: 'lowEnergy' | 'classic'): void
  readonly finding: boolean
  stopdiscovery(): Promise<void>
  /** Rejects when the printer doesn't answer. */
  connetPrint(address: string): Promise<SerialLink>
}

/** Browsers keep it to themselves. */
const classicBluetooth: ClassicBluetooth | undefined = undefined

export interface FoundDevice { name: string; adress: string }
export interface DeviceLists { BondList: FoundDevice[]; unBondList: FoundDevice[] }

/** Adds a device to those the phone is paired with, or to the others. One that reports twice in a row is there once. */
export function noteDevice(lists: DeviceLists, device: FoundDevice, isPaired: boolean): void {
  const list = isPaired ? lists.BondList : lists.unBondList
  if (list.at(-1)?.name !== device.name) list.push(device)
}

/** Not the key of the printers that a browser reaches: these have addresses of another kind. */
const key = 'SerialPrinter'
const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

export type SerialOutcome = 'not supported' | 'switched off' | 'searching' | 'out of reach' | 'printed'

/** Prints on the printer used last, or on the one chosen. Without one, or when it doesn't answer, the phone looks for others. */
export async function printOverSerial(
  lines: readonly ReceiptLine[],
  phone: ClassicBluetooth | undefined = classicBluetooth,
  address = storage.get(key),
): Promise<SerialOutcome> {
  if (!phone) return 'not supported'
  if (!phone.getBluetoothStatus()) return 'switched off'
  if (!address) {
    phone.search('lowEnergy')
    return 'searching'
  }
  if (phone.finding) {
    await phone.stopdiscovery()
    await pause(500)
  }
  const link = await phone.connetPrint(address).catch(() => undefined)
  if (!link) {
    storage.remove(key)
    phone.search('classic')
    return 'out of reach'
  }
  storage.set(key, address)
  try {
    await link.write(printStr(lines.map((line) => ({ ...line, fontsize: line.fontsize === 2 ? 1 : 0 })), 1))
    // What is still on its way would be lost with the link.
    await pause(1000)
  } finally {
    await link.close()
  }
  return 'printed'
}
