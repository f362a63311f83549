/** Installs what the project needs and this machine lacks: npm packages and, for tests, Chromium. */
import { spawnSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { root, run } from './run.mjs'

const readJson = (path) => JSON.parse(readFileSync(join(root, path), 'utf8'))

const installed = 'node_modules/.package-lock.json'

/** npm writes its list of installed packages last. After an interrupted install it is missing or incomplete. */
function isInstalled() {
  let packages
  try {
    packages = readJson(installed).packages
  } catch {
    return false
  }
  return Object.entries(readJson('package-lock.json').packages).every(
    ([path, { version, optional }]) =>
      path === '' ||
      optional ||
      (packages[path]?.version === version && existsSync(join(root, path))),
  )
}

function checkNode() {
  const { engines } = readJson('package.json')
  const wanted = engines.node.replace('>=', '')
  if (wanted.localeCompare(process.versions.node, 'en', { numeric: true }) > 0) {
    throw new Error(`This is Node.js ${process.versions.node}. QOVA needs ${wanted} or newer.`)
  }
}

export async function installPackages() {
  checkNode()
  if (isInstalled()) return
  console.log('Installing packages …')
  const command = existsSync(join(root, installed)) ? 'install' : 'ci'
  if (!(await run('npm', [command, '--no-audit', '--no-fund', '--loglevel=error']))) {
    throw new Error(`The packages could not be installed: "npm ${command}" tells why.`)
  }
}

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

/** Tells whether a program is a Chromium that starts. After an interrupted install it doesn't. */
function isChromium(path) {
  if (!existsSync(path)) return false
  const { stdout } = spawnSync(path, ['--version'], { encoding: 'utf8', timeout: 30_000 })
  return /chrom/i.test(stdout ?? '')
}

const findOnPath = () =>
  [...(process.env.PATH ?? '').split(delimiter), '/usr/bin']
    .flatMap((folder) => names.map((name) => join(folder, name)))
    .find(isChromium)

const advice = 'Install it, or name it in CHROMIUM_PATH.'

function installChromium() {
  console.log('Installing Chromium …')
  for (const command of [
    'dpkg --configure -a', // completes an interrupted install
    'apt-get -qq update',
    'apt-get -qq -o DPkg::Lock::Timeout=300 install -y -f --no-install-recommends chromium',
  ]) {
    spawnSync(command, {
      shell: true,
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
}

/** Finds the browser for tests: the one that `CHROMIUM_PATH` names, any on PATH, or Debian's package. */
export function findChromium() {
  const named = process.env.CHROMIUM_PATH
  if (named) {
    if (isChromium(named)) return named
    throw new Error(`CHROMIUM_PATH is "${named}", not the path of a Chromium that starts.`)
  }
  const found = findOnPath()
  if (found) return found
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) {
    throw new Error(`No Chromium found. ${advice}`)
  }
  // Tries twice, because an interrupted install may still be running during the first try.
  for (let tries = 0; tries < 2; tries++) {
    installChromium()
    const fresh = findOnPath()
    if (fresh) return fresh
  }
  throw new Error(`Chromium could not be installed. ${advice}`)
}
