import { closeToast, showToast, type ToastOptions } from 'vant'
import type { PickerItem } from '../../lib/pickers'
import { early, holdOverlay, present } from '../overlay'
import { Handled, isShown, unexpected, type Quiet } from '../handled'
import { topWindow } from '../page-window'
import { pickItems } from '../pickers/items'
import type { DialogAnswer, DialogLooks, Keyboard } from './DialogBox.vue'
import { numberFault, type NumberWanted } from './number'

// Not needed for the app's first page.
const DialogBox = early(() => import('./DialogBox.vue'))

const message = (text: string, more: ToastOptions) =>
  // At the top the message covers no buttons.
  void showToast({ message: text, wordBreak: 'break-word', position: 'top', ...more })

export function toast(text: unknown, duration = 2000): void {
  if (text) message(String(text), { duration })
}

let lastComplaint = 0

/** Shows an error in red, long enough to read it. Of several at the same moment, the general one doesn't cover the others. */
export function complain(text: unknown): void {
  const isSameMoment = Date.now() - lastComplaint < 500
  if (!text || (text === unexpected && isSameMoment)) return
  lastComplaint = Date.now()
  message(String(text), { className: 'complaint', duration: 3000 + 60 * String(text).length })
}

/** Shows an error and throws. */
export function stop(text = unexpected, quiet?: Quiet): never {
  if (isShown(quiet, 'refused')) complain(text)
  throw new Handled(text, { text })
}

/** Shows the state of a long action. With a `duration` of 0 it stays until the next one or `clearToast`. */
export function statusToast(message: string, kind: 'loading' | 'success' | 'fail' = 'loading', duration = 0): void {
  showToast({ message, type: kind, duration, closeOnClick: true })
}

export const clearToast = (): void => closeToast(true)

export async function alert(message: string, title = '', button = '确定'): Promise<void> {
  await present<DialogAnswer>(DialogBox, { title, message, buttons: [button], closeOnOverlay: true })
}

/** An alert that the user has to confirm. */
export async function warn(message: string, title = '警告信息', button = '确认'): Promise<void> {
  await present<DialogAnswer>(DialogBox, { title, message, buttons: [button], warning: true })
}

/** True if the user confirms, false if they leave the dialog. The harmless answer is highlighted. */
export async function confirm(message: string, title = '操作提示', buttons = ['取消', '确认'], highlight: 'no' | 'yes' = 'yes'): Promise<boolean> {
  return await choose(message, title, buttons, { primary: highlight === 'no' ? 0 : 1 }) === 1
}

/** Asks before something is deleted. The confirming button is red. */
export async function confirmDeletion(message = '确定要删除本记录么?', title = '操作提示'): Promise<boolean> {
  return await choose(message, title, ['取消', '确认'], { deletes: true }) === 1
}

/** The index of the selected button from the left. Undefined if the user leaves the dialog. */
export async function choose(message: string, title: string, buttons: readonly string[], looks: DialogLooks = {}): Promise<number | undefined> {
  return (await present<DialogAnswer>(DialogBox, { title, message, buttons, ...looks }))?.index
}

/** Shows files that couldn't be sent until the user sends them again (true) or discards them. */
export async function tryAgain(text: string, files: readonly Blob[], win = topWindow()): Promise<boolean> {
  const pictures = files.filter(({ type }) => type.startsWith('image/')).map((file) => URL.createObjectURL(file))
  const names = files.map((file) => (file instanceof File ? file.name : ''))
  // The back key doesn't discard the files.
  const props = { title: text, message: pictures.length ? '' : names.join('\n'), pictures, buttons: ['放弃', '重试'], needsAnswer: true }
  try {
    return (await present<DialogAnswer>(DialogBox, props, win))?.index === 1
  } finally {
    pictures.forEach((address) => URL.revokeObjectURL(address))
  }
}

export interface PromptOptions {
  title: string
  message?: string
  placeholder?: string
  value?: string
  keyboard?: Keyboard
  /** Runs before the dialog closes. The dialog stays open if it throws. */
  check?: (text: string) => unknown
}

/** Asks for a text. Undefined if the user leaves the dialog. */
export async function prompt({ title, message, check, ...input }: PromptOptions): Promise<string | undefined> {
  const whileChecked = async (text: string) => {
    const release = holdOverlay(() => toast('正在提交，请稍候'))
    try {
      await check?.(text)
    } finally {
      release()
    }
  }
  const answer = await present<DialogAnswer>(DialogBox, { title, message, buttons: ['取消', '确定'], input, check: whileChecked })
  return answer?.index === 1 ? answer.value : undefined
}

interface NumberAsked extends NumberWanted, Pick<PromptOptions, 'title' | 'message' | 'placeholder'> {
  value?: number | string
  /** The label of an extra button that returns 0 whatever the limits, e.g. "清零". */
  zero?: string
}

/** Asks for a number. Undefined if the user leaves the dialog. */
export async function askNumber(asked: NumberAsked): Promise<number | undefined> {
  const typed = await askTypedNumber(asked)
  return typed === undefined ? undefined : Number(typed)
}

/** The same. Returns the number as typed, e.g. "20.50". */
export async function askTypedNumber({ title, message, placeholder = '请输入数字', value, zero, ...wanted }: NumberAsked): Promise<string | undefined> {
  const check = (text: string) => {
    const fault = numberFault(text, wanted)
    if (fault) stop(fault)
  }
  const input = { value: String(value ?? ''), placeholder, keyboard: wanted.decimals ? 'decimal' : 'numeric' }
  const buttons = ['取消', ...(zero ? [zero] : []), '确定']
  const answer = await present<DialogAnswer>(DialogBox, { title, message, buttons, input, check })
  if (!answer?.index) return undefined
  return answer.index === buttons.length - 1 ? answer.value.trim() : '0'
}

/** The index of the choice. Undefined if the user leaves it. Sheets without a title have a button "取消". */
export async function actionSheet(choices: string[], { title }: { title?: string } = {}): Promise<number | undefined> {
  const items: PickerItem[] = choices.map((text, value) => ({ text, value }))
  const [chosen] = await pickItems(title ? items : [...items, { text: '取消' }], { title }) ?? []
  return chosen?.value as number | undefined
}
