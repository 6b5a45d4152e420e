import type { Ask } from './ask'
import type { OperationName, Params } from './catalogue'
import type { ParamsOf, RowOf } from './catalogue/shapes'
import type { Reply } from './request'
import { identityOf } from './values'

const rows = 100
/** A server may give fewer rows than asked for, but no fewer than these as long as there are more. */
export const fewestRows = 10

/**
 * A list read to its end, page after page, for a choice or a check that needs every row. `isEnough`: behind a page that ends
 * with such a row nothing is looked for.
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
    const reply = await ask<{ items?: RowOf<Name>[] }>(operation, { rows, ...data, page }, options)
    const items = reply.data?.items ?? []
    for (const row of items) found.set(identityOf(row), row)
    // A server that doesn't cut the list sends the same rows again.
    const isLast = reply.records === undefined ? items.length < fewestRows : found.size >= reply.records
    if (isLast || found.size === known || isEnough?.(items.at(-1)!)) return [...found.values()]
  }
}

/** How many rows a list has. */
export async function countRows<Name extends OperationName, Options>(ask: Ask<Options>, operation: Name, data?: ParamsOf<Name>, options?: Options): Promise<number> {
  const { records } = await ask<object>(operation, { ...data, page: 1, rows: 1 }, options)
  return records ?? (await allRows(ask, operation, data, options)).length
}

/** Who asks for no page wants the whole list, and a server may give its beginning all the same. */
export async function wholeList(reply: Reply, { page }: Params, readAll: () => Promise<object[]>): Promise<Reply> {
  const { items } = (reply.data ?? {}) as { items?: unknown }
  if (Number(page) > 0 || !Array.isArray(items) || items.length >= (reply.records ?? 0)) return reply
  const all = await readAll()
  return all.length > items.length ? { ...reply, data: { ...reply.data as object, items: all } } : reply
}
