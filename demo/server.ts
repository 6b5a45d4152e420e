/*
 * Serves the clinic's interface, the chat, the control centre, the file stores and, if given, the
 * built app from one Hono application. Clinic operations, control centre calls and uploads pass
 * through `handle`, which notes the request, lets a fault interfere and then asks for the reply.
 * Chat and downloads go around it. The stores share `clinic.uploads`, so a file received by one
 * route can be fetched by another. Hono tries routes in the order of registration, so limits and
 * CORS come first and the app's own files last.
 */
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono, type Context } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { cors } from 'hono/cors'
import { catalogue, type OperationName } from '../records/catalogue'
import { watchTables, type Changes } from './changes'
import type { ChatServer } from './chat'
import type { Clinic } from './clinic'
import { answer, type Arrived } from './clinic-server'
import type { ControlCentre } from './control-centre'
import { tellNumbers, written } from './dialect'
import type { Faults, Target } from './faults'
import { FileStore } from './file-store'
import { ObjectStorage } from './object-storage'
import { serveFile, storedFile } from './stored-files'
import { serveApp } from './static-app'

/** A received request, for tests. */
export interface Seen extends Arrived {
  /**
   * Taken from `new Date()`, not from the clinic's own clock.
   */
  at: Date
  /** The changes in the clinic's tables. */
  changes: Changes
}

interface Parts {
  clinic: Clinic
  chat: ChatServer
  centre: ControlCentre
  faults: Faults
  /** Receives all requests. They are whole, with up to 100 MB each, so only tests keep them. */
  requests?: Seen[]
  appDir?: string
}

type Here = Context<{ Bindings: HttpBindings }>

/** The maximum size of a request in bytes. Uploads are kept in memory. */
const largest = 100_000_000

export function createServer({ clinic, chat, centre, faults, requests, appDir }: Parts) {
  const app = new Hono<{ Bindings: HttpBindings }>()
  // The time is passed as a function, so the storage can ask for it at the moment of use.
  const objects = new ObjectStorage(clinic.uploads, () => clinic.now())
  const files = new FileStore(clinic)

  // Three outcomes are possible: a normal reply, a fault sent in its place, or a broken
  // connection. `reply` runs before the check for a dropped answer, so in that case the clinic has
  // already carried out the operation.
  async function handle(c: Here, operation: string, reply: (request: Seen) => Response | Promise<Response>) {
    const request: Seen = {
      operation,
      method: c.req.method.toLowerCase(),
      params: await params(c),
      headers: c.req.header(),
      origin: originOf(c),
      at: new Date(),
      changes: {},
    }
    // Noted before the reply, so tests also see requests that never get one. The changes are
    // filled in later on the same object.
    requests?.push(request)
    const fault = await faults.meet(operation as Target)
    // With 'gone', the operation is never carried out. Another fault is itself the JSON reply.
    const answer = fault === 'gone' ? undefined : fault ? c.json(fault) : await reply(request)
    if (answer && !faults.dropsAnswer(operation as Target)) return answer
    const { incoming: { socket }, outgoing } = c.env
    // Sends the beginning of a reply, because browsers repeat requests without one.
    if (answer) outgoing.writeHead(200, { 'Content-Length': 1 }).flushHeaders()
    // The header promises one byte that never comes, so the client sees a failed transfer. The 50
    // ms give the header time to leave before the socket closes.
    setTimeout(() => socket.destroy(), answer ? 50 : 0)
    // Tells the Node adapter not to write a response of its own.
    return RESPONSE_ALREADY_SENT
  }

  app.use('*', bodyLimit({ maxSize: largest }))
  app.use('/clinic/*', cors({ origin: '*', maxAge: 600 }))
  app.use('/controlcenter/*', cors({ origin: '*', maxAge: 600 }))
  app.use('/oss/*', cors({ origin: '*', maxAge: 600 }))

  app.use('/chat/*', cors({ origin: '*', maxAge: 600 }))
  app.post('/chat/*', async (c) => {
    // Chat requests are neither noted nor subject to faults. `chat.written` produces the finished
    // text, so the content type is set by hand.
    const reply = chat.answer(operationOf(c), await params(c), c.req.header('token'))
    return c.body(chat.written(reply), 200, { 'Content-Type': 'application/json' })
  })

  app.post('/clinic/file', async (c) => {
    // The form is read here because `params` leaves multipart bodies alone and returns just the
    // query.
    const form = await c.req.formData()
    return handle(c, 'file', async ({ headers }) => c.json(await files.upload(form, headers)))
  })
  app.get('/clinic/file', (c) => files.serve(c.req.query('img_file_path') ?? '', c.req.query('Token'), c.req.header('Range')))
  app.all('/clinic/*', (c) => handle(c, operationOf(c), (request) => {
    // Watching starts before the answer and ends right after it. Nothing is awaited in between, so
    // the changes belong to this request alone. Without `requests`, or for an operation that
    // reads, this work is skipped.
    const changes = requests && !catalogue[request.operation as OperationName].reads ? watchTables(clinic) : undefined
    const reply = answer(clinic, request)
    request.changes = changes?.() ?? {}
    if (clinic.dialect === 'texts') tellNumbers(clinic, request.operation, reply)
    return c.body(written(clinic, reply, request.operation), 200, { 'Content-Type': 'application/json' })
  }))

  app.all('/controlcenter/*', (c) =>
    handle(c, operationOf(c), ({ operation, params, headers, origin }) => {
      // These credentials come from the object storage, which also receives the uploads made at
      // '/oss/'.
      if (operation === 'GetTempOssToken') return c.json({ code: 1200, msg: '', data: objects.issueCredentials() })
      return c.json(centre.answer(operation, params, headers.token, origin))
    }))

  app.post('/oss/', async (c) => {
    const form = await c.req.formData()
    return handle(c, 'oss', () => objects.upload(form))
  })
  // The key is the decoded rest of the path: '/oss/photo%2F1.jpg' finds 'photo/1.jpg'.
  app.get('/oss/*', (c) => serveFile(clinic.uploads.get(decodeURIComponent(c.req.path.slice('/oss/'.length))), c.req.header('Range')))

  // For testing the camera and recorder.
  app.post('/trial/v1/uploadDownload/uploadFile', async (c) => {
    const file = (await c.req.formData()).get('file') as File
    // The prefix keeps trial files apart from the clinic's own, and the download below must use
    // the same one.
    clinic.uploads.set(`trial/${file.name}`, await storedFile(file, file.name))
    return c.json({ code: 0, data: file.name })
  })
  app.get('/trial/v1/uploadDownload/downloadFile', (c) => serveFile(clinic.uploads.get(`trial/${c.req.query('imageName')}`), c.req.header('Range')))

  // Comes last so that the app's files can't hide a route above.
  if (appDir) serveApp(app, appDir)
  return app
}

/** The operation in a path: PatientList in "/clinic/PatientList", salecustomer/list in "/controlcenter/salecustomer/list". */
function operationOf(c: Here): string {
  // The path starts with a slash, so the first two pieces are an empty text and the area.
  return c.req.path.split('/').slice(2).join('/')
}

/** The parameters from the address and the body as texts. */
async function params(c: Here): Promise<Record<string, string>> {
  // A value in the body wins over one of the same name in the address.
  const type = c.req.header('Content-Type') ?? ''
  const query = Object.fromEntries(new URL(c.req.url).searchParams)
  if (type.startsWith('application/x-www-form-urlencoded')) {
    return { ...query, ...Object.fromEntries(new URLSearchParams(await c.req.text())) }
  }
  if (!type.startsWith('application/json')) return query
  // A body that isn't valid JSON counts as empty.
  const body = (await c.req.json().catch(() => ({}))) as Record<string, unknown>
  // Numbers and flags become texts, 5 to "5", so JSON and form bodies look the same to the clinic.
  return { ...query, ...Object.fromEntries(Object.entries(body).map(([name, value]) => [name, String(value)])) }
}

/** The address that the app used, even behind a proxy. */
function originOf(c: Here): string {
  const { protocol, host } = new URL(c.req.url)
  // Each proxy may append to the header, so the first entry is the one nearest to the app: "https,
  // http" gives https.
  const first = (header: string) => c.req.header(header)?.split(',')[0]?.trim()
  return `${first('X-Forwarded-Proto') ?? protocol.slice(0, -1)}://${first('X-Forwarded-Host') ?? host}`
}
