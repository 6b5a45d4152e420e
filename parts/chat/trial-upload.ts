/*
 * Posts a file as form data to the configured test service and builds the download address from
 * its JSON reply.
 */
import { settings } from '../../core/settings'
import { stop } from '../../platform/dialogs'

/** Uploads a file to the test service. Returns its address and the service's reply. */
export async function tryUpload(file: File): Promise<{ address: string; answer: string }> {
  const service = `${settings.trialUploads ?? stop('未设置上传测试服务')}/v1/uploadDownload`
  const body = new FormData()
  body.append('client', 'staff-app')
  body.append('uid', String(10_000_000 + Math.floor(Math.random() * 100_000_000)))
  body.append('file', file)
  // Sets no content type, because the browser adds the one with the form's boundary.
  const reply = await fetch(`${service}/uploadFile`, { method: 'POST', body })
  // `fetch` doesn't reject on an HTTP error status.
  if (!reply.ok) throw new Error(String(reply.status))
  const answer = await reply.text()
  const { data } = JSON.parse(answer) as { data: string }
  return { address: `${service}/downloadFile?imageName=${encodeURIComponent(data)}`, answer }
}
