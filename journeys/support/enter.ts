// Runs before the first page in the journeys' build of the app.
import { chooseClinic } from '../../core/clinic'
import { askCentre, type Customers } from '../../core/control-centre'
import { kzlogin } from '../../core/gate'
import { logindo } from '../../core/rights'
import { readSettings } from '../../core/settings'
import { signIn } from '../../core/sign-in'
import { openVault } from '../../platform/vault'

/**
 * Stores the same data on the phone as the pages until the sign-in, without showing them. `first`: the page to start on, with
 * the data that the way to the main frame stores.
 */
export async function enter(): Promise<void> {
  const { clinic, LoginName, first } = Object.fromEntries(new URLSearchParams(location.hash.slice(1)))
  if (!clinic || !LoginName) return
  history.replaceState(null, '', './')
  await Promise.all([readSettings(), openVault()])
  const { list = [] } = await askCentre<Customers>('salecustomer/list', { keyword: clinic })
  chooseClinic({ kind: 'Formal_User', customer: list.find(({ customfullname }) => customfullname === clinic)! })
  await signIn({ LoginName, PasswordSalt: '123456' })
  if (!first) return
  await kzlogin.login_judge()
  await logindo(false)
  sessionStorage.setItem('first-page', first)
}
