import { isHandled } from '../platform/handled'
import { catalogue, type OperationName, type Params } from '../records/catalogue'
import type { AnswerOf, ParamsOf } from '../records/catalogue/shapes'
import { outdate } from './fresh'
import { accepted, kzmuiAjax, NoAnswer, type Reply, type SendOptions } from './request'

/**
 * The operation's name determines the types of its parameters and reply (records/). For operations that aren't described
 * there, use `ask<Data>('…')`.
 */
export interface Ask<Options = SendOptions> {
  <Name extends OperationName>(operation: Name, data?: ParamsOf<Name>, options?: Options): Promise<Reply<AnswerOf<Name>>>
  <Data>(operation: unknown extends Data ? never : OperationName, data?: Params, options?: Options): Promise<Reply<Data>>
}

/**
 * Sends an operation for code outside a page, without default parameters. Rejects if the server refuses, after telling the
 * user why.
 */
export const ask: Ask = async (operation: OperationName, data: Params = {}, options?: SendOptions): Promise<Reply> => {
  const service = catalogue[operation]
  const reply = await kzmuiAjax({ ...service, data }, options).finally(() => service.reads || outdate())
  return accepted(reply, options?.quiet)
}

/** Undefined if the server refuses. Rejects if there is no reply. */
export const ifGiven = <Data>(reading: Promise<Data>): Promise<Data | undefined> =>
  reading.catch((error) => {
    if (!isHandled(error) || error instanceof NoAnswer) throw error
    return undefined
  })

/** `otherwise` if the data can't be read now, for whatever reason. */
export const ifPossible = <Data, Otherwise = undefined>(reading: Promise<Data>, otherwise?: Otherwise): Promise<Data | Otherwise> =>
  reading.catch((error) => {
    if (!isHandled(error)) throw error
    return otherwise as Otherwise
  })
