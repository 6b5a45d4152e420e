// npm run bench: measures the app's speed by the work it does. Slow results don't fail.
import { installBrowser } from './browser.mjs'
import { installPackages, run } from './packages.mjs'

installPackages()
installBrowser()
process.exitCode = (await run('tsx', ['--import', './scripts/page-types.ts', 'scripts/bench/index.ts'])).code
