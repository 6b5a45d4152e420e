import type { AddressInfo } from 'node:net'
import { createAdaptorServer } from '@hono/node-server'
import type { OperationName } from '../records/catalogue'
import { ChatServer } from './chat'
import type { Clinic, Dialect } from './clinic'
import type { ControlCentre } from './control-centre'
import { Faults } from './faults'
import { createServer, type Seen } from './server'
import { clearSettings, clinicName, seed, signIns, type SignIn } from './seed'
import { throwComplaints } from './known'
import { smsCode } from './sms'

export interface DemoOptions {
  /** The port. By default any free one. */
  port?: number
  /** The folder of the built app. */
  appDir?: string
  /** The clinic's clock. The sample data is dated relative to its first value. */
  now?: () => Date
  /** The format of the server's replies. */
  dialect?: Dialect
  /**
   * Receives SMS and complaints about invalid requests. Without it the clinic belongs to a test: requests are kept, and `close`
   * throws if there are complaints.
   */
  log?: (text: string) => void
}

export interface Demo {
  url: string
  port: number
  /** The clinic's name in the control centre. */
  systemName: string
  signIns: readonly SignIn[]
  /** The code in every SMS. */
  smsCode: string
  /** The clinic's tables. Replace `clinic.now` to change its clock. */
  clinic: Clinic
  /** The chat server with its guests. */
  chat: ChatServer
  /** The directory of clinics and the latest version of the app. */
  centre: ControlCentre
  faults: Faults
  /** The received requests of one operation, oldest first. With a `log` none are kept. */
  sent(operation: OperationName): Seen[]
  close(): Promise<void>
}

/** Starts the clinic's server, a control centre and both file stores on one port, and serves the app there. */
export async function startDemo({ port = 0, appDir, now = () => new Date(), log, dialect = process.env.DIALECT as Dialect | undefined }: DemoOptions = {}): Promise<Demo> {
  const { clinic, centre } = seed(now, log)
  if (dialect) clinic.dialect = dialect
  if (dialect === 'texts') clearSettings(clinic)
  const faults = new Faults()
  const requests: Seen[] | undefined = log ? undefined : []
  const chat = new ChatServer(clinic)
  const app = createServer({ clinic, chat, centre, faults, requests, appDir })

  const server = createAdaptorServer({ fetch: app.fetch })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))
  chat.listen(server)
  const address = server.address() as AddressInfo
  return {
    url: `http://localhost:${address.port}`,
    port: address.port,
    systemName: clinicName,
    signIns,
    smsCode,
    clinic,
    chat,
    centre,
    faults,
    sent: (operation) => (requests ?? []).filter((request) => request.operation === operation),
    async close() {
      chat.close()
      await new Promise<void>((resolve) => {
        server.close(() => resolve())
        if ('closeAllConnections' in server) server.closeAllConnections()
      })
      if (!log) throwComplaints(clinic)
    },
  }
}
