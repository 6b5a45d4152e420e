/*
 * Plants the storage of two older builds in a browser, then loads the app and checks that sign-in,
 * waiting picture, pending save and, where expected, the draft are taken over. The table of builds
 * drives one test per entry. The test process composes plain data, and a function running inside
 * the page encrypts it and writes it to localStorage and IndexedDB. This has to happen on the
 * app's own address before the app loads, since browser storage belongs to an origin. The demo
 * server gets the matching session and note row, so that phone and server agree.
 */
import dayjs from 'dayjs'
import type { Page } from '@playwright/test'
import type { Demo } from '../demo'
import { inSize } from '../records/stored-names'
import { startOn } from './support/opener'
import { press, top } from './support/screens'
import { button } from './support/sign-in'
import { expect, test } from './support/test'

/**
 * The same value goes into the phone's encrypted storage and into the server's sessions. If the
 * two differed, the app would start signed out.
 */
const token = 'e2b1c9f0-5d3a-4c17-8a64-0f9d7b2e6c31'
/**
 * Serves as draft, as unconfirmed save and as the row already on the server. The three have to be
 * equal for the repeated submission to be recognised.
 */
const memo = { TipTitle: '过敏', TipDetail: '对青霉素过敏', PatientID: 41 }

/** How builds name drafts, and the notes of saves. Add a build when that changes. */
const builds = [
  { build: 'the first build', draft: 'PatientTipsNew PatientID 41', isRestored: false, saves: '1 saves' },
  { build: 'the build of January 2027', draft: 'PatientTipsNew PatientID 41 author 2 author_text 林晓雯', isRestored: true, saves: ' saves' },
]

/**
 * What these builds leave on a phone, in their format. Don't adjust this to a newer build, which has to find what its users
 * have typed and photographed before the update.
 */
function leftOnPhone({ url, systemName }: Demo, { draft, saves }: typeof builds[number]) {
  const server = `${url}/clinic`
  // Owner of the encrypted notes: server, customer code and user. The last two must match
  // SaleCustomCode and the UserID in MEMBER below.
  const owner = `${server} anhe 2`
  const day = dayjs().format('YYYY-MM-DD')
  // The day is written twice, for the entry and for the whole. For example, noted('x', { a: 1 })
  // gives {"value":{"x":{"value":{"a":1},"day":…}},"day":…}.
  const noted = (name: string, value: object) => JSON.stringify({ value: { [name]: { value, day } }, day })
  // Both the key of the stored form and the name inside its parcel, so the two must stay the same
  // string.
  const picture = `${owner} 1810087204874`
  return {
    texts: {
      Formal_User: JSON.stringify({ ip: server, salecustomcode: 'anhe', customfullname: systemName }),
      RemoteHost: JSON.stringify({ appUrl: server }),
      SaleCustomCode: 'anhe',
      MEMBER: JSON.stringify({ UserID: 2, UserName: '林晓雯', OrgID: 1, OrgName: '安和口腔总院', CurrentOrgID: 1, CurrentOrgName: '安和口腔总院' }),
      ServerFile: JSON.stringify({ ServerMode: 0, ServerName: 'anhe', OssPath: `${url}/oss/` }),
    },
    secrets: {
      MEMBER_TOKEN: token,
      LoginData: JSON.stringify({ LoginName: 'doctor', PasswordSalt: '123456' }),
      [`own:${owner} 1 drafts`]: noted(draft, { TipTitle: { from: '', mine: memo.TipTitle }, TipDetail: { from: '', mine: memo.TipDetail } }),
      [`own:${owner} ${saves}`]: noted('PatientTipsNew PatientID 41', { params: memo, last: 0 }),
    },
    picture,
    parts: [
      {
        field: 'about',
        text: JSON.stringify({
          parcel: { name: picture, record: { FileName: '上传中', FileType: 0, FileNote: '戴牙后', PatientID: 41, ImageClass: 0 }, OrgID: 1 },
          suffix: '.png',
          uploads: [{ name: '20270512/1810087204708.png' }, { name: '20270512/1810087204708_m.jpg' }],
        }),
      },
      { field: 'file', text: 'original', file: { name: 'tooth.png', type: 'image/png' } },
      { field: 'upload', text: 'original', file: { name: 'blob', type: 'image/jpeg' } },
      { field: 'upload', text: 'small copy', file: { name: 'blob', type: 'image/jpeg' } },
    ],
  }
}

/** Stores it as that build does: encrypted, with a key that the browser keeps. */
const leave = (phone: Page, left: ReturnType<typeof leftOnPhone>) => phone.evaluate(async ({ texts, secrets, picture, parts }) => {
  const put = (database: string, table: string, name: string, value: unknown) => new Promise((resolve) => {
    const opening = indexedDB.open(database, 1)
    // Runs when the database is first created. Without the table, the transaction below would
    // throw.
    opening.onupgradeneeded = () => opening.result.createObjectStore(table)
    opening.onsuccess = () => {
      const writing = opening.result.transaction(table, 'readwrite')
      writing.objectStore(table).put(value, name)
      // Waits for the commit, not just for the request, because the test leaves this page right
      // afterwards.
      writing.oncomplete = resolve
    }
  })
  // The key can't be exported, but IndexedDB can still store the key object itself.
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const seal = async (text: string) => {
    // AES-GCM needs a fresh IV for each text, as one key encrypts them all.
    const iv = crypto.getRandomValues(new Uint8Array(12))
    return { iv, data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(text)) }
  }
  const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

  await put('vault', 'keys', 'main', key)
  Object.assign(localStorage, texts)
  for (const [name, text] of Object.entries(secrets)) {
    const { iv, data } = await seal(text)
    // The dot isn't a base64 character, so it separates the two parts clearly. The 12 bytes of the
    // IV take 16 characters before it.
    localStorage[`vault:${name}`] = `${base64(iv)}.${base64(new Uint8Array(data))}`
  }
  // Only the text is replaced by its encrypted content; field and file stay readable. Promise.all
  // keeps the order, so the original precedes the small copy.
  await put('kept-forms', 'forms', picture, await Promise.all(parts.map(async ({ text, ...part }) => ({ ...part, content: await seal(text) }))))
}, left)

for (const left of builds) test(`an update finds the sign-in, notes and waiting pictures of ${left.build}`, async ({ phone, demo }) => {
  const { archiveFiles, patientTips, sessions, uploads } = demo.clinic
  sessions.set(token, { userID: 2 })
  // The older build got no reply to this one.
  const saved = patientTips.add({ ...memo, CreateUser: 2 })
  // The app's address, but not the app.
  await phone.goto('/settings.json')
  await leave(phone, leftOnPhone(demo, left))

  await phone.goto('/')
  await expect(phone.getByText('林晓雯：您好！')).toBeVisible()
  await expect.poll(() => archiveFiles.rows.at(-1)).toMatchObject({ PatientID: 41, FileNote: '戴牙后' })
  const { FileName } = archiveFiles.rows.at(-1)!
  // A missing upload decodes to an empty string, so the comparison below fails with a readable
  // difference instead of an exception.
  const contents = [FileName, inSize(FileName, '_m')].map((name) => new TextDecoder().decode(uploads.get(name)?.bytes))
  expect(contents).toEqual(['original', 'small copy'])

  await startOn(phone, 'app/defaultlogics/note_registerAdd', { fliter: { PatientID: 41 } })
  const [title, detail] = [top(phone).getByRole('textbox').first(), top(phone).getByRole('textbox').last()]
  // The first build's draft key has no author part, and its draft isn't restored. The test then
  // types the same text, so both cases submit equal values.
  if (left.isRestored) await expect(phone.getByText('已恢复上次填写的内容')).toBeVisible()
  else {
    await title.fill(memo.TipTitle)
    await detail.fill(memo.TipDetail)
  }
  await expect(detail).toHaveValue(memo.TipDetail)
  await press(phone, '提交')
  await expect(phone.getByText('上次网络中断前提交的已经成功')).toBeVisible()
  await button(phone, '不提交').tap()
  await expect(phone.getByText('新建成功')).toBeVisible()
  // The submission was declined, so the row from the lost reply must still be the guest's only
  // one.
  expect(patientTips.rows.filter(({ PatientID }) => PatientID === 41)).toEqual([saved])

  // Makes the stored token useless, which brings up the password form. The password must come from
  // the older build's LoginData.
  sessions.clear()
  await startOn(phone, 'app/APPfirst')
  await expect(phone.getByPlaceholder('请输入密码')).toHaveValue('123456')
})
