import { allRows } from './all-rows'
import { isSentRecord, traceOf, type Listed } from '../records/new-record'
import { ofOrganisation } from '../records/operations'
import type { Ask } from './ask'
import type { Catalogue, OperationName, Params } from './catalogue'
import type { ParamsOf } from './catalogue/shapes'
import { hasRight } from '../records/rights'
import { member, signedIn } from './member'
import { NoAnswer, type Reply, type SendOptions } from './request'
import { createSaves, type Way } from './saves'

/** The server's reply, or as much of it as the record itself tells. */
export type Made = Partial<Reply> & { ID: number }

interface MakeOptions extends SendOptions {
  /** What has to be made sure before anything is sent. */
  first?: () => Promise<unknown>
}
type Make<Name extends OperationName> = (params: ParamsOf<Name>, options?: MakeOptions) => Promise<Made>

/** The latest records of a list, however it is sorted otherwise. */
function latestFirst({ sidx, sord }: Params = {}) {
  const isLatestFirst = /^(f?id|createtime)$/i.test(String(sidx)) && sord === 'desc'
  return isLatestFirst ? { sidx, sord } : { sidx: 'ID', sord: 'desc' }
}

/**
 * Makes new records, each once: `const make = newRecord('PatientTipsNew')` when the user begins, `await make(…)` when he is
 * done. What was there before is looked up while he types. When no answer comes, the list tells whether the record has
 * arrived; then it goes on as if the server had answered. `whose`: what the list is to be asked for, as the guest, where
 * he is known by then.
 */
export function createNewRecord({ request, catalogue, ...way }: Way & { catalogue: Catalogue }) {
  /**
   * Makers whose last record went out without an answer. A page opened meanwhile gets the same one, which knows what
   * the list held before that record.
   */
  const unheard = new Map<string, unknown>()

  return function newRecord<Name extends OperationName>(operation: Name, whose: Params = {}): Make<Name> {
    const { list, asked, rows, lines, own } = traceOf(operation)
    const isLimited = own && !hasRight(member.GetAuth(), own.unless)
    const owner = { ...(ofOrganisation.includes(list) && { OrgID: signedIn().CurrentOrgID }), ...whose, ...asked, ...(isLimited && { [own.field]: signedIn().UserID }) }
    const key = JSON.stringify([operation, owner])
    if (unheard.has(key)) return unheard.get(key) as Make<Name>

    async function latest(count: number, options: SendOptions = {}): Promise<readonly Listed[]> {
      const params = { ...latestFirst(catalogue[list].data), ...owner, page: 1, rows: count }
      const { data } = await (request as Ask<object>)(list, params, { ...options, only: true, silent: true })
      return rows((data ?? {}) as never)
    }
    const lastID = async (options?: SendOptions) => Math.max(0, ...(await latest(5, options)).map(({ ID }) => ID))

    let before = lastID({ quiet: true })
    before.catch(() => {})
    let last = 0
    async function lookUpBefore() {
      last = await before.catch((error) => {
        // Whoever may not read the list can add to it all the same.
        if (!(error instanceof NoAnswer)) return 0
        return (before = lastID())
      })
    }

    let found: readonly Listed[] = []
    let fields: readonly string[] = []
    const { save, mayStillArrive } = createSaves({ request, ...way }, async () => {
      const newer = (await latest(20, { quiet: true })).filter(({ ID }) => ID > last)
      const known = (await import('./arrival')).recordOf(operation)
      fields = known.isRead ? known.fields : []
      found = await Promise.all(newer.map((row) => (known.isRead ? inFull(row) : row)))
    })

    /** Lists leave out what tells two records apart. */
    async function inFull(row: Listed): Promise<Listed> {
      const ask = request as Ask<object>
      const options = { quiet: true, silent: true, only: true }
      const info = operation.replace(/New$/, 'Info').replace(/new$/, 'info') as OperationName
      const [record, made] = await Promise.all([
        ask(info, { ID: row.ID }, options),
        lines && allRows(ask, lines.list, { [lines.of]: row.ID }, options),
      ])
      return { ...record.data as Listed, ...(made && { lines: made }) }
    }

    async function make(params: ParamsOf<Name>, { first, ...options }: MakeOptions = {}): Promise<Made> {
      const sent = { ...catalogue[operation].data, ...params }
      const made = () => found.find((row) => isSentRecord(operation, row, sent, signedIn(), fields))
      const reply = await save(operation, sent, () => Boolean(made()), () => Promise.all([lookUpBefore(), first?.()]), options)
        .finally(() => (mayStillArrive() ? unheard.set(key, make) : unheard.delete(key)))
      const ID = reply?.ID ?? made()?.ID ?? 0
      before = Promise.resolve(Math.max(last, ID))
      found = []
      return { ...reply, ID }
    }
    return make
  }
}
