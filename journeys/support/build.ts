import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'
import { journeyPages } from './pages'

/** The journeys walk through the app as it is now. `APP_DIR=dist` takes a build that is there. */
export default async function buildApp() {
  if (process.env.APP_DIR) return
  const appDir = process.env.APP_DIR = join(process.env.JOURNEYS_FOLDER!, 'app')
  await build({ logLevel: 'warn', plugins: [journeyPages()], build: { outDir: appDir, emptyOutDir: true } })
  return () => rmSync(appDir, { recursive: true })
}
