/** `npm test`: every check, one after the other, and a closing line that counts them. */
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { constants, tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { findChromium, installPackages, root } from './install.mjs'

const reports = mkdtempSync(join(tmpdir(), 'qova-test-'))
const environment = { ...process.env }
const total = { passed: 0, failed: 0 }
let running

function finish() {
  rmSync(reports, { recursive: true, force: true })
  console.log(`\n${total.passed} passed, ${total.failed} failed`)
}

for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
  process.on(signal, () => {
    running?.kill(signal)
    rmSync(reports, { recursive: true, force: true })
    process.exit(128 + constants.signals[signal])
  })
}

function run([program, ...options]) {
  return new Promise((resolve) => {
    running = spawn(program, options, {
      cwd: root,
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: environment,
    })
      .on('error', (error) => {
        console.error(error.message)
        resolve(false)
      })
      .on('close', (code) => resolve(code === 0))
  })
}

async function check(name, ...command) {
  const started = performance.now()
  console.log(`\n── ${name}`)
  const passed = await run(command)
  total[passed ? 'passed' : 'failed']++
  const seconds = ((performance.now() - started) / 1000).toFixed(1)
  console.log(`── ${name}: ${passed ? 'passed' : 'FAILED'} in ${seconds} s`)
  return passed
}

/** A suite counts by its tests; one that broke before it could report counts as one failure. */
async function suite(name, ...options) {
  console.log(`\n── ${name}`)
  const report = join(reports, `${name.replaceAll(' ', '-')}.json`)
  const passed = await run([
    'vitest',
    'run',
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
    ...options,
  ])
  let counted = { numPassedTests: 0, numFailedTests: 0 }
  try {
    counted = JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    // no report: the failure below counts
  }
  total.passed += counted.numPassedTests
  total.failed += passed ? counted.numFailedTests : Math.max(1, counted.numFailedTests)
}

/** What this machine lacks is one failure, told in plain words. */
function prepare(work) {
  try {
    return work()
  } catch (error) {
    console.error(`\n${error.message}`)
    total.failed++
  }
}

prepare(installPackages)
if (total.failed === 0) {
  environment.PATH = [join(root, 'node_modules/.bin'), process.env.PATH].join(delimiter)
  environment.CHROMIUM_PATH = prepare(findChromium)

  await check('format', 'oxfmt', '--check')
  await check('lint', 'oxlint', '--deny-warnings')
  await check('types of the app', 'vue-tsc', '--noEmit')
  await check('types of server and tools', 'vue-tsc', '--noEmit', '-p', 'tsconfig.node.json')
  await suite('unit tests')
  const isBuilt = await check('build', 'npm', 'run', '--silent', 'build:journeys')
  if (isBuilt && environment.CHROMIUM_PATH) {
    await suite('journeys', '--config', 'e2e/vitest.config.ts')
  }
}
finish()
process.exitCode = total.failed > 0 ? 1 : 0
