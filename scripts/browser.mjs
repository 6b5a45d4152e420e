// Runs before npm packages are installed, so it can only use Node.js itself.
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The headless shell comes first: it is lighter, and the full browser has hung when closing pages.
const headlessShell = 'chromium-headless-shell'
const commands = [headlessShell, 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']

const usualPlaces = {
  darwin: ['/Applications', join(process.env.HOME ?? '', 'Applications')].flatMap((folder) => [
    `${folder}/Google Chrome.app/Contents/MacOS/Google Chrome`,
    `${folder}/Chromium.app/Contents/MacOS/Chromium`,
  ]),
  win32: ['PROGRAMFILES', 'PROGRAMFILES(X86)', 'LOCALAPPDATA'].flatMap((name) => [
    join(process.env[name] ?? '', 'Google/Chrome/Application/chrome.exe'),
    join(process.env[name] ?? '', 'Chromium/Application/chrome.exe'),
  ]),
  linux: ['/usr/bin/chromium', '/snap/bin/chromium', '/opt/google/chrome/chrome'],
}

/** @returns {string | undefined} the path of the installed Chrome or Chromium */
export function findBrowser() {
  if (process.env.CHROME_PATH) return process.env.CHROME_PATH
  const ending = process.platform === 'win32' ? '.exe' : ''
  const onPath = commands.flatMap((command) =>
    (process.env.PATH ?? '').split(delimiter).filter(Boolean).map((folder) => join(folder, command + ending)))
  return [...onPath, ...usualPlaces[process.platform] ?? []].find((file) => existsSync(file))
}

export const whatToInstall =
  'No Chrome or Chromium was found. Install one (https://www.google.com/chrome), or set CHROME_PATH to where it is.'

const webKitPackages = ['webkit2gtk-driver', 'gir1.2-webkit2-4.1', 'python3-gi', 'xvfb']

/** Whether the engine of iPhone browsers is installed, with the tools that journeys/iphone needs. */
export function hasWebKit() {
  const answers = (command, ...args) => spawnSync(command, args).status === 0
  return answers('which', 'WebKitWebDriver', 'Xvfb')
    && answers('/usr/bin/python3', '-c', 'import gi; gi.require_version("Gtk", "3.0"); gi.require_version("WebKit2", "4.1")')
}

export const whatWebKitNeeds = `the journeys on an iPhone. They need WebKit, on Debian: apt-get install ${webKitPackages.join(' ')}`

// Installs missing packages on Debian if run as root.
export function installBrowser() {
  if (process.getuid?.() !== 0 || !isDebian()) return
  const missing = [
    ...process.env.CHROME_PATH || existsSync(`/usr/bin/${headlessShell}`) ? [] : [headlessShell],
    ...hasChineseFont() ? [] : ['fonts-noto-cjk'],
    ...hasWebKit() ? [] : webKitPackages,
  ]
  if (missing.length === 0) return

  console.log(`Installing ${missing.join(' and ')} ...`)
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (...args) => spawnSync('apt-get', ['-q', ...args], { env, encoding: 'utf8' })
  apt('update')
  const { status, stdout, stderr } = apt('install', '-y', '--no-install-recommends', ...missing)
  if (status !== 0) console.error(stdout, stderr)
}

function isDebian() {
  return existsSync('/etc/os-release') && /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))
}

function hasChineseFont() {
  return Boolean(spawnSync('fc-list', [':lang=zh-cn', 'family'], { encoding: 'utf8' }).stdout?.trim())
}
