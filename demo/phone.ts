/*
 * Lets tests run the app's code against a clinic without a network. `phoneIn` signs in, fills the
 * storage and the vault, and replaces `fetch` by a function that passes requests to `answer`. A
 * page opened afterwards therefore works on the same clinic that the test can inspect, while
 * `requests` records the operations in order.
 */
import { createApp, effectScope, type EffectScope } from 'vue'
import { vi } from 'vitest'
import { settings } from '../core/settings'
import { stubStorage } from '../core/testing'
import { windowKey } from '../platform/page-window'
import { vault } from '../platform/vault'
import { open, usePages } from '../platform/windows'
import type { Clinic } from './clinic'
import { answer } from './clinic-server'
import { written } from './dialect'
import { Faults, type Target } from './faults'
import { signInTo } from './testing'

/** A phone for tests without a network, signed in to the clinic. `faults` can make requests fail. */
export function phoneIn(clinic: Clinic, LoginName = 'admin') {
  const { ask, token } = signInTo(clinic, LoginName)
  const { ID: UserID, UserName, OrgID } = clinic.users.rows.find((user) => user.LoginName === LoginName)!
  stubStorage()
    .set('RemoteHost', '{"appUrl":"http://clinic"}')
    .set('MEMBER', JSON.stringify({ UserID, UserName, OrgID, CurrentOrgID: OrgID }))
  // Clears what an earlier phone left, before the new token is stored.
  vault.names().forEach(vault.remove)
  vault.set('MEMBER_TOKEN', token)

  const faults = new Faults()
  const requests: string[] = []
  vi.stubGlobal('fetch', async (address: string, { method = 'GET', body, headers: sent }: RequestInit) => {
    const { pathname, searchParams } = new URL(address)
    const operation = pathname.slice(1)
    requests.push(operation)
    const fault = await faults.meet(operation as Target)
    // The request fails before it reaches the clinic, which stays unchanged.
    if (fault === 'gone') throw new TypeError('Failed to fetch')
    const params = Object.fromEntries(method === 'GET' ? searchParams : new URLSearchParams(String(body)))
    const headers = { token, currentorgid: new Headers(sent).get('CurrentOrgID') ?? '' }
    const reply = fault ?? answer(clinic, { operation, method: method.toLowerCase(), params, headers, origin: '' })
    // Comes after `answer`, so the clinic has carried out the request although the phone gets the
    // same error as for one that never arrived.
    if (faults.dropsAnswer(operation as Target)) throw new TypeError('Failed to fetch')
    return new Response(written(clinic, reply))
  })

  Object.assign(settings, { controlCentre: { url: 'http://centre' } })
  usePages(async () => ({}))
  let page: EffectScope | undefined
  return {
    ask,
    faults,
    requests,
    /** Runs a page's setup function. */
    openPage<Setup>(setup: () => Setup, extras = {}): Setup {
      // Detached, so the page's effects last until `leavePage` stops them.
      const scope = page = effectScope(true)
      return createApp({}).provide(windowKey, open({ url: 'app/a/page', extras })).runWithContext(() => scope.run(setup)!)
    },
    /** Closes the page that was opened last. */
    leavePage: () => page?.stop(),
  }
}
