import type { Page } from '../core/page'
import { RemoteHost } from '../core/remote-host'
import { signedIn } from '../core/user'
import { previewPicture } from '../platform/preview'
import { scan } from '../platform/scanner'

/** The functions of a page under the names that older pages use. */
export const pageFunctions = ({ send, openView, request }: Pick<Page, 'send' | 'openView' | 'request'>) => ({
  kzcFun: { kzmuiAjax: send, RemoteHost, openView, commgetBarcode: scan, creakpreview: previewPicture },
  kzAPPFun: {
    /** The print texts of the current organisation. */
    get_PrintSetupInfo: async () => (await request('PrintSetupInfo', { OrgID: signedIn().CurrentOrgID }, { quiet: 'refused' })).data,
  },
})
