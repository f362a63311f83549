/** `npm test`: every check, one after the other, and a closing line that counts them. */
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findChromium, installPackages, root } from './install.mjs'

installPackages()
const chromium = findChromium()
const reports = mkdtempSync(join(tmpdir(), 'qova-test-'))
const total = { passed: 0, failed: 0 }

function run(command) {
  return new Promise((resolve) => {
    spawn('npx', ['--no-install', ...command], {
      cwd: root,
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: { ...process.env, CHROMIUM_PATH: chromium },
    }).on('close', (code) => resolve(code === 0))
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

await check('format', 'oxfmt', '--check')
await check('lint', 'oxlint', '--deny-warnings')
await check('types of the app', 'vue-tsc', '--noEmit')
await check('types of server and tools', 'vue-tsc', '--noEmit', '-p', 'tsconfig.node.json')
await suite('unit tests')
if (await check('build', 'vite', 'build', '--mode', 'journeys', '--logLevel', 'warn')) {
  await suite('journeys', '--config', 'e2e/vitest.config.ts')
}

rmSync(reports, { recursive: true, force: true })
console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exitCode = total.failed > 0 ? 1 : 0
