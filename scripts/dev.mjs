// npm run dev: the app with reload. A change to the demonstration clinic starts the server anew.
import { installPackages, run } from './packages.mjs'

installPackages()
await run('tsx', ['watch', '--clear-screen=false', 'scripts/dev-server.ts'])
