import type { AddressInfo } from 'node:net'
import { createAdaptorServer } from '@hono/node-server'
import type { OperationName } from '../core/catalogue'
import type { Clinic } from './clinic'
import { Faults } from './faults'
import { createServer, type Seen } from './server'
import { seed, signIns, type SignIn } from './seed'

export interface DemoOptions {
  /** 0, the default, picks a free one. */
  port?: number
  /** The built app. */
  appDir?: string
  /** The clinic's clock. Its records are dated from what it tells at the start. */
  now?: () => Date
}

export interface Demo {
  url: string
  port: number
  signIns: readonly SignIn[]
  clinic: Clinic
  faults: Faults
  /** What arrived, oldest first. */
  requests: Seen[]
  /** The requests of one operation. */
  sent(operation: OperationName): Seen[]
  close(): Promise<void>
}

/** Starts a clinic server, a control centre and both file stores on one port, with the app beside them. */
export async function startDemo({ port = 0, appDir, now = () => new Date() }: DemoOptions = {}): Promise<Demo> {
  const { clinic, centre } = seed(now)
  const faults = new Faults()
  const requests: Seen[] = []
  const app = createServer({ clinic, centre, faults, requests, appDir })

  const server = createAdaptorServer({ fetch: app.fetch })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))
  const address = server.address() as AddressInfo
  return {
    url: `http://localhost:${address.port}`,
    port: address.port,
    signIns,
    clinic,
    faults,
    requests,
    sent: (operation) => requests.filter((request) => request.operation === operation),
    close: () => new Promise((resolve) => {
      server.close(() => resolve())
      if ('closeAllConnections' in server) server.closeAllConnections()
    }),
  }
}
