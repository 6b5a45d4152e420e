import { identityOf } from '../lib/values'
import { orderOf, type OperationName, type Params } from '../records/catalogue'
import type { ParamsOf, RowOf } from '../records/catalogue/shapes'
import type { Ask } from './ask'
import type { Reply } from './request'

/** A reply with fewer rows is the last one. Others may also have fewer than requested, because some servers limit them. */
export const fewestRows = 10

/**
 * Loads all rows of a list, page by page. `isEnough`: stops after a page whose last row meets this condition.
 */
export async function allRows<Name extends OperationName, Options>(
  ask: Ask<Options>,
  operation: Name,
  data?: ParamsOf<Name>,
  options?: Options,
  isEnough?: (last: RowOf<Name>) => boolean,
): Promise<RowOf<Name>[]> {
  const found = new Map<unknown, RowOf<Name>>()
  for (let page = 1; ; page++) {
    const known = found.size
    const reply = await ask<{ items?: RowOf<Name>[] }>(operation, { ...data, page, rows: 100 }, options)
    const items = reply.data?.items ?? []
    for (const row of items) found.set(identityOf(row), row)
    // Servers that ignore the page number send known rows again.
    const isLast = reply.records === undefined ? items.length < fewestRows : found.size >= reply.records
    if (isLast || found.size === known || isEnough?.(items.at(-1)!)) return [...found.values()]
  }
}

/** The number of rows in a list. */
export async function countRows<Name extends OperationName, Options>(ask: Ask<Options>, operation: Name, data?: ParamsOf<Name>, options?: Options): Promise<number> {
  const { records } = await ask<object>(operation, { ...data, page: 1, rows: 1 }, options)
  return records ?? (await allRows(ask, operation, { ...orderOf(operation), ...data } as ParamsOf<Name>, options)).length
}

/** Completes a list that was requested without a page, because servers may send only its beginning. */
export async function wholeList(reply: Reply, { page }: Params, readAll: () => Promise<object[]>): Promise<Reply> {
  const { items } = (reply.data ?? {}) as { items?: unknown }
  if (Number(page) > 0 || !Array.isArray(items) || items.length >= (reply.records ?? 0)) return reply
  const all = await readAll()
  return all.length > items.length ? { ...reply, data: { ...reply.data as object, items: all } } : reply
}
