import { readdirSync, readFileSync } from 'node:fs'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import './scripts/page-types.ts'

const tests = readdirSync('.', { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && !['node_modules', 'dist', 'journeys'].includes(entry.name) && !entry.name.startsWith('.'))
  .flatMap(({ name }) => readdirSync(name, { recursive: true, encoding: 'utf8' }).map((file) => `${name}/${file}`))
  .filter((file) => file.endsWith('.test.ts'))

/** Tests that replace modules or globals run in a process of their own. The others share a few processes, which is faster. */
const replaces = /vi\.(mock|stub)/
const alone = tests.filter((file) => replaces.test(readFileSync(file, 'utf8')))
const together = tests.filter((file) => !alone.includes(file))

export default defineConfig({
  plugins: [vue()],
  test: {
    execArgv: ['--import', './scripts/day.mjs'],
    // Long enough for a machine that runs all checks at once.
    testTimeout: 120_000,
    projects: [
      { extends: true, test: { name: 'alone', include: alone } },
      { extends: true, test: { name: 'together', include: together, isolate: false } },
    ],
  },
})
