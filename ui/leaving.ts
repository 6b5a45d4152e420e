import { usePage } from '../core/page'
import { confirm } from '../platform/dialogs'

/** Asks before what the user has entered is lost. */
export const mayLose = (): Promise<boolean> => confirm('填写的内容还没有提交，确定要离开吗？', '操作提示', ['继续填写', '离开'], 'no')

/** Leaving the page asks first as long as something that the user has entered would be lost. */
export function askBeforeLoss(isChanged: () => boolean, leave: () => unknown = usePage().close): void {
  usePage().onBack(async () => {
    if (!isChanged() || (await mayLose())) await leave()
  })
}
