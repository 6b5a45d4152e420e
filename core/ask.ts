import { createCatalogue, type OperationName, type Params } from '../records/catalogue'
import type { AnswerOf, ParamsOf } from '../records/catalogue/shapes'
import { noteSave } from './fresh'
import { accepted, kzmuiAjax, NoAnswer, type Reply, type SendOptions } from './request'

/**
 * An operation's name tells what it takes and what it answers (records/). `ask<Data>('…')` says it for
 * operations that aren't described there.
 */
export interface Ask<Options = SendOptions> {
  <Name extends OperationName>(operation: Name, data?: ParamsOf<Name>, options?: Options): Promise<Reply<AnswerOf<Name>>>
  <Data>(operation: unknown extends Data ? never : OperationName, data?: Params, options?: Options): Promise<Reply<Data>>
}

const catalogue = createCatalogue()

/**
 * Sends one operation that belongs to no page, with these parameters alone. Goes on only when the server
 * accepts; otherwise the user has read why, unless he is to hear nothing of it (`quiet`).
 */
export const ask: Ask = async (operation: OperationName, data: Params = {}, options?: SendOptions): Promise<Reply> => {
  const service = catalogue[operation]
  const reply = await kzmuiAjax({ ...service, data }, options).finally(() => service.reads || noteSave())
  return accepted(reply, options?.quiet)
}

/** Undefined where the server refuses. Without an answer nothing goes on. */
export const ifGiven = <Data>(reading: Promise<Data>): Promise<Data | undefined> =>
  reading.catch((error) => {
    if (error instanceof NoAnswer) throw error
    return undefined
  })
