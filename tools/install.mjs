/** Installs what the project needs and this machine lacks: npm packages and, for tests, Chromium. */
import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { root, run } from './run.mjs'

export { root }

const readJson = (path) => JSON.parse(readFileSync(join(root, path), 'utf8'))

const installed = 'node_modules/.package-lock.json'

/** npm writes its list of what is installed last: an install that was stopped leaves none. */
function isInstalled() {
  if (!existsSync(join(root, installed))) return false
  const { packages } = readJson(installed)
  return Object.entries(readJson('package-lock.json').packages).every(
    ([path, { version, optional }]) =>
      path === '' ||
      optional ||
      (packages[path]?.version === version && existsSync(join(root, path))),
  )
}

export async function installPackages() {
  if (isInstalled()) return
  console.log('Installing packages …')
  const command = existsSync(join(root, installed)) ? 'install' : 'ci'
  if (!(await run('npm', [command, '--no-audit', '--no-fund', '--loglevel=error']))) {
    throw new Error(`The packages could not be installed: "npm ${command}" tells why.`)
  }
}

function findOnPath(names) {
  for (const folder of [...(process.env.PATH ?? '').split(delimiter), '/usr/bin']) {
    for (const name of names) {
      const path = join(folder, name)
      try {
        accessSync(path, constants.X_OK)
        return path
      } catch {
        // not in this folder
      }
    }
  }
}

const advice = 'Install it, or name it in CHROMIUM_PATH.'

/** The browser that tests run in: the one `CHROMIUM_PATH` names, any on PATH, or Debian's package. */
export function findChromium() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const found = process.env.CHROMIUM_PATH || findOnPath(names)
  if (found) return found
  if (process.getuid?.() !== 0 || !findOnPath(['apt-get'])) {
    throw new Error(`No Chromium found. ${advice}`)
  }
  console.log('Installing Chromium …')
  const apt = (...args) =>
    execFileSync('apt-get', ['-qq', ...args], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  try {
    apt('update')
    apt('install', '-y', '--no-install-recommends', 'chromium')
  } catch {
    // told by apt-get
  }
  const fresh = findOnPath(names)
  if (!fresh) throw new Error(`Chromium could not be installed. ${advice}`)
  return fresh
}
