// Runs before npm packages are installed, so it can only use Node.js itself.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const windows = process.platform === 'win32'

// Makes the commands of installed packages available.
function environment(more = {}) {
  const path = [join(process.cwd(), 'node_modules', '.bin'), process.env.PATH].join(delimiter)
  return { ...process.env, PATH: path, PLAYWRIGHT_SKIP_BROWSER_DOWNLOAD: '1', ...more }
}

/** @returns {Promise<{ code: number, output: string }>} output is empty if the command writes to the terminal itself */
export function run(command, args, { quiet = false, env = {} } = {}) {
  return new Promise((resolve, reject) => {
    const child = spawn(command, args, {
      stdio: quiet ? ['ignore', 'pipe', 'pipe'] : 'inherit',
      env: environment(env),
      shell: windows,
    })
    let output = ''
    child.stdout?.on('data', (text) => output += text)
    child.stderr?.on('data', (text) => output += text)
    child.on('error', reject)
    child.on('close', (code) => resolve({ code: code ?? 1, output }))
  })
}

export function installPackages() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) stop(`This needs Node.js 20.19 or newer, and this is ${process.version}. https://nodejs.org has it.`)
  if (packagesAreCurrent()) return

  console.log('Installing the npm packages ...')
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund'], { stdio: 'inherit', env: environment(), shell: windows })
  if (status !== 0) stop('The npm packages could not be installed: see above.')
}

function stop(message) {
  console.error(`\n${message}`)
  process.exit(1)
}

// npm lists the installed packages in node_modules. Optional packages for other systems are absent there.
function packagesAreCurrent() {
  if (!existsSync('node_modules/.package-lock.json')) return false
  const wanted = packagesIn('package-lock.json')
  const installed = packagesIn('node_modules/.package-lock.json')
  return Object.entries(wanted).every(([path, { version, optional }]) =>
    path === '' || (installed[path] ? installed[path].version === version : optional))
}

function packagesIn(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages
}
