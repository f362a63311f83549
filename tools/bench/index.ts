/**
 * `npm run bench`: builds the app, starts it, measures it in Chromium and prints one table.
 * `npm run bench start scroll` only runs these two measurements.
 */
import './production'
import { rmSync } from 'node:fs'
import { availableParallelism, loadavg } from 'node:os'
import { withinTime } from '@/utils/withinTime'
import { launchBrowser } from '../browser'
import { serveApp } from '../serve'
import { measureBadges } from './badges'
import { buildAll, folder } from './build'
import { measureChat } from './chat'
import { measureComments } from './comments'
import { measureConversations } from './conversations'
import { measureDirector } from './director'
import { measureExtras } from './extras'
import { measureLists } from './lists'
import { measureMedia } from './media'
import { measurePages } from './memory'
import { measurePay } from './pay'
import { SLOW_DOWN } from './phone'
import { measurePlaying } from './play'
import { measureProof } from './proof'
import { measureRequests } from './requests'
import { measureScrolling } from './scroll'
import { measureStart } from './start'
import { printTable, type Row } from './table'
import { measureTurns } from './turns'
import { measureWorks } from './works'

/**
 * The keys are the words that the command line accepts, and their order is the order of the
 * measurements, whatever order the command line has. A new measurement must take the browser and
 * the address and promise rows.
 */
const measures = {
  start: measureStart,
  scroll: measureScrolling,
  pages: measurePages,
  requests: measureRequests,
  play: measurePlaying,
  turns: measureTurns,
  comments: measureComments,
  chat: measureChat,
  conversations: measureConversations,
  media: measureMedia,
  extras: measureExtras,
  pay: measurePay,
  proof: measureProof,
  badges: measureBadges,
  director: measureDirector,
  works: measureWorks,
  lists: measureLists,
}

/** Time limit in ms for each measurement, in case a browser hangs. */
const LONGEST = 600_000

const wanted = process.argv.slice(2)
/**
 * Without names everything runs. A name that isn't a key above selects nothing and raises no
 * error.
 */
const chosen = Object.entries(measures).filter(([name]) => !wanted.length || wanted.includes(name))

await buildAll()
/**
 * The build must be finished by now, because the server takes its files from `folder`. Port 0 lets
 * the system pick a free one, so the address is known only from `app.address`.
 */
const app = await serveApp({ from: 'build', folder, port: 0 })
const browser = await launchBrowser()
const rows: Row[] = []
try {
  for (const [name, measure] of chosen) {
    console.log(`Measuring: ${name} …`)
    // A measurement that fails or takes too long becomes a row with an unmet goal, and the next
    // one still runs. Its rows are added together at the end, so a failure leaves none of them
    // behind.
    try {
      rows.push(...(await withinTime(measure(browser, app.address), LONGEST)))
    } catch (error) {
      const result = `none: ${(error as Error).message}`
      rows.push({ what: `Measuring: ${name}`, goal: 'a result', result, isMet: false })
      // Running out of time ends the wait but not the work. Closing the contexts stops pages that
      // would otherwise take processor time from the next measurement.
      await Promise.all(browser.contexts().map((context) => context.close()))
    }
    // Removes what this measurement has left on the server.
    await fetch(`${app.address}/control/reset`, { method: 'POST' })
  }
} finally {
  // Also runs after an error. The folder goes last, since the server uses it until it is closed.
  await browser.close()
  await app.close()
  rmSync(folder, { recursive: true })
}
console.log(`\nOn a processor slowed down ${SLOW_DOWN} times, unless a line says otherwise:\n`)
printTable(rows)

/**
 * The first of the three averages covers the last minute. A load above the number of processors
 * means that programs had to wait: with 8 processors, 11.6 prints the notice with load 12, and 7.9
 * prints nothing.
 */
const [load = 0] = loadavg()
if (load > availableParallelism()) {
  console.log(
    `\nThis machine is busy (load ${load.toFixed(0)}): on a calm one, times and frames are shorter.`,
  )
}
