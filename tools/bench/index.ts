/**
 * `npm run bench`: builds the app, starts it, measures it in Chromium and prints one table.
 * `npm run bench start scroll` measures only what it names.
 */
import { launchBrowser } from '../browser'
import { serveApp } from '../serve'
import { buildAll, folder } from './build'
import { measurePages } from './memory'
import { SLOW_DOWN } from './phone'
import { measurePlaying } from './play'
import { measureRequests } from './requests'
import { measureScrolling } from './scroll'
import { measureStart } from './start'
import { printTable, type Row } from './table'

const measures = {
  start: measureStart,
  scroll: measureScrolling,
  pages: measurePages,
  requests: measureRequests,
  play: measurePlaying,
}

const wanted = process.argv.slice(2)
const chosen = Object.entries(measures).filter(([name]) => !wanted.length || wanted.includes(name))

await buildAll()
const app = await serveApp({ from: 'build', folder, port: 0 })
const browser = await launchBrowser()
const rows: Row[] = []
try {
  for (const [name, measure] of chosen) {
    console.log(`Measuring: ${name} …`)
    rows.push(...(await measure(browser, app.address)))
  }
} finally {
  await browser.close()
  await app.close()
}
console.log(`\nOn a processor slowed down ${SLOW_DOWN} times, unless a line says otherwise:\n`)
printTable(rows)
