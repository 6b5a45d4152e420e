import { settings } from './settings'
import { localStorageUtils } from './storage'

/** The address of the clinic's server; the control centre's as long as no clinic is chosen. */
export function RemoteHost(): { appUrl: string } {
  const chosen = localStorageUtils.getParam<{ appUrl?: string }>('RemoteHost', 'json')
  return { appUrl: chosen.appUrl || settings.controlCentre.url }
}
