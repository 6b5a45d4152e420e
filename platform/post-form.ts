/**
 * Sends a form with XMLHttpRequest and hands back a fetch `Response`, so HTTP error statuses
 * resolve too, while a lost connection or an abort rejects.
 */
interface FormRequest {
  headers?: Record<string, string>
  body: FormData
  signal: AbortSignal
}

/** Sends a form like `fetch`, and reports the uploaded share from 0 to 1 to `onShare`. `fetch` can't report progress. */
export function postForm(address: string, { headers = {}, body, signal }: FormRequest, onShare: (share: number) => void = () => {}): Promise<Response> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('POST', address)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    // `total` is 0 when the length isn't known; the share then stays 0 instead of becoming NaN.
    request.upload.addEventListener('progress', ({ loaded, total }) => onShare(total ? loaded / total : 0))
    // An empty text becomes null because `Response` throws if a status such as 204 comes with a
    // body.
    request.addEventListener('load', () => resolve(new Response(request.responseText || null, { status: request.status })))
    request.addEventListener('error', () => reject(new TypeError('The connection failed.')))
    // An aborted request fires no `error` event, so the promise must be rejected here.
    signal.addEventListener('abort', () => {
      request.abort()
      reject(signal.reason)
    })
    request.send(body)
  })
}
