import { createServer } from 'vite'
import { startDemo } from '../demo'
import './page-types'
import { port, welcome } from './welcome'

const demo = await startDemo({ port: 0, log: console.log })
const besideTheApp = ['/clinic', '/controlcenter', '/oss']

const app = await createServer({
  server: {
    port,
    strictPort: true,
    proxy: Object.fromEntries(besideTheApp.map((path) => [path, { target: demo.url, ws: true, xfwd: true }])),
  },
})
await app.listen()
welcome(`http://localhost:${port}`, demo)
