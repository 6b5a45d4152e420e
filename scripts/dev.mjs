// npm run dev: the app with reload. A change to the demonstration clinic starts the server anew.
import { installPackages, run } from './packages.mjs'

installPackages()
// What scripts/page-types.ts writes is there before anything reads it.
await run('tsx', ['watch', '--clear-screen=false', '--import', './scripts/page-types.ts', 'scripts/dev-server.ts'])
