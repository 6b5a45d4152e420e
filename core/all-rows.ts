import type { OperationName, Params } from './catalogue'
import type { Reply } from './request'

type Ask = <Data>(operation: OperationName, data: Params) => Promise<Reply<Data>>

const rows = 100

/** A list read to its end, page after page, for a choice or a check that needs every row. */
export async function allRows<Row extends { ID: unknown }>(ask: Ask, operation: OperationName, data: Params = {}): Promise<Row[]> {
  const found = new Map<unknown, Row>()
  for (let page = 1; ; page++) {
    const known = found.size
    const items = (await ask<{ items?: Row[] }>(operation, { ...data, page, rows })).data?.items ?? []
    for (const row of items) found.set(row.ID, row)
    // A server that doesn't cut the list sends the same rows again.
    if (items.length < rows || found.size === known) return [...found.values()]
  }
}
