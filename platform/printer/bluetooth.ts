import { pause } from '../../lib/pause'
// Lint takes '../app' for the pages' folder.
import { systemName } from '../../platform/app'
import { clearToast, statusToast, toast } from '../dialogs'
import { permissions, permissionState, refusedText } from '../permissions'
import { storage } from '../storage'
import { isHandled, Handled } from '../handled'

type Inlet = BluetoothRemoteGATTCharacteristic

/** The services of common receipt printers. A page can only access services that it lists in advance. */
const services = [
  0x18f0, 0xff00, 0xffe0, 0xfff0, 0xfee7,
  'e7810a71-73ae-499d-8c15-faa9aef0c3f2',
  '49535343-fe7d-4ae5-8fa9-9fafd205e455',
  '6e400001-b5a3-f393-e0a9-e50e24dcca9e',
]

const isAndroid = () => systemName() === 'Android'
/** The number of bytes per write, which every printer accepts. Android phones use that of the last successful print. */
const pieceSize = () => (isAndroid() ? Number(storage.get('BlueMtu')) || 18 : 20)
/** Milliseconds without a response after which a printer counts as switched off. */
const patience = 7000

async function inTime<Result>(answer: Promise<Result>, time = patience): Promise<Result> {
  let late: ReturnType<typeof setTimeout>
  const silence = new Promise<never>((_, reject) => (late = setTimeout(reject, time)))
  return Promise.race([answer, silence]).finally(() => clearTimeout(late))
}

function fail(text: string, cause?: unknown): never {
  throw new Handled(text, { text, cause })
}
const failing = (text: string) => (cause: unknown) => fail(text, cause)

/** The printers selected since the app started, by id. */
const chosen = new Map<string, BluetoothDevice>()

export const hasBluetooth = (): boolean => 'bluetooth' in navigator
export const hasPrinter = (): boolean => storage.get('BlueDeviceId') !== null

/** The printers that the app may connect to without asking. Some browsers forget them when they close. */
export async function knownPrinters(): Promise<BluetoothDevice[]> {
  const allowed = await navigator.bluetooth.getDevices?.().catch(() => []) ?? []
  return [...new Map([...allowed.map((device) => [device.id, device] as const), ...chosen]).values()]
}

/** Asks the user to select a printer, with a reason before the first time. */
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

/** Ranks characteristics: data channels accept writes without a response and rarely notify, settings channels do. */
const rank = ({ properties }: Inlet) => (properties.writeWithoutResponse ? 0 : 2) + (properties.notify ? 1 : 0)

/** Waits until the printer advertises itself. Some phones can't connect before that after a restart. */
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
  // Some printers accept data only with notifications on. If these can't be switched on, the first write tells.
  await found.find(({ properties }) => properties.notify)?.startNotifications().catch(() => {})
  return inlet
}

/** Writes the data in pieces. Waits for the printer's confirmation of each piece, if it sends one. */
async function send(bytes: Uint8Array<ArrayBuffer>, inlet: Inlet): Promise<void> {
  const confirms = inlet.properties.write
  const size = pieceSize()
  for (let at = 0; at < bytes.length; at += size) {
    const piece = bytes.slice(at, at + size)
    const written = confirms ? inlet.writeValueWithResponse(piece) : inlet.writeValueWithoutResponse(piece).then(() => pause(20))
    await inTime(written).catch(failing(at ? '打印中断，请重试' : '打印失败'))
  }
  if (confirms) return
  await pause(1000)
  if (!inlet.service.device.gatt!.connected) fail('打印中断，请重试')
}

/** Connects to the printer and returns a function that writes to it. */
export async function openLink({ gatt }: BluetoothDevice): Promise<(bytes: Uint8Array<ArrayBuffer>) => Promise<void>> {
  const connecting = connect(gatt!)
  const inlet = await inTime(connecting).catch((error) => {
    connecting.then(() => gatt!.disconnect(), () => {})
    return isHandled(error) ? Promise.reject(error) : fail('蓝牙连接失败')
  })
  return (bytes) => send(bytes, inlet)
}

/** After these the printer counts as gone: the next job asks for one. */
const silences = ['蓝牙连接失败', '打印失败', '打印中断，请重试']

/**
 * Prints on the last printer, or on one that the user selects if `anew`. Stops at the first failure. Returns whether the
 * user has just selected the printer.
 */
export async function printOverBluetooth(bytes: Uint8Array<ArrayBuffer>, { anew, signal }: { anew: boolean; signal: AbortSignal }): Promise<boolean> {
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
    if (isAndroid()) storage.set('BlueMtu', String(pieceSize()))
    statusToast('打印成功', 'success', 2000)
    return !last
  } catch (error) {
    const text = isHandled(error) ? error.text : '打印失败'
    if (signal.aborted) {
      clearToast()
    } else {
      statusToast(text, 'fail', 2000)
      if (silences.includes(text)) storage.remove('BlueDeviceId')
    }
    fail(text, error)
  } finally {
    leave()
  }
}
