import { reactive } from 'vue'
import { pause } from '../../lib/pause'
import type { ReceiptLine } from '../../lib/receipt'
import { storage } from '../storage'
import { showWaiting } from '../waiting'
import { choosePrinter, hear, knownPrinters, openLink } from './bluetooth'
import { printStr } from './serial-commands'

interface SerialLink {
  write(bytes: Uint8Array<ArrayBuffer>): Promise<void>
  close(): Promise<void> | void
}

interface FoundDevice { name: string; adress: string }
export interface DeviceLists { BondList: FoundDevice[]; unBondList: FoundDevice[] }

/** Adds a device to the paired or the other devices, unless it is the last one of the list already. */
export function noteDevice(lists: DeviceLists, device: FoundDevice, isPaired: boolean): void {
  const list = isPaired ? lists.BondList : lists.unBondList
  if (list.at(-1)?.name !== device.name) list.push(device)
}

/** Finds and connects older receipt printers, which use a serial protocol. */
export interface SerialPrinters {
  /** The search results. */
  readonly connetedDevices: DeviceLists & { finding: boolean }
  getBluetoothStatus(): Promise<boolean>
  /** "heard" finds printers that are switched on, "paired" lists all paired ones. */
  search(which: 'heard' | 'paired'): Promise<void>
  stopdiscovery(): void
  /** Rejects if the printer doesn't respond. */
  connetPrint(address: string): Promise<SerialLink>
}

/** Milliseconds without a signal after which a printer counts as switched off. */
const searchTime = 10_000

/** The printers that the user has allowed in this browser. Others aren't visible to a page. */
export function browserPrinters(): SerialPrinters & { choose(): Promise<string> } {
  const connetedDevices = reactive({ BondList: [] as FoundDevice[], unBondList: [] as FoundDevice[], finding: false })
  const met = new Map<string, BluetoothDevice>()
  let searches = 0
  function note(device: BluetoothDevice) {
    met.set(device.id, device)
    noteDevice(connetedDevices, { name: device.name ?? '', adress: device.id }, Boolean(device.name))
  }
  return {
    connetedDevices,
    getBluetoothStatus: async () => Boolean(await navigator.bluetooth?.getAvailability()),
    async search(which) {
      const mine = ++searches
      Object.assign(connetedDevices, { BondList: [], unBondList: [], finding: true })
      await Promise.all((await knownPrinters()).map(async (device) => {
        // Browsers that can't listen for signals report all known printers.
        const isThere = which === 'paired' || !('watchAdvertisements' in device) || await hear(device, searchTime).then(() => true, () => false)
        if (isThere && mine === searches) note(device)
      }))
      if (mine === searches) connetedDevices.finding = false
    },
    stopdiscovery() {
      searches++
      connetedDevices.finding = false
    },
    async choose() {
      const device = await choosePrinter()
      note(device)
      return device.id
    },
    async connetPrint(address) {
      const device = met.get(address) ?? (await knownPrinters()).find(({ id }) => id === address)
      if (!device) throw new Error('a printer that this browser has forgotten')
      return { write: await openLink(device), close: () => device.gatt!.disconnect() }
    },
  }
}

/** The storage key of this printer. The app's other printer uses another protocol and has its own key. */
const key = 'SerialPrinter'

type SerialOutcome = 'switched off' | 'searching' | 'out of reach' | 'printed'

/** Prints on the given printer or the last one. Searches for others if there is none or it doesn't respond. */
export async function printOverSerial(lines: readonly ReceiptLine[], printers: SerialPrinters, address = storage.get(key)): Promise<SerialOutcome> {
  if (!(await printers.getBluetoothStatus())) return 'switched off'
  if (!address) {
    void printers.search('heard')
    return 'searching'
  }
  if (printers.connetedDevices.finding) printers.stopdiscovery()
  const done = showWaiting('打印中...')
  let link: SerialLink | undefined
  try {
    link = await printers.connetPrint(address).catch(() => undefined)
    if (!link) {
      storage.remove(key)
      void printers.search('paired')
      return 'out of reach'
    }
    storage.set(key, address)
    await link.write(printStr(lines.map((line) => ({ ...line, fontsize: line.fontsize === 2 ? 1 : 0 })), 1))
    // Closing the connection discards data that hasn't been sent yet.
    await pause(1000)
    return 'printed'
  } finally {
    await link?.close()
    done()
  }
}
