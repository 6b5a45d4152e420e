import { toast } from '../platform/dialogs'
import { toGBK } from '../platform/printer/gbk'
import { noteDevice, type DeviceLists, type SerialLink } from '../platform/printer/serial'
import { qrCode } from '../platform/printer/serial-commands'

/** A phone's classic Bluetooth. Browsers keep it to themselves. */
export interface BluetoothAdapter {
  readonly isOn: boolean
  /** Asks the user to turn it on. */
  askToTurnOn(requestCode: number): void
  turnOff(): void
  /** Tells each device that it meets; settles when the search is over. */
  discover(found: (device: { name: string; address: string; isBonded: boolean }) => void): Promise<void>
  /** A link to the device's serial port. */
  connect(address: string): Promise<SerialLink>
}

const line = (align: 0 | 1) => [0x1b, 0x40, 0x1b, 0x61, align, ...toGBK('打印测试'), 0x0d, 0x0a]

/** One line in the middle, one at the left, and a QR code. */
export const testPrint = (): Uint8Array => Uint8Array.from([...line(1), 0x0d, ...line(0), ...qrCode('这是一张测试的二维码')])

/** Tries a printer that the phone is paired with. */
export class BluetoothTool {
  connetedDevices: DeviceLists = { BondList: [], unBondList: [] }

  constructor(private readonly adapter?: BluetoothAdapter) {}

  getBluetoothStatus(): boolean {
    return Boolean(this.adapter?.isOn)
  }

  turnOnBluetooth(requestCode: number): void {
    this.forget()
    if (this.adapter && !this.adapter.isOn) this.adapter.askToTurnOn(requestCode)
  }

  turnOffBluetooth(): void {
    this.forget()
    if (this.adapter?.isOn) this.adapter.turnOff()
  }

  private forget(): void {
    this.connetedDevices = { BondList: [], unBondList: [] }
  }

  async getConnetedDevices(): Promise<void> {
    toast('开始搜索')
    await this.adapter?.discover(({ name, address, isBonded }) => noteDevice(this.connetedDevices, { name, adress: address }, isBonded))
    toast('搜索结束')
  }

  /** Lists the paired devices in the page's element "BTlistBox". */
  createBTList(): void {
    document.getElementById('BTlistBox')!.replaceChildren(...this.connetedDevices.BondList.map(({ name, adress }) => {
      const item = Object.assign(document.createElement('li'), { className: 'BTlistli', textContent: name })
      item.dataset.address = adress
      return item
    }))
  }

  /** False unless the test has been printed. */
  async connDevice(address: string): Promise<boolean> {
    if (!this.connetedDevices.BondList.some(({ adress }) => adress === address)) {
      toast('请先绑定该设备再打印')
      return false
    }
    const link = await this.adapter?.connect(address).catch(() => undefined)
    if (!link) return false
    await link.write(testPrint()).finally(() => link.close())
    return true
  }
}
