import { settings } from '../core/settings'
import { copy } from '../lib/plain-data'
import { catalogue, type CatalogueEntry, type OperationName } from '../records/catalogue'

/** The configuration object of a page. Changes only affect that page, also those to operations in `apiList`. */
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
    apiList: new Proxy({} as Record<OperationName, CatalogueEntry>, {
      get: (own, name: OperationName) => (own[name] ??= copy(catalogue[name])),
    }),
  }
}
