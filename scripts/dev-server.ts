/*
 * Runs the demonstration server behind Vite's, which forwards the paths in `besideTheApp` to it,
 * so the browser needs a single origin. Sessions are read from a temporary file at the start and
 * written back on exit.
 */
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from 'vite'
import { startDemo } from '../demo'
import { port, welcome } from './welcome'

const demo = await startDemo({ port: 0, log: console.log })

// Every change to the demonstration clinic restarts it. Sessions are kept, so the user stays signed in.
const { sessions } = demo.clinic
const kept = join(tmpdir(), `demo-sessions-${port}.json`)
if (existsSync(kept)) for (const [token, session] of JSON.parse(readFileSync(kept, 'utf8'))) sessions.set(token, session)
process.on('exit', () => writeFileSync(kept, JSON.stringify([...sessions])))
// A signal alone would end the process without the `exit` event, and the sessions would be lost.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit())

const besideTheApp = ['/chat', '/clinic', '/controlcenter', '/oss']

const app = await createServer({
  server: {
    port,
    strictPort: true,
    proxy: Object.fromEntries(besideTheApp.map((path) => [path, { target: demo.url, ws: true, xfwd: true }])),
  },
})
await app.listen()
welcome(`http://localhost:${port}`, demo)
