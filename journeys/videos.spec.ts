/*
 * Works through the clinic's video pages on a phone: uploading, renaming, playing and deleting a
 * video, handing one to another app, and watching read-only ones. The uploads share one film read
 * from disk, since playback needs real content. Where something is saved, the clinic's rows and
 * the requests it received are compared with what was entered on the page.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { enterOn, startOn } from './support/opener'
import { expectSaved } from './support/saves'
import { choose, field, onTop, press, title, top } from './support/screens'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

const film = readFileSync('demo/seed/film.mp4')
/**
 * A position above zero proves that the film is running; the element alone would also be there for
 * a film that never starts.
 */
const plays = (phone: Page) => expect.poll(() => top(phone).locator('video').first().evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)

async function take(phone: Page, name: string, buffer: Buffer) {
  // Waits for the chooser before the tap that opens it, or the event could be missed. The file's
  // type is the same for any name, so floss.mov and floss.mp4 differ only in their names.
  const chooser = phone.waitForEvent('filechooser')
  await button(phone, '从手机相册选择').tap()
  await (await chooser).setFiles({ name, mimeType: 'video/mp4', buffer })
}

test("a video is added to the clinic's library, renamed and deleted", async ({ phone, demo }) => {
  const { videos, uploads } = demo.clinic
  demo.clinic.queryFlag.videosize = 1
  await enterOn(phone, demo, 'app/video/video_List')
  await expect(onTop(phone, '拔牙后注意事项')).toBeVisible()
  await expect(onTop(phone, /正确刷牙方法|手机建档/)).toHaveCount(0)
  await expect(top(phone).locator('img')).toHaveCount(2)
  // A picture that failed to load would have a natural width of 0.
  await expect(top(phone).locator('img').first()).toHaveJSProperty('naturalWidth', 266)

  await press(phone, '上传视频')
  await press(phone, '选取视频类别')
  await choose(phone, '口腔护理')
  await press(phone, '确定')
  await expect(phone.getByText('请输入视频名称！')).toBeVisible()
  await field(phone, '视频名称').getByRole('textbox').fill('牙线的用法')
  await press(phone, '确定')
  await expect(phone.getByText('请上传视频！')).toBeVisible()

  await top(phone).getByText('添加视频').tap()
  // With videosize set to 1, the limit is 1M = 1048576 bytes. This file has 1048577, one byte too
  // many.
  await take(phone, 'long.mp4', Buffer.alloc(1024 * 1024 + 1))
  await expect(phone.getByText('已超出最大限制1M，请重新选择！')).toBeVisible()
  await button(phone, '确定').last().tap()
  await take(phone, 'floss.mov', film)
  await expect(phone.getByText('请选择.mp4的视频！')).toBeVisible()
  // Holds back the reply to the upload so that the progress bar stays at 100% long enough to be
  // seen. It must be in place before the file is chosen.
  const answer = demo.faults.hold('oss')
  await top(phone).getByText('添加视频').tap()
  await take(phone, 'floss.mp4', film)
  await expect(top(phone).getByRole('progressbar')).toContainText('100%')
  answer()
  await expect(field(phone, 'floss')).toBeVisible()
  await press(phone, '确定')
  await expect(title(phone)).toHaveText('沟通视频')
  // The clinic generates the file's name and directory, so the expected record takes them from the
  // row itself. The checks below compare the name with a pattern and with the stored uploads.
  const added = videos.rows.at(-1)!
  await expectSaved(demo, 'VideoNew', {
    videos: { VideoClass: '口腔护理', VideoName: '牙线的用法', FileName: added.FileName, FileSize: film.length, FileDirectory: added.FileDirectory },
  })
  expect(added.FileName).toMatch(/^videotmp\/anhe\/\d{8}\/\d+\.mp4$/)
  expect([...uploads.keys()]).toContain(added.FileName)

  await top(phone).getByText('口腔护理').tap()
  await press(phone, '牙线的用法')
  // The film must be running first: a video that never started is paused too, and the check after
  // the system player is chosen would prove nothing.
  await plays(phone)
  await press(phone, '播放')
  await choose(phone, '系统播放器')
  await expect(top(phone).locator('video')).toHaveJSProperty('paused', true)
  await field(phone, '视频名称').getByRole('textbox').fill('怎样用牙线')
  await press(phone, '确定')
  await expectSaved(demo, 'VideoUpdate', { videos: { ID: added.ID, VideoName: '怎样用牙线' } })
  await press(phone, '怎样用牙线')
  await press(phone, '删除')
  await button(phone, '确认').tap()
  await expect(onTop(phone, '正确刷牙方法')).toBeVisible()
  await expect(onTop(phone, '怎样用牙线')).toHaveCount(0)
  await expectSaved(demo, 'VideoDelete', { videos: { ID: added.ID, deleted: true } })
})

test("another app gets a video of the clinic's server as a file, not its address with the session token", async ({ phone, demo }) => {
  demo.clinic.storage.ServerMode = 1
  await enterOn(phone, demo, 'app/video/video')
  await top(phone).getByText('添加视频').tap()
  await take(phone, 'floss.mp4', film)
  await press(phone, '播放')
  const download = phone.waitForEvent('download')
  await choose(phone, '系统播放器')
  expect([(await download).suggestedFilename(), (await download).url()]).toEqual(['floss.mp4', expect.stringMatching(/^blob:/)])
})

test('teaching videos are read-only, and need a confirmation to play over mobile data', async ({ phone, demo }) => {
  // Runs before the page's own scripts at each load, so it has to be added before the app is
  // opened.
  await phone.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { type: 'cellular' } }))
  await enterOn(phone, demo, 'app/video/video_List', { pageSeton: 3 })
  await top(phone).getByText('预约部分', { exact: true }).tap()
  await press(phone, '1，手机预约')
  await button(phone, '取消').tap()
  await expect(field(phone, '视频类别').getByRole('textbox')).toHaveValue('预约部分')
  await expect(onTop(phone, /确定|删除/)).toHaveCount(0)
  expect(await top(phone).locator('video').evaluate((video: HTMLVideoElement) => video.paused)).toBe(true)

  await startOn(phone, 'app/video/PlusVideoPlayer', { videoData: { label: 'clip.mp4', FileShowUrl: '/oss/videotmp/anhe/1.mp4' } })
  await expect(phone.getByText('当前网络非WiFi，确定预览吗？')).toBeVisible()
  await button(phone, '确认').tap()
  // The title is the label without its extension: clip.mp4 becomes clip.
  await expect(title(phone)).toHaveText('clip')
  await plays(phone)

  await startOn(phone, 'app/video/video_play')
  await expect(top(phone).locator('video[poster]')).toHaveCount(2)
})
