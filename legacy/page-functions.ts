import type { Page } from '../core/page'
import { RemoteHost } from '../core/remote-host'
import { hasAccepted, type Reply } from '../core/request'
import { signedIn } from '../core/user'
import { toast } from '../platform/dialogs'
import { previewPicture } from '../platform/preview'
import { scan } from '../platform/scanner'
import { catalogue, type OperationName, type Params } from '../records/catalogue'

/** The functions of a page under the names that older pages use. */
export const pageFunctions = ({ send, openView, request }: Pick<Page, 'send' | 'openView' | 'request'>) => ({
  kzcFun: { kzmuiAjax: send, RemoteHost, openView, commgetBarcode: scan, creakpreview: previewPicture },
  kzAPPFun: {
    /** Sends an operation without its default parameters. Null if the server refuses, after telling the user why. */
    async getCommApi(operation: OperationName, data: Params): Promise<Reply | null> {
      const reply = await send({ ...catalogue[operation], data })
      if (hasAccepted(reply)) return reply
      toast(reply.msg)
      return null
    },
    /** The print texts of the current organisation. */
    get_PrintSetupInfo: async () => (await request('PrintSetupInfo', { OrgID: signedIn().CurrentOrgID }, { quiet: 'refused' })).data,
  },
})
