// npm test: all checks that a change must pass.
// npm test -- windows: only tests with "windows" in their file name.
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findBrowser, hasWebKit, installBrowser, whatToInstall, whatWebKitNeeds } from './browser.mjs'
import { installPackages, run } from './packages.mjs'

const filter = process.argv.slice(2)
// A filter may match only unit tests or only journeys.
const pass = filter.length ? ['--pass-with-no-tests'] : []
const results = mkdtempSync(join(tmpdir(), 'test-results-'))
const unitResults = join(results, 'unit.json')
const journeyResults = join(results, 'journeys.json')

installPackages()

const checks = [
  ...filter.length ? [] : [
    check('Types', 'npm', ['run', '--silent', 'types']),
    check('Lint', 'eslint', ['.', '--max-warnings=0', '--cache', '--cache-location=.cache/eslint']),
  ],
  check('Unit tests', 'vitest', ['run', ...pass, '--reporter=default', '--reporter=json', `--outputFile.json=${unitResults}`, ...filter]),
]
// Runs while the checks above work.
installBrowser()
// All checks run at once, because journeys mostly wait. Journeys print as they go, other results follow at the end.
const outcomes = await Promise.all([...checks, journeys()])
for (const { name, passed, output } of outcomes) if (!passed && output) console.log(`\n--- ${name}: FAILED\n${output}`)

const unit = read(unitResults)
const walked = read(journeyResults)?.stats
const counts = {
  passed: (unit?.numPassedTests ?? 0) + (walked?.expected ?? 0) + (walked?.flaky ?? 0),
  failed: failures(outcomes.at(-2), unit?.numFailedTests) + failures(outcomes.at(-1), walked?.unexpected),
  skipped: (unit?.numPendingTests ?? 0) + (unit?.numTodoTests ?? 0) + (walked?.skipped ?? 0),
}
rmSync(results, { recursive: true })

console.log('\n')
for (const { name, passed, seconds } of outcomes) console.log(`${passed ? 'ok    ' : 'FAILED'}  ${name} (${seconds} s)`)
if (!hasWebKit()) console.log(`\nSkipped: ${whatWebKitNeeds}`)
console.log(`\n${counts.passed} passed, ${counts.failed} failed${counts.skipped ? `, ${counts.skipped} skipped` : ''}`)
process.exitCode = outcomes.every((outcome) => outcome.passed) ? 0 : 1

async function check(name, command, args, options = { quiet: true }) {
  const start = Date.now()
  const { code, output } = await run(command, args, options)
  return { name, passed: code === 0, output: output.trim(), seconds: Math.round((Date.now() - start) / 1000) }
}

function journeys() {
  console.log('\n--- Journeys')
  if (!findBrowser()) {
    console.error(whatToInstall)
    return { name: `Journeys: ${whatToInstall}`, passed: false, seconds: 0 }
  }
  return check('Journeys', 'playwright', ['test', ...pass, '--reporter=list,json', ...filter],
    { env: { PLAYWRIGHT_JSON_OUTPUT_FILE: journeyResults } })
}

// A run that crashes outside its tests counts as one failure.
function failures(outcome, failed = 0) {
  return outcome.passed ? failed : Math.max(failed, 1)
}

function read(file) {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    return undefined
  }
}
