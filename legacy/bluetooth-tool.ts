/*
 * Lists the paired printers and sends bytes to one of them. The device lists belong to the
 * printers object, and this class reads and empties them there, so a device must be in BondList
 * before createBTList shows it or connDevice prints on it. Every print goes through send, which
 * opens a link for that one job and closes it afterwards.
 */
import { toast } from '../platform/dialogs'
import { toGBK } from '../platform/printer/gbk'
import { browserPrinters, type SerialPrinters } from '../platform/printer/serial'
import { printStr, type SerialLine } from '../platform/printer/serial-commands'
import { printQr, qrCode } from './qr-code'

/**
 * The reset (1b 40) comes first because it would undo an alignment set before it. line(1) is 1b 40
 * 1b 61 01, eight GBK bytes for the four characters, then 0d 0a.
 */
const line = (align: 0 | 1) => [0x1b, 0x40, 0x1b, 0x61, align, ...toGBK('打印测试'), 0x0d, 0x0a]

/** A centred line, a left-aligned line and a QR code. */
const testPrint = () => Uint8Array.from([...line(1), 0x0d, ...line(0), ...qrCode('这是一张测试的二维码')])

/** Tests a paired printer. */
export class BluetoothTool {
  constructor(private readonly printers: SerialPrinters = browserPrinters()) {}

  get connetedDevices() {
    return this.printers.connetedDevices
  }

  BlueDshowMsg = (text: string): void => toast(text)

  getBluetoothStatus = (): Promise<boolean> => this.printers.getBluetoothStatus()

  async getBluetoothState(callback: (state: { available: boolean; discovering: boolean }) => void): Promise<void> {
    callback({ available: await this.getBluetoothStatus(), discovering: this.connetedDevices.finding })
  }

  /** Discards earlier search results. Browsers leave switching Bluetooth on and off to the user. */
  turnOnBluetooth(): void {
    // Changes the shared object in place, so the printers object sees the empty lists too. Its
    // finding flag is kept.
    Object.assign(this.connetedDevices, { BondList: [], unBondList: [] })
  }

  /**
   * Unlike the arrow fields, this is an unbound method, so it has to be called on the tool itself.
   */
  turnOffBluetooth = this.turnOnBluetooth

  async getConnetedDevices(): Promise<void> {
    toast('开始搜索')
    const search = this.printers.search('paired')
    toast('监听开启')
    await search
    toast('搜索结束')
  }

  /** Lists the paired devices in the page's "BTlistBox" element. */
  createBTList(): void {
    document.getElementById('BTlistBox')!.replaceChildren(...this.connetedDevices.BondList.map(({ name, adress }) => {
      const item = Object.assign(document.createElement('li'), { className: 'BTlistli', textContent: name })
      item.dataset.address = adress
      return item
    }))
  }

  /** Prints a test page. False if that fails. */
  async connDevice(address: string): Promise<boolean> {
    if (this.connetedDevices.BondList.some(({ adress }) => adress === address)) return this.send(address, testPrint())
    toast('请先绑定该设备再打印')
    return false
  }

  print1 = (address: string, lines: readonly SerialLine[]): Promise<boolean> => this.send(address, printStr(lines))
  print2 = (address: string, text: string): Promise<boolean> => this.send(address, printQr(text))

  private async send(address: string, bytes: Uint8Array<ArrayBuffer>): Promise<boolean> {
    // A failed connection becomes undefined here and false below, so the caller gets no error for
    // it.
    const link = await this.printers.connetPrint(address).catch(() => undefined)
    if (!link) return false
    await link.write(bytes).finally(() => link.close())
    return true
  }
}
