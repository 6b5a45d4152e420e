import type { ClinicSystem } from './control-centre'
import { RemoteHost } from './remote-host'
import { forgetClinic, localStorageUtils } from './storage'

interface Choice {
  /** The clinic's own system, or the one for trying the app. */
  kind: 'Formal_User' | 'Test_User'
  customer: ClinicSystem
  appUrl?: string
  code?: string
}

/** Selects the clinic that the app works with. Returns false if it was selected already. */
export function chooseClinic({ kind, customer, appUrl = customer.ip, code = customer.salecustomcode }: Choice): boolean {
  const { getParam, setParam, removeParam } = localStorageUtils
  const isOther = RemoteHost().appUrl !== appUrl || getParam('SaleCustomCode') !== code
  if (isOther) forgetClinic()
  if (kind === 'Formal_User') removeParam('Test_User')
  setParam(kind, JSON.stringify(customer))
  setParam('RemoteHost', JSON.stringify({ appUrl }))
  setParam('SaleCustomCode', code)
  return isOther
}
