/*
 * Tests the form uploads of ObjectStorage with a clock and a map of objects that the tests
 * control. The helper form asks the storage for credentials, signs a policy with them and builds
 * an upload that is accepted as it stands. The refusal tests then alter the form, the policy or
 * the time, and expect 403 or 400.
 */
import { createHmac } from 'node:crypto'
import { beforeEach, expect, test } from 'vitest'
import { ObjectStorage } from './object-storage'
import type { StoredFile } from './stored-files'

/**
 * The storage reads this variable through its callback, so a test moves the clock by assigning to
 * it.
 */
let now = new Date('2026-03-01T08:00:00Z')
let objects: Map<string, StoredFile>
let storage: ObjectStorage
beforeEach(() => {
  now = new Date('2026-03-01T08:00:00Z')
  objects = new Map()
  storage = new ObjectStorage(objects, () => now)
})

/**
 * Allows up to 1000 × 1024 × 1024 bytes.
 */
const range = ['content-length-range', 0, 1048576000]

/** A valid form, except for the given changes. */
function form({ key = 'tmp/anhe/20260301/1.png', conditions = [range] as unknown[], changes = {} as Record<string, string> } = {}) {
  const { AccessKeyId, AccessKeySecret, SecurityToken, Expiration } = storage.issueCredentials()
  const policy = Buffer.from(JSON.stringify({ expiration: Expiration, conditions })).toString('base64')
  // The signature covers the base64 text of the policy, not the JSON inside it.
  const signature = createHmac('sha1', AccessKeySecret).update(policy).digest('base64')
  // The changes come last and after signing, so they replace a field without updating the
  // signature.
  const fields = {
    key, policy, OSSAccessKeyId: AccessKeyId, success_action_status: '200', signature, 'x-oss-security-token': SecurityToken, ...changes,
  }
  const data = new FormData()
  for (const [name, value] of Object.entries(fields)) data.append(name, value)
  // Declared as image/jpeg, yet expected to be stored as image/png. Its four bytes are one more
  // than the limit of 3 in a refusal case.
  data.append('file', new File([new Uint8Array([137, 80, 78, 71])], 'a.png', { type: 'image/jpeg' }))
  return data
}

test('a signed upload is stored under its key, with the type of its file name', async () => {
  expect((await storage.upload(form())).status).toBe(200)
  expect(objects.get('tmp/anhe/20260301/1.png')).toMatchObject({ type: 'image/png' })
})

test.each([
  ['a signature of something else', { changes: { signature: 'AAAA' } }],
  ['an unknown key', { changes: { OSSAccessKeyId: 'STS.other' } }],
  ['another security token', { changes: { 'x-oss-security-token': 'x' } }],
  ['a file above the size that the policy allows', { conditions: [['content-length-range', 0, 3]] }],
  ['a key outside the folder that the policy allows', { conditions: [range, ['starts-with', '$key', 'tmp/other/']] }],
  ['a rule that the storage does not know', { conditions: [['ends-with', '$key', '.png']] }],
])('%s is refused', async (_what, options) => {
  const reply = await storage.upload(form(options))
  expect(reply.status).toBe(403)
  expect(await reply.text()).toContain('<Code>AccessDenied</Code>')
  expect(objects.size).toBe(0)
})

test('credentials expire after an hour', async () => {
  // Signed at 08:00:00 and uploaded at 09:00:01, one second after the hour is over.
  const late = form()
  now = new Date('2026-03-01T09:00:01Z')
  expect((await storage.upload(late)).status).toBe(403)
})

test.each(['../settings.json', '/etc/passwd', 'tmp//x.png', 'tmp/./x.png'])('the key "%s" is refused', async (key) => {
  // The form is signed correctly; the key is checked before the signature, hence 400 and not 403.
  expect((await storage.upload(form({ key }))).status).toBe(400)
})
