import { createCatalogue } from '../records/catalogue'
import { settings } from './settings'

/** The configuration object of one page. Changes to it stay with the page. */
export function createConfig() {
  return {
    isdev: settings.development.on,
    devUrl: settings.development.url,
    appName: 'zoriver',
    /** Requests are logged, without passwords and tokens. */
    debugerMode: Boolean(import.meta.env?.DEV),
    RemoteHost: { appUrl: settings.controlCentre.url },
    photoSetting: { max_width: 0, stand_width: 300, thumb_width: 100 },
    /** The page's scratch map. */
    closure: {} as Record<string, unknown>,
    apiList: createCatalogue(),
  }
}
