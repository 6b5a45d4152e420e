// npm start: builds the app and serves it with the demonstration clinic.
import { installPackages } from './packages.mjs'

installPackages()

const { build } = await import('vite')
await build({ logLevel: 'warn' })

const { register } = await import('tsx/esm/api')
register()
const { startDemo } = await import('../demo/index.ts')
const { port, welcome } = await import('./welcome.ts')

const demo = await startDemo({ port, appDir: 'dist', log: console.log })
welcome(demo.url, demo)
