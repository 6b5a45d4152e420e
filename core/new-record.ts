import { choose } from '../platform/dialogs'
import { pauseWaiting } from '../platform/waiting'
import { agrees, mayBe, recordsIn, wordsOf, type Listed } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import { allRows } from './all-rows'
import { ifGiven, type Ask } from './ask'
import type { Catalogue, OperationName, Params } from './catalogue'
import type { ParamsOf } from './catalogue/shapes'
import { signedIn } from './member'
import { ownStorage } from './own-storage'
import type { Reply, SendOptions } from './request'
import { createSaves, type Way } from './saves'

/** The server's reply, or as much of it as the record itself tells. */
export type Made = Partial<Reply> & { ID: number }

interface MakeOptions extends SendOptions {
  /** What has to be made sure before anything is sent. */
  first?: () => Promise<unknown>
}
type Make<Name extends OperationName> = (params: ParamsOf<Name>, options?: MakeOptions) => Promise<Made>

/** Nobody waits longer to learn what was there before. */
const patience = 2000

/** What narrows lists whose order doesn't tell the latest: one has none, the other's begins anew each day. */
const narrowed: Partial<Record<OperationName, (sent: Params) => Params>> = {
  PatientList: ({ PatientName }) => ({ KeyWord: PatientName }),
  RegisterRecordList: () => ({ defaultregisterdate: 1 }),
}

const latestOf = (rows: readonly Listed[]) => Math.max(0, ...rows.map(({ ID }) => ID))

/**
 * Makes new records, each once: `const make = newRecord('PatientTipsNew')` when the user begins, `await make(…)` when he is
 * done. What was there before is looked up while he types. When no answer comes, the list tells whether the record has
 * arrived, or else the user does; then it goes on as if the server had answered. `whose`: what the list is to be asked for,
 * as the guest, where he is known by then.
 */
export function createNewRecord({ request, catalogue, ...way }: Way & { catalogue: Catalogue }) {
  /**
   * Makers whose last record went out without an answer. A page opened meanwhile gets the same one, which knows what
   * the list held before that record.
   */
  const unheard = new Map<string, unknown>()
  let missed: (() => Promise<boolean>) | undefined
  const read = ((operation: OperationName, data: Params) => (request as Ask<object>)(operation, data, { quiet: true, silent: true, only: true })
    .then((reply) => ({ ...reply, data: { items: recordsIn(reply.data) } }))) as Ask

  function newRecord<Name extends OperationName>(operation: Name, whose: Params = {}): Make<Name> {
    const key = JSON.stringify([operation, whose])
    if (unheard.has(key)) return unheard.get(key) as Make<Name>

    const described = import('./arrival').then(({ madeBy }) => madeBy(operation))
    /** Outlives the app until it is known what became of it. */
    const underWay = ownStorage<{ sent: Params; last?: number }>(`new:${key}`)
    const kept = underWay.read()
    /** What was sent last, and the record that it made where no answer told. */
    let sent: Params = kept?.sent ?? {}
    let found: Listed | undefined
    /** The highest `ID` there was before; undefined where nobody knows. */
    let last = kept?.last

    /** The latest records first, as far as the list has an order, down to where the sent one would stand. */
    async function look(rows: number, isEnough = false): Promise<readonly Listed[]> {
      const { fields, list } = await described
      const order = /\w+$/.exec(String(catalogue[list].data.sidx ?? ''))?.[0] ?? ''
      const place = (row: Params, otherwise: string) => String(row[order] || otherwise).slice(0, 10)
      return await allRows(read, list, {
        ...(order && { sidx: order, sord: 'desc' }),
        ...(ofOrganisation.includes(list) && { OrgID: signedIn().CurrentOrgID }),
        ...Object.fromEntries(Object.entries(whose).filter(([name]) => name === 'OrgID' || fields.includes(name))),
        ...narrowed[list]?.(sent),
      }, undefined, {
        rows,
        isEnough: (row) => isEnough || Boolean(order && Number(row.ID) <= (last ?? Infinity) && place(row, '') < place(sent, '~')),
      }) as Listed[]
    }
    const lookBefore = () => look(20, true).then(latestOf, () => undefined)
    let before = lookBefore()

    /** Lists leave out what tells two records apart. */
    async function inFull(row: Listed): Promise<Listed> {
      const { info, list, lines } = await described
      const [record, made] = await Promise.all([
        info && info !== list ? ifGiven(read(info, { ID: row.ID })) : undefined,
        lines && lines in sent ? allRows(read, `${lines}List` as OperationName, { [operation.replace(/New$/, 'ID')]: row.ID }) : undefined,
      ])
      return { ...row, ...recordsIn(record?.data)[0], ...(made && { [lines!]: made }) }
    }

    async function isHis(record: Listed): Promise<boolean> {
      const resume = pauseWaiting()
      const question = `网络中断，没有收到回复。这是您刚才提交的吗？\n\n${wordsOf(record, sent)}`
      return await choose(question, '操作提示', ['不是', '是'], { needsAnswer: true }).finally(resume) === 1
    }

    const { save, mayStillArrive, hasArrived } = createSaves({ request, ...way }, async () => {
      const rows = await look(100)
      const isOwn = (record: Listed) => mayBe(record, sent, signedIn())
      const newer = rows.filter((row) => row.ID > (last ?? 0) && isOwn(row)).sort((a, b) => b.ID - a.ID).slice(0, 5)
      const own = (await Promise.all(newer.map(inFull))).filter(isOwn)
      const { fields } = await described
      found = last === undefined ? undefined : own.find((record) => agrees(record, sent, fields))
      if (!found && own[0] && await isHis(own[0])) found = own[0]
      if (!found) before = Promise.resolve(last = Math.max(last ?? 0, latestOf(rows)))
    }, kept && (() => Boolean(found)))

    function note() {
      if (mayStillArrive()) return void unheard.set(key, make)
      unheard.delete(key)
      underWay.write(undefined)
    }
    if (kept) missed = () => hasArrived().finally(note)

    async function begin(params: Params) {
      [sent, found] = [params, undefined]
      last = await Promise.race([before, new Promise<undefined>((resolve) => setTimeout(resolve, patience))])
      underWay.write({ sent, last })
    }

    async function make(params: ParamsOf<Name>, { first, ...options }: MakeOptions = {}): Promise<Made> {
      const all = { ...catalogue[operation].data, ...params }
      const reply = await save(operation, all, () => Boolean(found), () => Promise.all([begin(all), first?.()]), options).finally(note)
      const ID = reply?.ID ?? found?.ID ?? 0
      before = ID ? Promise.resolve(ID) : lookBefore()
      found = undefined
      return { ...reply, ID }
    }
    return make
  }

  return {
    newRecord,
    /** Whether the record that the phone ended the app over has arrived after all. Undefined: there is none. */
    hasArrived: () => missed?.(),
  }
}
