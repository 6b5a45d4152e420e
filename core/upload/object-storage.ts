import { stop } from '../../platform/dialogs'
import { Handled } from '../../platform/handled'
import { postForm } from '../../platform/post-form'
import { hasAccepted, kzmuiAjax } from '../request'
import { localStorageUtils } from '../storage'
import { encodePath, getServerFile } from '../stored-files'
import { hmacSha1 } from './hmac-sha1'
import { formOf, headersOf, type Upload } from './store'

/** Temporary credentials from the control centre. */
interface Credentials {
  AccessKeyId: string
  AccessKeySecret: string
  SecurityToken: string
  /** In UTC. */
  Expiration: string
}

const largest = 1000 * 1024 * 1024

export async function credentials(): Promise<Credentials> {
  const kept = localStorageUtils.getParam<Credentials>('ossSetting', 'json')
  if (Date.parse(kept.Expiration) > Date.now() + 50_000) return kept
  const customer = encodePath(localStorageUtils.getParam('SaleCustomCode') ?? '')
  const service = { url: `/GetTempOssToken?salecustomcode=${customer}`, method: 'post' as const, data: {} }
  const reply = await kzmuiAjax<Credentials>(service, { headers: {}, isSwitchCenter: true, quiet: true })
  if (!hasAccepted(reply)) stop(reply.msg ?? '', true)
  localStorageUtils.setParam('ossSetting', JSON.stringify(reply.data))
  return reply.data
}

/** The form fields that authorise the upload. */
function signed({ AccessKeyId, AccessKeySecret, SecurityToken, Expiration }: Credentials): Record<string, string> {
  const policy = btoa(JSON.stringify({ expiration: Expiration, conditions: [['content-length-range', 0, largest]] }))
  return {
    policy,
    OSSAccessKeyId: AccessKeyId,
    success_action_status: '200',
    signature: hmacSha1(AccessKeySecret, policy),
    'x-oss-security-token': SecurityToken,
  }
}

/** Stores a file. If the credentials are refused, it requests new ones and tries once more. */
export async function putObject(upload: Upload, signal: AbortSignal, granted: Credentials, onShare?: (share: number) => void, isRetry = false): Promise<string> {
  const { ServerName, OssPath = '' } = getServerFile()
  const key = `${upload.isVideo ? 'videotmp' : 'tmp'}/${ServerName}/${upload.name}`
  const reply = await postForm(OssPath, {
    headers: headersOf(upload),
    body: formOf({ key, name: key, ...signed(granted) }, upload),
    signal,
  }, onShare)
  // The storage's reply is empty. The login page of a WLAN has the same status.
  if (reply.status === 200 && !(await reply.text())) return key
  if (reply.status !== 403) throw new Error(`object storage: ${reply.status}`)
  // Further tries without the user would only send the whole file again.
  if (isRetry) throw new Handled('object storage: 403')
  // A phone whose clock is slow doesn't notice that they have expired.
  localStorageUtils.removeParam('ossSetting')
  return putObject(upload, signal, await credentials(), onShare, true)
}
