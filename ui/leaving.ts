import { confirm } from '../platform/dialogs'

/** Asks before what the user has entered is lost. */
export const mayLose = (): Promise<boolean> => confirm('填写的内容还没有提交，确定要离开吗？', '操作提示', ['继续填写', '离开'])
