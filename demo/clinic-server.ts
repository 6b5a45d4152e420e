/*
 * Takes a request to the clinic from its arrival to its reply. `run` checks the operation, the
 * HTTP method, the sign-in, the organisation and the rights in this order, and then calls the
 * operation's handler. Any check can stop the request by throwing a Refusal, which `answer` turns
 * into a normal reply with a code; other errors go on to the caller.
 */
import { catalogue } from '../records/catalogue'
import type { Clinic } from './clinic'
import { report, isOperation, tellUnknown } from './known'
import { Refusal, type Answer } from './operation'
import { openOperations, operations } from './operations'
import type { Asked } from './query'
import { checkRight, organisationsOf, rightsMap, withoutChosenTime } from './rights'

export interface Arrived {
  operation: string
  method: string
  params: Asked
  headers: Readonly<Record<string, string>>
  /** The address at which the app reached the server. */
  origin: string
}

/** Handles a request to the clinic's server. */
export function answer(clinic: Clinic, request: Arrived): Answer {
  try {
    // The reply is spread last, so an operation can replace the default code and message.
    return { code: '001', msg: '', apiver: clinic.dictionaryVersion, ...run(clinic, request) }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: error.message }
    throw error
  }
}

function run(clinic: Clinic, { operation, method, params, headers, origin }: Arrived): Answer {
  if (!isOperation(operation)) throw new Refusal(`没有 ${operation} 这个操作`, '404')
  if (catalogue[operation].method !== method) throw new Refusal(`${operation} 要用 ${catalogue[operation].method} 请求`, '405')

  if (operation === 'Login' && headers.currentorgid) report(clinic, `Login comes from nobody, but from organisation ${headers.currentorgid}`)
  const user = signedInUser(clinic, headers.token)
  const open = openOperations[operation]
  // Without a sign-in, only open operations go on. They get no user, organisation or rights.
  if (!user && open) {
    tellUnknown(clinic, operation, params)
    return open({ operation, clinic, params, origin })
  }
  if (!user) throw new Refusal('登录已过期,请重新登录APP!', '997')

  // A missing header gives NaN, and 0 counts as missing too; both fall back to the user's own
  // organisation.
  const orgID = Number(headers.currentorgid) || user.OrgID
  // The client chooses the header, so membership is checked before rights are worked out for that
  // organisation.
  if (!organisationsOf(clinic, user).has(orgID)) throw new Refusal('您不属于该单位，请重新登录！')
  const rights = rightsMap(clinic, user.ID, orgID)
  const call = { operation, clinic, params: withoutChosenTime(operation, params, rights), origin, user, orgID, rights }
  const served = operations[operation] ?? open
  if (!served) throw new Refusal(`演示诊所还没有 ${operation} 这个操作`, '404')
  tellUnknown(clinic, operation, params)
  // Its result is not used: it refuses by throwing, so it has to run before the handler changes
  // any data.
  checkRight(operation, call)
  return served(call)
}

export function signedInUser(clinic: Clinic, token = '') {
  // The user is looked up anew for each request, so clearing `sessions` signs everybody out at
  // once.
  return clinic.users.find(clinic.sessions.get(token)?.userID)
}
