import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { build } from 'vite'
import { journeyPages } from './pages'

/** Builds the app for the journeys. `APP_DIR=dist` uses an existing build instead. */
export default async function buildApp() {
  if (process.env.APP_DIR) return
  const appDir = process.env.APP_DIR = join(process.env.JOURNEYS_FOLDER!, 'app')
  await build({ logLevel: 'warn', plugins: [journeyPages()], build: { outDir: appDir, emptyOutDir: true } })
  // Compressed once instead of for each journey.
  for (const name of readdirSync(join(appDir, 'assets'))) {
    const file = join(appDir, 'assets', name)
    if (/\.(js|css)$/.test(name)) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)))
  }
  return () => rmSync(appDir, { recursive: true })
}
