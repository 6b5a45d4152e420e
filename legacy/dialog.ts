import { choose } from '../platform/dialogs'
import { openWindows } from '../platform/page-window'

export interface DialogOptions {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  confirm?: () => void
  cancel?: () => void
  /** The address of a picture above the title. */
  icon?: string
  titleAlign?: 'center' | 'left'
  /** The alignment of long texts. */
  contentAlign?: 'center' | 'left'
  showCloseBtn?: boolean
  closeIcon?: string
  closeCallBack?: () => void
}

/** A dialog with one or two buttons. Only one is open at a time. */
export class Dialog {
  /** The open dialog's buttons, which identify it. */
  private buttons: readonly string[] = []

  async show({
    title = '提示', content, confirmText = '确定', cancelText = '取消', showCancel = true, confirm, cancel,
    icon, titleAlign, contentAlign = 'left', showCloseBtn, closeIcon, closeCallBack,
  }: DialogOptions): Promise<void> {
    this.hide()
    const answers = [...showCancel ? [{ name: cancelText, run: cancel }] : [], { name: confirmText, run: confirm }]
    const buttons = (this.buttons = answers.map(({ name }) => name))
    const chosen = await choose(content, title, buttons, {
      needsAnswer: true,
      icon,
      titleAlign: titleAlign === 'left' ? titleAlign : undefined,
      contentAlign: content.length < 16 ? 'center' : contentAlign,
      closeIcon: showCloseBtn ? closeIcon ?? true : undefined,
    })
    const act = chosen === undefined ? closeCallBack : answers[chosen]!.run
    if (this.buttons === buttons) act?.()
  }

  hide(): void {
    const { buttons } = this
    this.buttons = []
    openWindows.flatMap(({ overlays }) => overlays).find(({ props }) => props.buttons === buttons)?.finish()
  }
}
