// npm run dev: serves the app and reloads it on changes. Changes to the demonstration clinic restart its server.
import { installPackages, run } from './packages.mjs'

installPackages()
// Writes the generated files first, because everything else reads them.
await run('tsx', ['watch', '--clear-screen=false', '--import', './scripts/page-types.ts', 'scripts/dev-server.ts'])
