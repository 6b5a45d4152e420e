import { computed, shallowReactive, watch } from 'vue'
import { allRows } from '../../core/all-rows'
import { ask, ifGiven } from '../../core/ask'
import { signedIn } from '../../core/user'
import { ownerKey } from '../../core/own-storage'
import { NoAnswer } from '../../core/request'
import { fileHeaders } from '../../core/stored-files'
import { isAwaited } from '../../core/storage'
import { startTransfer, type OwnTransfer, type Stored } from '../../core/upload'
import { looseEq } from '../../lib/values'
import { onForeground } from '../../platform/app'
import { complain, confirmDeletion, stop } from '../../platform/dialogs'
import { keptForms } from '../../platform/kept-forms'
import { isHandled } from '../../platform/handled'
import { showWaiting } from '../../platform/waiting'
import type { Params } from '../../records/catalogue'
import { fileOf } from '../../records/stored-names'

/** An archive record whose file is still uploading. */
interface Parcel {
  /** The name in the phone's storage. */
  name: string
  record: Params
  OrgID: number
  /** The file's name in the store. Set once the request for the record has been sent. */
  sent?: string
  /** Whether it is stored on the phone until the upload is complete. */
  isKept?: boolean
}

/**
 * New pictures and documents that upload in the background. They appear in their archive at once and continue after a lost
 * connection or a restart of the app.
 */
const outbox = shallowReactive<OwnTransfer[]>([])
const parcelOf = ({ place }: OwnTransfer) => place as Parcel

const isOwn = (name: string) => name.startsWith(ownerKey())

const forget = async ({ isKept, name }: Parcel) => void (isKept && await keptForms.drop(name).catch(() => {}))

/** Prevents two tabs from handling the same file at the same time. */
const alone = <Result>(name: string, work: () => Promise<Result>): Promise<Result> =>
  'locks' in navigator ? navigator.locks.request(name, work) as Promise<Result> : work()

const optionsOf = ({ record, OrgID }: Parcel) => ({ headers: { ...fileHeaders(record), CurrentOrgID: String(OrgID) }, quiet: true })

/** Finds the record by its file, whose name is unique. The server may add to the name. */
async function findRecord(parcel: Parcel, Filename: string) {
  const { PatientID, OutmadeID, ImageClass } = parcel.record
  const looking = allRows(ask, 'ServiceRecordImageList', { PatientID, OutmadeID, ImageClass, sidx: 'Createtime', sord: 'desc' }, optionsOf(parcel))
  // Without the right to read the archive, the record is sent only once, because duplicates couldn't be detected.
  const known = await (parcel.sent ? looking : ifGiven(looking))
  return known?.find(({ FileName }) => FileName?.includes(fileOf(Filename).label))
}

/** Creates the record for a stored file, unless an earlier attempt has succeeded. */
const make = (parcel: Parcel) => ({ Filename, FileDirectory }: Stored) => alone(parcel.name, async () => {
  if (!await findRecord(parcel, Filename)) {
    // The user may have discarded the file during the search.
    if (!outbox.some((transfer) => parcelOf(transfer) === parcel)) return
    parcel.sent = Filename
    await ask('ServiceRecordImageNew', { ...parcel.record, FileName: Filename, FileDirectory }, { ...optionsOf(parcel), timeout: 30_000 }).catch(async (error: unknown) => {
      if (error instanceof NoAnswer && await findRecord(parcel, Filename)) return
      // Tells the user here, because they have left the page.
      if (isHandled(error) && !(error instanceof NoAnswer)) complain(error.text)
      throw error
    })
  }
  await forget(parcel)
})

/** Resolves when the phone has stored the file, so that the user can continue. The upload follows in the background. */
export async function sendLater(transfer: OwnTransfer, record: Params): Promise<void> {
  const parcel: Parcel = { name: ownerKey() + Date.now(), record, OrgID: signedIn().CurrentOrgID }
  transfer.moveTo(outbox, { save: make(parcel), place: parcel })
  // Uploads the file even if the phone has no space to store it.
  await keepOnPhone(transfer, parcel).catch(() => {})
}

async function keepOnPhone(transfer: OwnTransfer, parcel: Parcel) {
  const { uploads, suffix } = await transfer.parts()
  const form = new FormData()
  form.append('about', JSON.stringify({ parcel, suffix, uploads: uploads.map(({ name, isDocument }) => ({ name, isDocument })) }))
  form.append('file', transfer.file)
  for (const { content } of uploads) form.append('upload', content)
  parcel.isKept = await keptForms.keep(parcel.name, form)
  if (!outbox.includes(transfer)) await forget(parcel)
}

/** Resumes the user's uploads from earlier runs of the app. Those of other users are kept for a month. */
export async function resumeOutbox(): Promise<void> {
  tryAgain()
  const known = new Set(outbox.map((transfer) => parcelOf(transfer).name))
  for (const name of await keptForms.names()) {
    if (!isOwn(name)) {
      if (!isAwaited(Number(name.split(' ').at(-1)))) await keptForms.drop(name)
      continue
    }
    const form = known.has(name) ? undefined : await keptForms.read(name)
    if (!form) continue
    const { parcel, suffix, uploads } = JSON.parse(String(form.get('about')))
    parcel.isKept = true
    const contents = form.getAll('upload') as File[]
    const parts = { suffix, uploads: contents.map((content, at) => ({ content, ...uploads[at] })) }
    startTransfer(outbox, { file: form.get('file') as File, prepare: async () => parts, save: make(parcel), place: parcel })
  }
}

const tryAgain = () => outbox.forEach((transfer) => transfer.again())
addEventListener('online', tryAgain)
onForeground(tryAgain)
// Retries every 20 seconds, because no event announces a better connection.
setInterval(() => outbox.forEach((transfer) => transfer.isRefused || transfer.again()), 20_000)

/** Deletes the record if the server has already created it. Stops if there is no connection to find out. */
async function takeBack(parcel: Parcel) {
  const made = await ifGiven(findRecord(parcel, parcel.sent!)).catch(() => stop('网络不通，还不知道是否已经上传，请联网后再删除'))
  if (made) await ask('ServiceRecordImageDelete', { ID: made.ID }, { headers: optionsOf(parcel).headers })
}

export async function discard(transfer: OwnTransfer): Promise<void> {
  if (!(await confirmDeletion(`确定要删除本${transfer.picture ? '图片' : '文件'}吗?`))) return
  const parcel = parcelOf(transfer)
  if (parcel.sent) await alone(parcel.name, () => takeBack(parcel)).finally(showWaiting('加载中...'))
  transfer.giveUp()
  await forget(parcel)
}

/** The warning about unfinished uploads before a sign-out. Empty if there are none. */
export async function leftBehind(): Promise<string> {
  const kept = (await keptForms.names()).filter(isOwn).length
  const lost = outbox.filter((transfer) => !parcelOf(transfer).isKept).length
  if (!kept && !lost) return ''
  return `还有${kept + lost}个文件没有上传完，${lost ? '现在退出会丢失' : '退出后要等您在这部手机上重新登录，才会继续上传'}。`
}

/** The uploads for a guest, visit or lab order. `arrived` runs after each one that is complete. */
export function useComing(of: Params, arrived: () => unknown) {
  const coming = computed(() => outbox.filter((transfer) =>
    Object.entries(of).every(([name, value]) => looseEq(parcelOf(transfer).record[name], value))))
  watch(() => coming.value.length, (now, before) => now < before && void arrived())
  return coming
}
