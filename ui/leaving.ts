import { usePage } from '../core/page'
import { confirm } from '../platform/dialogs'

/** Asks whether to discard what the user has entered. */
export const mayLose = (): Promise<boolean> => confirm('填写的内容还没有提交，确定要离开吗？', '操作提示', ['继续填写', '离开'], 'no')

/**
 * Asks before the user leaves the page, if `isChanged` says that something would be lost. Until then the page isn't reloaded
 * under their hands.
 */
export function askBeforeLoss(isChanged: () => boolean, leave: () => unknown = usePage().close): void {
  const { onBack, usedWhile } = usePage()
  usedWhile(isChanged)
  onBack(async () => {
    if (!isChanged() || (await mayLose())) await leave()
  })
}
