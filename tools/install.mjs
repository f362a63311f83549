/** Installs what the project needs and this machine lacks: npm packages and, for tests, Chromium. */
import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const root = fileURLToPath(new URL('..', import.meta.url))

const readJson = (path) => JSON.parse(readFileSync(join(root, path), 'utf8'))

function isInstalled([name, version]) {
  const manifest = `node_modules/${name}/package.json`
  return existsSync(join(root, manifest)) && readJson(manifest).version === version
}

export function installPackages() {
  const { dependencies, devDependencies } = readJson('package.json')
  if (Object.entries({ ...dependencies, ...devDependencies }).every(isInstalled)) return
  console.log('Installing packages …')
  const command = existsSync(join(root, 'node_modules')) ? 'install' : 'ci'
  execFileSync('npm', [command, '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
}

function findOnPath(names) {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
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

/** The browser that tests run in: the one `CHROMIUM_PATH` names, any on PATH, or Debian's package. */
export function findChromium() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const found = process.env.CHROMIUM_PATH || findOnPath(names)
  if (found) return found
  if (process.getuid?.() !== 0 || !findOnPath(['apt-get'])) {
    throw new Error('No Chromium found. Install it, or name it in CHROMIUM_PATH.')
  }
  console.log('Installing Chromium …')
  const apt = (...args) =>
    execFileSync('apt-get', ['-qq', ...args], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  apt('update')
  apt('install', '-y', 'chromium')
  return findOnPath(names)
}
