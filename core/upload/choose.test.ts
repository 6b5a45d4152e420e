/*
 * Checks the size limit of `chooseVideo`: a film one byte over it brings the alert and a second
 * choice, and one of exactly the limit is returned. A missing switch and a 0 both mean 10 MB.
 */
import { expect, test, vi } from 'vitest'
import { alert } from '../../platform/dialogs'
import { chooseFiles } from '../../platform/files'
import { stubStorage } from '../testing'
import { chooseVideo } from './choose'

vi.mock('../../platform/dialogs', () => ({ actionSheet: vi.fn(async () => 1), alert: vi.fn() }))
vi.mock('../../platform/files', () => ({ chooseFiles: vi.fn() }))
vi.mock('../../platform/camera', () => ({}))

test.each([[{}, 10], [{ videosize: 0 }, 10], [{ videosize: 50 }, 50]])('a clinic with the switches %j takes videos of up to %i MB', async (switches, megabytes) => {
  stubStorage().set('QueryFlag', JSON.stringify(switches))
  // Plain objects will do, because only the name and size are read.
  const [longer, longest] = [1, 0].map((more) => ({ name: 'film.mp4', size: megabytes * 1024 * 1024 + more }) as File)
  vi.mocked(chooseFiles).mockResolvedValueOnce([longer!]).mockResolvedValueOnce([longest!])
  expect(await chooseVideo()).toBe(longest)
  expect(alert).toHaveBeenLastCalledWith(`已超出最大限制${megabytes}M，请重新选择！`, '提示')
})
