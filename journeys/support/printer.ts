import type { Page } from '@playwright/test'

const address = '09:09:09:09:09:09'
const service = '000018f0-0000-1000-8000-00805f9b34fb'
const inlet = '00002af1-0000-1000-8000-00805f9b34fb'

/** Lets Chromium simulate Bluetooth devices. */
export const bluetoothArgs = ['--enable-features=WebBluetooth']

/** Codes of the Bluetooth standard. */
const done = 0
const outOfReach = 0x3e

/** A simulated receipt printer. */
export type Printer = Awaited<ReturnType<typeof setUpPrinter>>
export async function setUpPrinter(phone: Page) {
  const radio = await phone.context().browser()!.newBrowserCDPSession()
  const questions = await phone.context().newCDPSession(phone)
  const taken: Buffer[] = []
  const printer = {
    /** The number of times the user was asked to select a printer. */
    asked: 0,
    /** The user's answer. */
    answer: 'choose' as 'choose' | 'refuse',
    /** Delays the answer. */
    reads: Promise.resolve(),
    inReach: true,
    /** The printing time per piece in milliseconds. */
    slowness: 0,
    /** The number of pieces after which the printer is switched off. */
    lasts: Infinity,
    /** Whether the phone notices the disconnection. */
    isMissed: true,
    get bytes() {
      return Buffer.concat(taken)
    },
    get pieces() {
      return taken.map(({ length }) => length)
    },
    /** The printed text. */
    get text() {
      const bytes = this.bytes.toString('latin1').replace(/\x1b@|\x1dP[^]{2}|[\x1b\x1d][a!Ed3V][^]/g, '') // eslint-disable-line no-control-regex -- the printer's commands
      return new TextDecoder('gbk').decode(Buffer.from(bytes, 'latin1'))
    },
    tearOff: () => void taken.splice(0),
    async takeAway() {
      await questions.detach()
      await radio.send('BluetoothEmulation.disable')
      await radio.detach()
    },
  }

  await radio.send('BluetoothEmulation.enable', { state: 'powered-on', leSupported: true })
  await radio.send('BluetoothEmulation.simulatePreconnectedPeripheral', { address, name: 'Printer58', manufacturerData: [], knownServiceUuids: [service] })

  await questions.send('DeviceAccess.enable')
  const answered = new Set<string>()
  questions.on('DeviceAccess.deviceRequestPrompted', ({ id, devices: [device] }) => {
    if (!device || answered.has(id)) return
    answered.add(id)
    printer.asked++
    void printer.reads.then(() => (printer.answer === 'refuse'
      ? questions.send('DeviceAccess.cancelPrompt', { id })
      : questions.send('DeviceAccess.selectPrompt', { id, deviceId: device.id })))
  })

  radio.on('BluetoothEmulation.gattOperationReceived', ({ address, type }) =>
    void radio.send('BluetoothEmulation.simulateGATTOperationResponse', { address, type, code: printer.inReach ? done : outOfReach }))
  radio.on('BluetoothEmulation.characteristicOperationReceived', ({ characteristicId, type, data }) => {
    if (taken.length >= printer.lasts) return
    if (type === 'write') taken.push(Buffer.from(data ?? '', 'base64'))
    const answer = async () => {
      await radio.send('BluetoothEmulation.simulateCharacteristicOperationResponse', { characteristicId, type, code: done })
      if (taken.length >= printer.lasts && printer.isMissed) await radio.send('BluetoothEmulation.simulateGATTDisconnection', { address })
    }
    // The test may end before the printer replies.
    setTimeout(() => void answer().catch(() => {}), printer.slowness)
  })
  const { serviceId } = await radio.send('BluetoothEmulation.addService', { address, serviceUuid: service })
  await radio.send('BluetoothEmulation.addCharacteristic', { serviceId, characteristicUuid: inlet, properties: { write: true, notify: true } })
  return printer
}
