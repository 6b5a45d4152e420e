import type { Page } from '@playwright/test'

const address = '09:09:09:09:09:09'
const service = '000018f0-0000-1000-8000-00805f9b34fb'
const inlet = '00002af1-0000-1000-8000-00805f9b34fb'

/** What lets Chromium reach a printer that it plays itself. */
export const bluetoothArgs = ['--enable-features=WebBluetooth']

/** Codes of the Bluetooth standard. */
const done = 0
const outOfReach = 0x3e

/** A receipt printer on the counter, played by the phone's browser. */
export type Printer = Awaited<ReturnType<typeof setUpPrinter>>
export async function setUpPrinter(phone: Page) {
  const radio = await phone.context().browser()!.newBrowserCDPSession()
  const questions = await phone.context().newCDPSession(phone)
  const taken: Buffer[] = []
  const printer = {
    /** How often the user was asked which printer to take. */
    asked: 0,
    /** What the user does then. */
    answer: 'choose' as 'choose' | 'refuse',
    /** He reads first. */
    reads: Promise.resolve(),
    inReach: true,
    /** How many milliseconds it prints each piece for. */
    slowness: 0,
    /** Switched off after so many pieces. */
    lasts: Infinity,
    /** Whether the phone notices that by itself. */
    isMissed: true,
    get bytes() {
      return Buffer.concat(taken)
    },
    get pieces() {
      return taken.map(({ length }) => length)
    },
    /** What can be read on the paper. */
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
    // A test may end before its printer does.
    setTimeout(() => void answer().catch(() => {}), printer.slowness)
  })
  const { serviceId } = await radio.send('BluetoothEmulation.addService', { address, serviceUuid: service })
  await radio.send('BluetoothEmulation.addCharacteristic', { serviceId, characteristicUuid: inlet, properties: { write: true, notify: true } })
  return printer
}
