import { closeToast, showToast } from 'vant'
import { present } from '../overlay'
import { Told, unexpected } from '../told'
import type { DialogAnswer } from './DialogBox.vue'

export type { DialogAnswer }

// Loaded with the first dialog, not with the app.
const DialogBox = () => import('./DialogBox.vue')
const SheetBox = () => import('./SheetBox.vue')

export function toast(text: unknown, duration = 2000): void {
  if (text) showToast({ message: String(text), wordBreak: 'break-word', duration })
}

/** Tells the user why it doesn't go on. The lines after it don't run. */
export function stop(text = unexpected, silent = false): never {
  if (!silent) toast(text)
  throw new Told(text, { text })
}

/** The state of a long action. With a `duration` of 0 it stays until the next one or `clearToast`. */
export function statusToast(message: string, kind: 'loading' | 'success' | 'fail' = 'loading', duration = 0): void {
  showToast({ message, type: kind, duration, closeOnClick: true })
}

/** Blocks the page behind it until the returned function is called. */
export function blockingToast(message = '加载中...'): () => void {
  const shown = showToast({ message, type: 'loading', duration: 0, forbidClick: true })
  return () => shown.close()
}

export const clearToast = (): void => closeToast(true)

export async function alert(message: string, title = '', button = '确定'): Promise<void> {
  await present<DialogAnswer>(DialogBox, { title, message, buttons: [button], closeOnOverlay: true })
}

/** An alert that the user has to confirm. */
export async function warn(message: string, title = '警告信息', button = '确认'): Promise<void> {
  await present<DialogAnswer>(DialogBox, { title, message, buttons: [button], warning: true })
}

/** True when the user confirms; leaving the dialog counts as "no". */
export async function confirm(message: string, title = '操作提示', [no, yes] = ['取消', '确认']): Promise<boolean> {
  const answer = await present<DialogAnswer>(DialogBox, { title, message, buttons: [no, yes] })
  return answer?.index === 1
}

export interface PromptOptions {
  title: string
  message?: string
  placeholder?: string
  value?: string
  numeric?: boolean
  /** In the order they stand; the first is the one that acts. */
  buttons?: string[]
  /** A refused answer keeps the dialog open; say why in a toast. */
  check?: (answer: DialogAnswer) => boolean | Promise<boolean>
}

/** Asks for one text. Undefined when the user leaves the dialog. */
export function prompt({ title, message, buttons = ['确定', '取消'], check, ...input }: PromptOptions): Promise<DialogAnswer | undefined> {
  return present(DialogBox, { title, message, buttons, primary: 0, input, check })
}

/** The index of the button chosen; undefined when cancelled. */
export function actionSheet(buttons: string[], { title = '', cancel = '取消' } = {}): Promise<number | undefined> {
  return present(SheetBox, { title, buttons, cancel })
}
