/*
 * Checks that Dialog closes its own overlay and no other one on the page, even when hide is called
 * twice.
 */
import { expect, test, vi } from 'vitest'
import { present } from '../platform/overlay'
import { open, usePages } from '../platform/windows'
import { Dialog } from './dialog'

vi.mock('../platform/dialogs/DialogBox.vue', () => ({ default: {} }))

test('hiding the dialog leaves others open', async () => {
  usePages(async () => ({}))
  const { overlays, loaded } = open({ url: 'app/a/list', animation: 'none' })
  await loaded
  const [dialog, confirm] = [new Dialog(), vi.fn()]
  const answered = dialog.show({ content: '需要相机权限', confirm })
  await vi.waitFor(() => expect(overlays).toHaveLength(1))
  void present({ name: 'picker' })
  await vi.waitFor(() => expect(overlays).toHaveLength(2))
  dialog.hide()
  await answered
  expect(overlays.map((overlay) => overlay.open.value)).toEqual([false, true])
  // The first hide replaced the buttons array that identifies the dialog, so this call finds no
  // match and the picker stays open.
  dialog.hide()
  expect(overlays[1]!.open.value).toBe(true)
  expect(confirm).not.toHaveBeenCalled()
})
