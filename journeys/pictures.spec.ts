/*
 * Drives a patient's archive of pictures and documents in a phone browser and compares the screen
 * with the rows and stored files of the demo clinic. A file gets from the phone to the archive in
 * two steps: its bytes are uploaded first, then a record is created with ServiceRecordImageNew.
 * The tests use demo.faults to hold, lose or refuse one of the two, and then check that there is
 * one record for each file and no tile too many. Rows are live objects, so a test can change one
 * as a colleague would, or watch it change.
 */
import type { Page } from '@playwright/test'
import { uploadDirectory } from '../demo/stored-files'
import { inSize } from '../records/stored-names'
import { enterOn, startOn } from './support/opener'
import { addPicture } from './support/pictures'
import { expectSaved } from './support/saves'
import { field, onTop, press, row, title, top } from './support/screens'
import { signInButton } from './support/sign-in'
import { expect, narrowPhone, test, untilIdle } from './support/test'

/**
 * Only buttons directly inside a row count. Files that are still on their way are looked up
 * separately as .upload-tile, so a count of tiles is a count of finished files.
 */
const tiles = (phone: Page) => top(phone).locator('.file-row > button')
const picture = (phone: Page) => top(phone).getByAltText('图片', { exact: true })

test('a picture taken at a visit appears in the archive, where it can be replaced and deleted', async ({ phone, demo }) => {
  const { patients, visits, archiveFiles, uploads } = demo.clinic
  const { ID: PatientID } = patients.rows.find(({ PatientName }) => PatientName === '孟晚晴')!
  // The patient's last visit gets the picture, and the first one gets it later when it is edited.
  // The check of the move needs a patient with at least two visits.
  const visit = visits.rows.findLast((one) => one.PatientID === PatientID)!
  // Two decoys: one belongs to another patient, the other to this patient but to a lab order.
  // Neither may appear among the eight tiles below.
  archiveFiles.add({ PatientID: 1, FileName: 'other.jpg', FileNote: '别人的照片' })
  archiveFiles.add({ PatientID, ImageClass: 1, OutmadeID: 1, FileName: 'lab.jpg', FileNote: '义齿照片' })
  await enterOn(phone, demo, 'app/defaultlogics/ServiceRecord_Info', { fliter: { ID: visit.ID } }, 'doctor')
  await press(phone, '添加相关照片/文档')
  await press(phone, '确定')
  await expect(phone.getByText('请录入/拍摄图片或上传文档', { exact: true })).toBeVisible()

  // With a slow connection the user can describe the picture and continue while it uploads.
  const answer = demo.faults.hold('oss')
  await addPicture(phone, 'tooth.png')
  await field(phone, '图像说明').tap()
  await top(phone).getByRole('textbox').fill('左上7戴牙后')
  await press(phone, '确定')
  await press(phone, '确定')
  await expect(title(phone)).toHaveText('到店详情')
  // All bytes are sent, but the reply is still held. There must be no finished tile until answer()
  // lets the reply through.
  await expect(top(phone).getByRole('progressbar')).toContainText('100%')
  await expect(tiles(phone)).toHaveCount(0)
  answer()
  await expect(tiles(phone)).toHaveCount(1)
  // This is the row itself, not a snapshot. After the picture is replaced, taken.FileName gives
  // the new name, which is why the old one is copied into a variable before the retry.
  const taken = archiveFiles.rows.at(-1)!
  await expectSaved(demo, 'ServiceRecordImageNew', {
    archiveFiles: { PatientID, ServerRecordID: visit.ID, FileNote: '左上7戴牙后', FileName: taken.FileName, FileDirectory: taken.FileDirectory },
  })
  expect([...uploads.keys()]).toContain(taken.FileName)

  await startOn(phone, 'app/defaultlogics/ImageAndDoc', { PatientID, titlenav: '孟晚晴' })
  // Seven files from the demo data and the new one. Deleting the new one at the end brings the
  // count back to 7.
  await expect(tiles(phone)).toHaveCount(8)
  await expect(top(phone).getByText(/别人的照片|义齿照片/)).toHaveCount(0)
  await tiles(phone).filter({ hasText: '左上7戴牙后' }).tap()
  // An image that fails to load has a natural width of 0, so this proves that the stored bytes
  // were fetched and decoded, not just that the element is there.
  await expect(picture(phone)).toHaveJSProperty('naturalWidth', 300)
  await expect(top(phone).getByText(visit.RecordTime.slice(0, 16))).toBeVisible()

  await press(phone, '编辑')
  const first = visits.rows.find((one) => one.PatientID === PatientID)!
  // A visit with DoctorID 0 must still be offered in the list from which the user selects another
  // visit.
  first.DoctorID = 0
  await field(phone, '重选').tap()
  await row(phone, first.RecordTime.slice(0, 16)).tap()
  await press(phone, '删除图片')
  await phone.getByRole('button', { name: '确认' }).tap()
  // The connection is cut before the picture is chosen, so that the upload fails and the form has
  // to refuse to be submitted.
  demo.faults.unreachable('oss')
  await addPicture(phone, 'sharper.png')
  await expect(top(phone).getByText('上传失败！')).toBeVisible()
  await press(phone, '提交')
  await expect(phone.getByText('有文件上传失败，请重新上传或移除')).toBeVisible()
  // The back key doesn't discard the new picture, and the old one is still there.
  await phone.goBack()
  await phone.getByRole('button', { name: '继续填写' }).tap()
  demo.faults.clear()
  const old = taken.FileName
  expect([...uploads.keys()]).toContain(old)
  await press(phone, /点击重试/)
  await expect(picture(phone)).toBeVisible()
  await press(phone, '提交')
  await expect(title(phone)).toHaveText('图像与文档详情')
  await expectSaved(demo, 'ServiceRecordImageUpdate', { archiveFiles: { ID: taken.ID, FileName: taken.FileName, ServerRecordID: first.ID } })
  await expect(top(phone).getByText(first.RecordTime.slice(0, 16))).toBeVisible()
  expect(taken.FileName).not.toBe(old)
  // The old file may be removed a moment after the details are shown, so this is polled. It must
  // not go earlier: until the record points to the new file, the old one is still in use.
  await expect.poll(() => [...uploads.keys()].includes(old)).toBe(false)

  demo.faults.refuse('ServiceRecordImageDelete', '002', '您无权限进行此操作！')
  await press(phone, '删除')
  await phone.getByRole('button', { name: '确认' }).tap()
  await expect(phone.getByText('您无权限进行此操作！')).toBeVisible()
  demo.faults.clear()
  await press(phone, '删除')
  await phone.getByRole('button', { name: '确认' }).tap()
  await expect(tiles(phone)).toHaveCount(7)
})

test('the archive shows a document without a note and one without a time', async ({ phone, demo }) => {
  const PatientID = 41
  // With an empty time the record can't be placed by date, but it must still be listed.
  demo.clinic.archiveFiles.add({ PatientID, FileName: 'old.jpg', FileNote: '旧片', Createtime: '' })
  await enterOn(phone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID })
  await press(phone, '添加图像或文档')
  // The wait starts before the tap and is awaited after it. Otherwise the chooser could open
  // before anyone listens.
  const chooser = phone.waitForEvent('filechooser')
  await press(phone, '上传文档')
  await (await chooser).setFiles({ name: '检查报告.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
  await expect(top(phone).getByText('检查报告.pdf')).toBeVisible()
  await press(phone, '提交')
  await expect(tiles(phone)).toHaveCount(2)
  // The document is shown under its file name, but that name isn't written into the note, which
  // stays empty.
  expect(demo.clinic.archiveFiles.rows.at(-1)).toMatchObject({ FileType: 1, FileNote: '' })
  await expect(top(phone).getByText('旧片')).toBeVisible()
})

test("a picture on the clinic's server can be enlarged after the user has renewed their sign-in over its page", async ({ phone, demo }) => {
  const { archiveFiles, sessions, storage, uploads } = demo.clinic
  storage.ServerMode = 1
  // Older names can contain commas.
  const [name] = [...uploads.keys()].filter((name) => name.endsWith('xray.jpg'))
  // The bytes of an existing picture are stored again under the name with a comma, once for each
  // of two sizes. The record below holds only the plain name and the directory, so the app has to
  // derive the sized names itself.
  for (const size of ['_m', '_o'] as const) uploads.set(uploadDirectory + inSize('术前,左.jpg', size), uploads.get(name!)!)
  archiveFiles.add({ PatientID: 41, FileName: '术前,左.jpg', FileDirectory: uploadDirectory })
  await enterOn(phone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
  await tiles(phone).tap()
  await expect(picture(phone)).not.toHaveJSProperty('naturalWidth', 0)
  // The picture's page is already open when the session ends. The next step needs a sign-in, and
  // afterwards the page underneath must still be able to load the enlarged picture.
  sessions.clear()
  await press(phone, '编辑')
  await signInButton(phone).tap()
  await expect(title(phone)).toHaveText('编辑图像与文档')
  await phone.goBack()
  await press(phone, '图片')
  await expect(phone.locator('.picture-room img')).not.toHaveJSProperty('naturalWidth', 0)
})

test('a picture taken offline is uploaded once, even if the app is closed in between', async ({ phone, demo }) => {
  // A function, so that each check filters the current rows again.
  const mine = () => demo.clinic.archiveFiles.rows.filter(({ PatientID }) => PatientID === 41)
  await enterOn(phone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 }, 'doctor')
  await expect(phone.getByText('无内容')).toBeVisible()
  await press(phone, '添加图像或文档')
  demo.faults.unreachable('oss')
  await addPicture(phone, 'tooth.png')
  await press(phone, '提交')
  const coming = top(phone).locator('.upload-tile')
  await expect(coming.getByText('上传失败！')).toBeVisible()
  await expect(phone.getByText('无内容')).toHaveCount(0)

  // The reply to the record is lost, too.
  demo.faults.clear()
  demo.faults.loseAnswer('ServiceRecordImageNew')
  await startOn(phone, 'app/main')
  await expect.poll(() => mine().length).toBe(1)
  demo.faults.clear()
  // The second start finds a file whose record was created without the app knowing. It has to look
  // for the record instead of creating another, so the count stays at 1.
  await startOn(phone, 'app/main')
  await expect.poll(() => demo.sent('ServiceRecordImageList').length).toBeGreaterThan(1)
  await startOn(phone, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
  await expect(tiles(phone)).toHaveCount(1)
  await expect(coming).toHaveCount(0)
  expect(mine()).toHaveLength(1)
  const { FileName } = mine()[0]!
  expect([...demo.clinic.uploads.keys()]).toEqual(expect.arrayContaining([FileName, inSize(FileName, '_m')]))

  // The record was created although there was no reply. Deleting the upload deletes it, too.
  await press(phone, '添加图像或文档')
  // Two separate holds let the test stop after the file is stored and again after the record is
  // requested.
  const [upload, record] = [demo.faults.hold('oss'), demo.faults.hold('ServiceRecordImageNew')]
  demo.faults.loseAnswer('ServiceRecordImageNew')
  await addPicture(phone, 'wrong.png')
  await press(phone, '提交')
  await expect(coming).toHaveCount(1)
  // Counted while the file is still held. The record is only requested once the file is stored, so
  // exactly one more request must follow.
  const before = demo.sent('ServiceRecordImageNew').length
  upload()
  await expect.poll(() => demo.sent('ServiceRecordImageNew').length).toBe(before + 1)
  // The list is cut off before the reply to the record is released and lost. The app then can't
  // find out whether the record exists, and must refuse to drop the upload.
  demo.faults.unreachable('ServiceRecordImageList')
  record()
  await expect(coming.getByText('上传失败！')).toBeVisible()
  await press(phone, '取消上传')
  await phone.getByRole('button', { name: '确认' }).tap()
  await expect(phone.getByText(/还不知道是否已经上传/)).toBeVisible()
  demo.faults.clear()
  await press(phone, '取消上传')
  await phone.getByRole('button', { name: '确认' }).tap()
  await expect(coming).toHaveCount(0)
  expect(mine()).toHaveLength(1)

  // A file that is discarded while the app looks for its record gets none.
  await press(phone, '添加图像或文档')
  const [stored, found] = [demo.faults.hold('oss'), demo.faults.hold('ServiceRecordImageList')]
  await addPicture(phone, 'wrong.png')
  await press(phone, '提交')
  await expect(coming).toHaveCount(1)
  // The discard has to happen while the look for the record is under way, so the test waits for
  // one more list request than before.
  const looks = demo.sent('ServiceRecordImageList').length
  stored()
  await expect.poll(() => demo.sent('ServiceRecordImageList').length).toBeGreaterThan(looks)
  await press(phone, '取消上传')
  await phone.getByRole('button', { name: '确认' }).tap()
  await expect(coming).toHaveCount(0)
  found()
  // That no record is created can only be checked after all pending work has ended.
  await untilIdle(phone)
  expect(mine()).toHaveLength(1)

  // Once the connection is back, the upload continues without the user.
  await phone.clock.install()
  // The page is opened after the clock is installed, so its retry timer runs on the test's clock
  // and the 20 seconds below pass at once.
  await startOn(phone, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
  await press(phone, '添加图像或文档')
  demo.faults.unreachable('oss')
  await addPicture(phone, 'next.png')
  await press(phone, '提交')
  await expect(coming.getByText('上传失败！')).toBeVisible()
  demo.faults.clear()
  demo.faults.loseAnswer('ServiceRecordImageNew')
  await phone.clock.fastForward(20_000)
  await expect(tiles(phone)).toHaveCount(2)
})

test.describe('on a narrow phone', () => {
  test.use(narrowPhone)

  test('a long archive keeps its place while the user edits a file', async ({ phone, demo }) => {
    const { archiveFiles } = demo.clinic
    for (let at = 0; at < 80; at++) {
      // Spreads 80 files over four months and four days each, five to a day. For example, at = 47
      // gives month 1 + 2 = 03 and day 10 + 1 = 11, so 2026-03-11.
      const Createtime = `2026-0${1 + Math.floor(at / 20)}-${10 + Math.floor((at % 20) / 5)} 10:00:00`
      archiveFiles.add({ PatientID: 41, FileType: 1, FileName: `report${at}.pdf`, FileNote: `报告${at}`, Createtime })
    }
    await enterOn(phone, demo, 'app/defaultlogics/ImageAndDoc', { PatientID: 41 })
    const deep = tiles(phone).filter({ hasText: /^report20报告20$/ })
    // The list grows while it is scrolled, so one jump to the end isn't enough. The jump is
    // repeated until the tile exists.
    await expect(async () => {
      await top(phone).locator('.page-content').evaluate((list) => list.scrollTo(0, list.scrollHeight))
      expect(await deep.count()).toBe(1)
    }).toPass({ intervals: [50] })
    await deep.scrollIntoViewIfNeeded()
    // Measures the distance from the top of the screen. It is rounded so that fractions of a pixel
    // don't count as a move.
    const place = () => deep.evaluate((tile) => Math.round(tile.getBoundingClientRect().top))
    const before = await place()
    await deep.tap()
    await press(phone, '编辑')
    await expect(title(phone)).toHaveText('编辑图像与文档')
    await field(phone, '备注').tap()
    await top(phone).getByRole('textbox').fill('已核对')
    await press(phone, '确定')
    await press(phone, '提交')
    await expect(onTop(phone, '编辑')).toBeVisible()
    await phone.goBack()
    await expect(title(phone)).toHaveText('客人图像及文档')
    await expect.poll(place).toBe(before)
  })
})
