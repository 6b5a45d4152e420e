import { choose } from '../platform/dialogs'
import { pauseWaiting } from '../platform/waiting'
import { agrees, mayBe, recordsIn, wordsOf, type Listed } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import { partsOf } from '../records/table'
import { catalogue, type OperationName, type Params } from '../records/catalogue'
import type { ParamsOf } from '../records/catalogue/shapes'
import { allRows } from './all-rows'
import { ifGiven, type Ask } from './ask'
import { signedIn } from './user'
import { ownStorage } from './own-storage'
import type { Reply, SendOptions } from './request'
import { createSaves, type Way } from './saves'
import { localStorageUtils } from './storage'

/** The server's reply. When none arrived, only what the record itself tells. */
export type Made = Partial<Reply> & { ID: number }

interface MakeOptions extends SendOptions {
  /** Checks that run before anything is sent. */
  first?: () => Promise<unknown>
}
type Make<Name extends OperationName> = (params: ParamsOf<Name>, options?: MakeOptions) => Promise<Made>

/** The longest time that a save waits for the first look at the list. */
const patience = 2000

/**
 * The latest record created with each operation, by sign-in, because another clinic counts its records anew. Not all lists show
 * it among their first rows.
 */
const latest = new Map<string, number>()

/** Extra conditions for lists whose order doesn't put new records first. */
const narrowed: Partial<Record<OperationName, (sent: Params) => Params>> = {
  PatientList: ({ PatientName }) => ({ KeyWord: PatientName }),
  RegisterRecordList: () => ({ defaultregisterdate: 1 }),
}

/**
 * Creates records, each of them once: `const make = newRecord('PatientTipsNew')` when the user begins, `await make(…)` to
 * save. The list is read when the user begins. If a save gets no reply, the list is read again and tells whether there is a
 * new record; if that may be the one but differs, the user decides. `whose`: what the record belongs to, if already known.
 */
export function createNewRecord({ request, ...way }: Way) {
  /** Makers whose last save may still arrive. A prompt that is opened again goes on with the same one. */
  const unheard = new Map<string, unknown>()
  let missed: (() => Promise<boolean>) | undefined
  const read = (async (operation: OperationName, data: Params) => {
    const reply = await (request as Ask<object>)(operation, data, { quiet: true })
    return { ...reply, data: { items: recordsIn(reply.data) } }
  }) as Ask<object>

  function newRecord<Name extends OperationName>(operation: Name, whose: Params = {}): Make<Name> {
    const key = JSON.stringify([operation, whose])
    if (unheard.has(key)) return unheard.get(key) as Make<Name>

    const latestKey = `${localStorageUtils.getParam('MEMBER_TOKEN')} ${operation}`
    const described = import('./arrival').then(({ recordOf }) => recordOf(operation))
    /** The save on its way, kept in case the phone ends the app. `last`: the highest `ID` before it, if known. */
    const underWay = ownStorage<{ sent: Params; last?: number }>(`new:${key}`)
    const kept = underWay.read()
    let { sent, last } = kept ?? { sent: {} as Params }
    let found: Listed | undefined

    /** How the list is read: with the latest records first, if it has an order. */
    async function asked() {
      const { fields, list } = await described
      const order = /\w+$/.exec(String(catalogue[list].data.sidx ?? ''))?.[0] ?? ''
      const params: Params = {
        ...(order && { sidx: order, sord: 'desc' }),
        ...(ofOrganisation.includes(list) && { OrgID: signedIn().CurrentOrgID }),
        ...Object.fromEntries(Object.entries(whose).filter(([name]) => name === 'OrgID' || fields.includes(name))),
        ...narrowed[list]?.(sent),
      }
      return { list, order, params }
    }
    const latestOf = (rows: readonly Listed[]) => Math.max(latest.get(latestKey) ?? 0, ...rows.map(({ ID }) => ID))
    const lookBefore = () => asked().then(({ list, params }) => read(list, { ...params, page: 1, rows: 20 }))
      .then(({ data }) => latestOf(recordsIn(data)), () => undefined)
    let before = lookBefore()

    /** Adds what lists leave out: the record's other fields and its lines. */
    async function inFull(row: Listed): Promise<Listed> {
      const { info, list, lines = '' } = await described
      const field = lines.slice(0, -4)
      const [record, made] = await Promise.all([
        info && info !== list ? ifGiven(read(info, { ID: row.ID })) : undefined,
        field in sent ? allRows(read, lines as OperationName, { [`${partsOf(operation).stem}ID`]: row.ID }) : undefined,
      ])
      return { ...row, ...recordsIn(record?.data)[0], ...(made && { [field]: made }) }
    }

    async function isTheirs(record: Listed): Promise<boolean> {
      const question = `网络中断，没有收到回复。这是您刚才提交的吗？\n\n${wordsOf(record, sent)}`
      return await choose(question, '操作提示', ['不是', '是'], { needsAnswer: true }).finally(pauseWaiting()) === 1
    }

    const { save, mayStillArrive, hasArrived } = createSaves({ request, ...way }, async () => {
      const { list, order, params } = await asked()
      // A record whose time the user has set earlier stands further down.
      const place = (row: Params, otherwise: string) => String(row[order] || otherwise).slice(0, 10)
      const isBehind = (row: Params) => order !== '' && Number(row.ID) <= (last ?? Infinity) && place(row, '') < place(sent, '~')
      const rows = await allRows(read, list, params, undefined, isBehind) as Listed[]
      const isOwn = (record: Listed) => mayBe(record, sent, signedIn())
      const newest = rows.filter((row) => row.ID > (last ?? 0) && isOwn(row)).sort((a, b) => b.ID - a.ID).slice(0, 5)
      const own = (await Promise.all(newest.map(inFull))).filter(isOwn)
      const { fields } = await described
      found = last === undefined ? undefined : own.find((record) => agrees(record, sent, fields))
      if (!found && own[0] && await isTheirs(own[0])) found = own[0]
      if (!found) before = Promise.resolve(last = Math.max(last ?? 0, latestOf(rows)))
    }, kept && (() => Boolean(found)))

    function note() {
      if (mayStillArrive()) return void unheard.set(key, make)
      unheard.delete(key)
      underWay.write(undefined)
    }
    if (kept) missed = () => hasArrived().finally(note)

    async function make(params: ParamsOf<Name>, { first, ...options }: MakeOptions = {}): Promise<Made> {
      const all = { ...catalogue[operation].data, ...params }
      const reply = await save(operation, all, () => Boolean(found), async () => {
        [sent, found] = [all, undefined]
        const inTime = Promise.race([before, new Promise<undefined>((resolve) => setTimeout(resolve, patience))])
        last = (await Promise.all([inTime, first?.()]))[0]
        underWay.write({ sent, last })
      }, options).finally(note)
      const ID = reply?.ID ?? found?.ID ?? 0
      if (ID) latest.set(latestKey, ID)
      before = ID ? Promise.resolve(ID) : lookBefore()
      return { ...reply, ID }
    }
    return make
  }

  return {
    newRecord,
    /** Whether the record has arrived whose save was under way when the phone ended the app. Undefined if there is none. */
    hasArrived: () => missed?.(),
  }
}
