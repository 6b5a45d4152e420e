import { settings } from './settings'
import { localStorageUtils } from './storage'

/** The address of the clinic's server, or of the control centre until a clinic is selected. */
export function RemoteHost(): { appUrl: string } {
  const chosen = localStorageUtils.getParam<{ appUrl?: string }>('RemoteHost', 'json')
  return { appUrl: chosen.appUrl || settings.controlCentre.url }
}
