import type { AddressInfo } from 'node:net'
import { createAdaptorServer } from '@hono/node-server'
import type { OperationName } from '../core/catalogue'
import { ChatServer } from './chat'
import type { Clinic, Dialect } from './clinic'
import type { ControlCentre } from './control-centre'
import { Faults } from './faults'
import { createServer, type Seen } from './server'
import { clinicName, seed, signIns, type SignIn } from './seed'
import { throwComplaints } from './known'
import { smsCode } from './sms'

export interface DemoOptions {
  /** 0, the default, picks a free one. */
  port?: number
  /** The built app. */
  appDir?: string
  /** The clinic's clock. Its records are dated from what it tells at the start. */
  now?: () => Date
  /** How the clinic's server writes. */
  dialect?: Dialect
  /** Hears of SMS and of misspelt parameters. Where nobody listens, `close` fails on the latter. */
  log?: (text: string) => void
}

export interface Demo {
  url: string
  port: number
  /** The name under which the app finds the clinic. */
  systemName: string
  signIns: readonly SignIn[]
  /** The check code that every SMS would carry. */
  smsCode: string
  /** Its tables, to read and write. `clinic.now` may be replaced to move its clock. */
  clinic: Clinic
  /** Guests who write from their own messaging app. */
  chat: ChatServer
  /** The directory of clinics, with the newest version of the app. */
  centre: ControlCentre
  faults: Faults
  /** What arrived, oldest first. */
  requests: Seen[]
  /** The requests of one operation. */
  sent(operation: OperationName): Seen[]
  close(): Promise<void>
}

/** Starts a clinic server, a control centre and both file stores on one port, with the app beside them. */
export async function startDemo({ port = 0, appDir, now = () => new Date(), log, dialect = process.env.DIALECT as Dialect | undefined }: DemoOptions = {}): Promise<Demo> {
  const { clinic, centre } = seed(now, log)
  if (dialect) clinic.dialect = dialect
  const faults = new Faults()
  const requests: Seen[] = []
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
    requests,
    sent: (operation) => requests.filter((request) => request.operation === operation),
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
