/** `npm test`: runs every check, and ends with the totals. */
import { closeSync, mkdtempSync, openSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join, relative } from 'node:path'
import { findChromium, installPackages } from './install.mjs'
import { root, run, stopWithNpm } from './run.mjs'

stopWithNpm()
const reports = mkdtempSync(join(tmpdir(), 'qova-test-'))
process.on('exit', () => rmSync(reports, { recursive: true, force: true }))

const environment = { ...process.env }
const total = { passed: 0, failed: 0 }
const failures = []

/** Keeps failures, to repeat them at the end: by then the first ones are far up in a long output. */
function count(name, passed, failed, details = []) {
  total.passed += passed
  total.failed += failed
  if (failed > 0) failures.push([name, ...details].join('\n\n'))
}

/** Keeps the output of a check, which is only printed if it fails. */
async function check(name, program, ...options) {
  const started = performance.now()
  const file = join(reports, `${name.replaceAll(' ', '-')}.txt`)
  const output = openSync(file, 'w')
  const passed = await run(program, options, environment, ['ignore', output, output])
  closeSync(output)
  const said = readFileSync(file, 'utf8')
  count(name, Number(passed), Number(!passed), [said])
  const seconds = ((performance.now() - started) / 1000).toFixed(1)
  console.log(`\n── ${name}: ${passed ? 'passed' : 'FAILED'} in ${seconds} s`)
  return passed
}

/** Counts each test of a suite. A suite that ends without a report counts as one failure. */
async function suite(name, ...options) {
  console.log(`\n── ${name}`)
  const report = join(reports, `${name.replaceAll(' ', '-')}.json`)
  const reporters = ['--reporter=dot', '--reporter=json', `--outputFile.json=${report}`]
  const passed = await run('vitest', ['run', ...reporters, ...options], environment)
  let counted = { numPassedTests: 0, numFailedTests: 0, testResults: [] }
  try {
    counted = JSON.parse(readFileSync(report, 'utf8'))
  } catch {
    // no report: counted as a failure below
  }
  const failed = passed ? counted.numFailedTests : Math.max(1, counted.numFailedTests)
  count(name, counted.numPassedTests, failed, counted.testResults.flatMap(explain))
}

/** The reasons why a file or its tests failed. */
function explain({ name, message, assertionResults }) {
  const broken = assertionResults.filter(({ status }) => status === 'failed')
  const reasons = broken.map((test) => `${test.fullName}\n${test.failureMessages.join('\n')}`)
  if (message) reasons.unshift(message)
  return reasons.map((reason) => `${relative(root, name)}: ${reason}`)
}

/** If this machine lacks something, that counts as one failure with a clear message. */
async function prepare(name, work) {
  try {
    return await work()
  } catch (error) {
    console.error(`\n${error.message}`)
    count(name, 0, 1)
  }
}

await prepare('packages', installPackages)
if (total.failed === 0) {
  environment.PATH = [join(root, 'node_modules/.bin'), process.env.PATH].join(delimiter)
  await Promise.all([
    check('format', 'oxfmt', '--check'),
    check('lint', 'oxlint', '--deny-warnings'),
  ])
  await Promise.all([
    check('types of the app', 'vue-tsc', '--noEmit'),
    check('types of server and tools', 'vue-tsc', '--noEmit', '-p', 'tsconfig.node.json'),
    suite('unit tests'),
  ])
  const isBuilt = await check('build', 'npm', 'run', '--silent', 'build:journeys')
  environment.CHROMIUM_PATH = await prepare('Chromium', findChromium)
  if (isBuilt && environment.CHROMIUM_PATH) {
    await suite('journeys', '--config', 'e2e/vitest.config.ts')
  }
}

for (const failure of failures) console.log(`\nFailed: ${failure}`)
console.log(`\n${total.passed} passed, ${total.failed} failed`)
process.exitCode = total.failed > 0 ? 1 : 0
