import { clearToast, statusToast, toast } from '../dialogs'
import { permissions, permissionState, refusedText } from '../permissions'
import { storage } from '../storage'
import { isTold, Told } from '../told'

type Inlet = BluetoothRemoteGATTCharacteristic

/** Where small receipt printers take their data. A page reaches only services that it has named beforehand. */
const services = [
  0x18f0, 0xff00, 0xffe0, 0xfff0, 0xfee7,
  'e7810a71-73ae-499d-8c15-faa9aef0c3f2',
  '49535343-fe7d-4ae5-8fa9-9fafd205e455',
  '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
]

/** What every printer takes in one piece, whatever it and the phone have agreed upon. */
const pieceSize = 20
/** How long a printer may be silent. Nobody answers for one that has been switched off. */
const patience = 7000

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

async function inTime<Result>(answer: Promise<Result>, time = patience): Promise<Result> {
  let late: ReturnType<typeof setTimeout>
  const silence = new Promise<never>((_, reject) => (late = setTimeout(reject, time)))
  return Promise.race([answer, silence]).finally(() => clearTimeout(late))
}

function fail(text: string, cause?: unknown): never {
  throw new Told(text, { text, cause })
}
const failing = (text: string) => (cause: unknown) => fail(text, cause)

/** What the user has chosen since the app has started, by its id. */
const chosen = new Map<string, BluetoothDevice>()

export const hasBluetooth = (): boolean => 'bluetooth' in navigator
export const hasPrinter = (): boolean => storage.get('BlueDeviceId') !== null

/** Those that the app may come back to by itself. Some browsers forget them when it ends. */
export async function knownPrinters(): Promise<BluetoothDevice[]> {
  const allowed = await navigator.bluetooth.getDevices?.().catch(() => []) ?? []
  return [...new Map([...allowed.map((device) => [device.id, device] as const), ...chosen]).values()]
}

/** The phone asks whether the app may. Whoever hasn't said yes before reads what for. */
export async function choosePrinter(): Promise<BluetoothDevice> {
  const { name, why } = permissions.bluetooth
  if (!hasPrinter()) toast(`${name}\n${why}`, 0)
  const device = await navigator.bluetooth.requestDevice({ acceptAllDevices: true, optionalServices: services }).catch(async (cause: DOMException) => {
    if (cause.name !== 'NotFoundError') fail(refusedText('bluetooth', await permissionState('bluetooth')), cause)
    fail(await navigator.bluetooth.getAvailability() ? '请选择蓝牙打印机' : '未检测到蓝牙,请打开蓝牙后再试', cause)
  }).finally(clearToast)
  chosen.set(device.id, device)
  return device
}

/** Pipes for data take it without an answer too, and rarely speak themselves; others are for the printer's settings. */
const rank = ({ properties }: Inlet) => (properties.writeWithoutResponse ? 0 : 2) + (properties.notify ? 1 : 0)

/** After a new start of the app some phones know the printer only once it has made itself heard. */
export async function hear(device: BluetoothDevice, time = patience): Promise<void> {
  const heard = new Promise((resolve) => device.addEventListener('advertisementreceived', resolve, { once: true }))
  const enough = new AbortController()
  await device.watchAdvertisements({ signal: enough.signal })
  await inTime(heard, time).finally(() => enough.abort())
}

async function connect(gatt: BluetoothRemoteGATTServer): Promise<Inlet> {
  await gatt.connect().catch(() => hear(gatt.device).then(() => gatt.connect())).catch(failing('蓝牙连接失败'))
  const found: Inlet[] = []
  for (const service of await gatt.getPrimaryServices().catch(failing('获取蓝牙服务失败'))) {
    found.push(...await service.getCharacteristics().catch(failing('获取蓝牙特征失败')))
  }
  const [inlet] = found.filter(({ properties }) => properties.write || properties.writeWithoutResponse).sort((a, b) => rank(a) - rank(b))
  if (!inlet) fail('找不到该蓝牙读写特征')
  // Some printers take nothing from a phone that doesn't listen; whether they take it shows with the first piece.
  await found.find(({ properties }) => properties.notify)?.startNotifications().catch(() => {})
  return inlet
}

/** The next piece starts when the printer has taken the one before, or, where it doesn't say so, when that one is on its way. */
async function send(bytes: Uint8Array<ArrayBuffer>, inlet: Inlet): Promise<void> {
  const confirms = inlet.properties.write
  for (let at = 0; at < bytes.length; at += pieceSize) {
    const piece = bytes.slice(at, at + pieceSize)
    const written = confirms ? inlet.writeValueWithResponse(piece) : inlet.writeValueWithoutResponse(piece).then(() => pause(20))
    await inTime(written).catch(failing(at ? '打印中断，请重试' : '打印失败'))
  }
  if (confirms) return
  await pause(1000)
  if (!inlet.service.device.gatt!.connected) fail('打印中断，请重试')
}

/** What a printer that has answered takes. */
export async function openLink({ gatt }: BluetoothDevice): Promise<(bytes: Uint8Array<ArrayBuffer>) => Promise<void>> {
  const connecting = connect(gatt!)
  const inlet = await inTime(connecting).catch((error) => {
    connecting.then(() => gatt!.disconnect(), () => {})
    return isTold(error) ? Promise.reject(error) : fail('蓝牙连接失败')
  })
  return (bytes) => send(bytes, inlet)
}

/** Sends the bytes to the printer used last, or to one that the user chooses `anew`. The first failure ends it. */
export async function printOverBluetooth(bytes: Uint8Array<ArrayBuffer>, { anew, signal }: { anew: boolean; signal: AbortSignal }): Promise<void> {
  let device: BluetoothDevice | undefined
  const leave = () => device?.gatt!.disconnect()
  signal.addEventListener('abort', leave)
  try {
    const last = anew ? undefined : (await knownPrinters()).find(({ id }) => id === storage.get('BlueDeviceId'))
    device = last ?? await choosePrinter()
    statusToast('蓝牙连接中...')
    const print = await openLink(device)
    signal.throwIfAborted()
    storage.set('BlueDeviceId', device.id)
    statusToast('打印中...')
    await print(bytes)
    statusToast('打印成功', 'success', 2000)
  } catch (error) {
    const text = isTold(error) ? error.text : '打印失败'
    if (signal.aborted) clearToast()
    else statusToast(text, 'fail', 2000)
    fail(text, error)
  } finally {
    leave()
  }
}
