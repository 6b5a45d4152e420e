import { dayOf, GetDateStr } from '../lib/dates'
import { pause } from '../lib/pause'
import { holds } from '../lib/values'
import { agrees, mayBe, ownerOf, recordsIn, wordsOf, type Listed } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import { partsOf, siblingOf } from '../records/table'
import { catalogue, type OperationName, type Params } from '../records/catalogue'
import type { ParamsOf } from '../records/catalogue/shapes'
import { allRows } from './all-rows'
import { ifGiven, type Ask } from './ask'
import { signedIn } from './user'
import { ownValue } from './own-storage'
import { standardHeaders, type Reply, type SendOptions } from './request'
import { agreed, createSaves, isEnough, type Way } from './saves'
import { localStorageUtils } from './storage'

/** The server's reply. If there was none, only the `ID` of the record that was found. */
export type Made = Partial<Reply> & { ID: number }

export interface MakeOptions extends SendOptions {
  /** Checks that run before anything is sent. */
  check?: () => Promise<unknown>
  /** Whom the record belongs to, if its parameters don't tell. */
  about?: Params
  /** The field with a document's state. An earlier save that only differs in it has made the same document. */
  state?: string
}
type Make<Name extends OperationName> = (params: ParamsOf<Name>, options?: MakeOptions) => Promise<Made>

/** The longest time that a save waits for the first look at the list. */
const patience = 2000

/**
 * The highest known ID of each operation's records, by sign-in, because another clinic counts its records anew. Not all lists
 * show the latest record among their first rows.
 */
const highest = new Map<string, number>()

/** Extra conditions for lists whose order doesn't put new records first. */
const narrowed: Partial<Record<OperationName, (sent: Params) => Params>> = {
  PatientList: ({ PatientName }) => ({ KeyWord: PatientName }),
  RegisterRecordList: () => ({ defaultregisterdate: 1 }),
}

interface Sent {
  params: Params
  /** The highest ID before the record was created, if known. */
  last?: number
  /** The day before, because clocks differ. Without `last`, records of earlier days don't count. */
  since?: string
  /** The organisation that it was created in. */
  OrgID?: number
}

/** Whether two tries have the same entries. The time of creation differs, and a reloaded form can contain numbers for typed texts. */
const isSame = (one: Params, other: Params) =>
  holds(one, { ...other, Createtime: one.Createtime }) && holds(other, { ...one, Createtime: other.Createtime })
/** The entries without what the form adds: the organisation, and the time when a visit's form was opened. */
const entered = (params: Params) => ({ ...params, OrgID: 0, RecordTime: dayOf(params.RecordTime) })

/**
 * Creates records, each of them once: `const make = newRecord('PatientTipsNew')` when the user begins, `await make(…)` to
 * save. The list is read when the user begins. If a save gets no reply, the list is read again and tells whether there is a
 * new record; if that may be the one but differs, the user decides. `owners`: what the record belongs to, if already known.
 */
export function createNewRecord(way: Way) {
  const read = (async (operation: OperationName, data: Params, options: SendOptions) => {
    const reply = await (way.request as Ask<object>)(operation, data, { ...options, quiet: true })
    return { ...reply, data: { items: recordsIn(reply.data) } }
  }) as Ask<object>

  return function newRecord<Name extends OperationName>(operation: Name, owners: Params = {}): Make<Name> {
    const key = `${localStorageUtils.getParam('MEMBER_TOKEN')} ${operation}`
    const described = import('./arrival').then(({ recordOf }) => recordOf(operation))
    let found: Listed | undefined
    /** The entries that were last sent from here. */
    let lastSent: Params = {}

    /** How the list is read: with the latest records first, if it has an order. */
    async function query(sent: Params = {}, OrgID = signedIn().CurrentOrgID) {
      const { fields, list } = await described
      const order = /\w+$/.exec(String(catalogue[list].data.sidx ?? ''))?.[0] ?? ''
      const params: Params = {
        ...(order && { sidx: order, sord: 'desc' }),
        ...(ofOrganisation.includes(list) && { OrgID }),
        // The owners as they were sent, because the user may have selected others since.
        ...Object.fromEntries(Object.entries({ ...owners, ...sent }).filter(([name]) => name in owners && (name === 'OrgID' || fields.includes(name)))),
        ...narrowed[list]?.(sent),
      }
      return { list, order, params }
    }
    const raise = (rows: readonly { ID: number }[]) => highest.set(key, Math.max(highest.get(key) ?? 0, ...rows.map(({ ID }) => ID)))
    const lookBefore = () => query().then(({ list, params }) => read(list, { ...params, page: 1, rows: 20 }))
      .then(({ data }) => Boolean(raise(recordsIn(data))), () => false)
    /** Whether the highest ID before the next save is known. */
    let isKnown = lookBefore()

    /** Adds what lists leave out: the record's other fields and its lines. */
    async function inFull(row: Listed, sent: Params, there: object): Promise<Listed> {
      const { info, list, lines = '' } = await described
      const field = lines.slice(0, -4)
      const [record, made] = await Promise.all([
        info && info !== list ? ifGiven(read(info, { ID: row.ID }, there)) : undefined,
        field in sent ? allRows(read, lines as OperationName, { [`${partsOf(operation).stem}ID`]: row.ID }, there) : undefined,
      ])
      return { ...row, ...recordsIn(record?.data)[0], ...(made && { [field]: made }) }
    }

    const save = createSaves<Sent>(way, async (sent) => {
      // The notes of an older build are only found in their organisation.
      const { params, last, since = '', OrgID } = Object.assign(sent, { OrgID: sent.OrgID ?? signedIn().CurrentOrgID })
      const there = { headers: { ...standardHeaders(), CurrentOrgID: String(OrgID) } }
      const { list, order, params: wanted } = await query(params, OrgID)
      const { fields, isCancelled } = await described
      // A record whose time the user has set earlier stands further down.
      const place = (row: Params, otherwise: string) => dayOf(row[order] || otherwise)
      const isBehind = (row: Params) => order !== '' && Number(row.ID) <= (last ?? Infinity) && place(row, '') < place(params, '~')
      const rows = await allRows(read, list, wanted, there, isBehind) as Listed[]
      const isOwn = (record: Listed) => !isCancelled(record) && mayBe(record, params, signedIn())
      const isNew = (row: Listed) => (last === undefined ? dayOf(row.Createtime || '~') >= since : row.ID > last)
      const newest = rows.filter((row) => isNew(row) && isOwn(row)).sort((a, b) => b.ID - a.ID).slice(0, 5)
      const own = (await Promise.all(newest.map((row) => inFull(row, params, there)))).filter(isOwn)
      found = last === undefined ? undefined : own.find((record) => agrees(record, params, fields))
      const isTheirs = (record: Listed) => agreed(`网络中断，没有收到回复。这是您刚才提交的吗？\n\n${wordsOf(record, params)}`, ['不是', '是'])
      if (!found && own[0] && await isTheirs(own[0])) found = own[0]
      // The next search only considers newer records, so that none counts for two saves.
      sent.last = raise(rows).get(key)
      isKnown = Promise.resolve(true)
      return Boolean(found)
    })

    return async function make(params: ParamsOf<Name>, { check, about, state = '', ...options }: MakeOptions = {}): Promise<Made> {
      const all: Params = { ...catalogue[operation].data, ...params }
      const reply = await save(operation, all, {
        ...options,
        // Other branches get records of their own, e.g. the same rent or shifts.
        note: ownValue<Sent>('saves', [operation, about ?? ownerOf(operation, { ...owners, ...all }, owners) ?? { OrgID: signedIn().CurrentOrgID }]),
        async prepare() {
          const inTime = Promise.race([isKnown, pause(patience)])
          const [hasLast] = await Promise.all([inTime, check?.()])
          lastSent = all
          return { params: all, last: hasLast ? highest.get(key) : undefined, since: GetDateStr(-1, dayOf(all.Createtime)), OrgID: signedIn().CurrentOrgID }
        },
        async isDone({ params: earlier }) {
          const isSameTry = [earlier, all].every((params) => isSame(params, lastSent))
          const isSubmitted = Number(earlier[state]) < Number(all[state]) && isSame({ ...earlier, [state]: all[state] }, all)
          // A colleague may have submitted it since.
          if (isSubmitted && holds(found!, { [state]: earlier[state] })) {
            await (way.request as Ask<object>)(siblingOf(operation, 'Update') as OperationName, { ID: found!.ID, OrgID: all.OrgID, [state]: all[state] })
          }
          // A document that is submitted needn't be saved as well.
          const now = Number(earlier[state]) > Number(all[state]) ? { ...all, [state]: earlier[state] } : all
          return isSameTry || isSubmitted || isEnough(wordsOf(found!, earlier), isSame(entered(earlier), entered(now)))
        },
      })
      const ID = (reply ?? found)?.ID ?? 0
      isKnown = ID ? Promise.resolve(Boolean(raise([{ ID }]))) : lookBefore()
      return { ...reply, ID }
    }
  }
}
