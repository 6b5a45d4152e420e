import { createCatalogue, type OperationName, type Params } from './catalogue'
import { noteSave } from './fresh'
import { accepted, kzmuiAjax, type Reply, type SendOptions } from './request'

const catalogue = createCatalogue()

/**
 * Sends one operation that belongs to no page, with these parameters alone. Goes on only when the server
 * accepts; otherwise the user has read why.
 */
export async function ask<Data>(operation: OperationName, data: Params = {}, options?: SendOptions): Promise<Reply<Data>> {
  const service = catalogue[operation]
  return accepted(await kzmuiAjax<Data>({ ...service, data }, options).finally(() => service.method === 'post' && noteSave()))
}
