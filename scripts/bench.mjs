// npm run bench: how quick the app is, as medians. Nothing fails on a time.
import { installBrowser } from './browser.mjs'
import { installPackages, run } from './packages.mjs'

installPackages()
installBrowser()
process.exitCode = (await run('tsx', ['scripts/bench/index.ts'])).code
