// npm run bench: how quick the app is, as the work that it makes. Nothing fails on a time.
import { installBrowser } from './browser.mjs'
import { installPackages, run } from './packages.mjs'

installPackages()
installBrowser()
process.exitCode = (await run('tsx', ['--import', './scripts/page-types.ts', 'scripts/bench/index.ts'])).code
