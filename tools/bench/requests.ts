/** Measures the work that the app's client adds to a request, such as the signature. */
import type { Browser } from 'playwright-core'
import { pagesPath } from './build'
import type { RequestBench } from './pages/requests'
import { median, openPhone } from './phone'
import type { Row } from './table'

const RUNS = 15
const REQUESTS = 100

type Way = Parameters<RequestBench['send']>[0]
type BenchWindow = Window & { bench: RequestBench }

export async function measureRequests(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser)
  const { page } = phone
  await page.goto(`${address}${pagesPath}requests.html`)
  // The page's script sets bench in its last statement, so once it exists, the rest of that script
  // has run.
  await page.waitForFunction(() => 'bench' in window)
  // Must finish before anything is timed: from then on, requests are answered inside the page. If
  // the signed request is refused, this throws and the measurement ends.
  await page.evaluate(() => (window as unknown as BenchWindow).bench.prepare())

  const send = (way: Way) =>
    page.evaluate(([way, times]) => (window as unknown as BenchWindow).bench.send(way, times), [
      way,
      REQUESTS,
    ] as const)
  const times = { transport: [] as number[], client: [] as number[] }
  for (let run = 0; run < RUNS; run++) {
    // Alternates the two ways within each run, so that a gradual change in speed affects both
    // alike.
    for (const way of ['transport', 'client'] as const) {
      // The work covers a whole batch: 250 ms for 100 requests is 2.5 ms each.
      times[way].push((await phone.work(() => send(way))) / REQUESTS)
    }
  }
  await phone.close()

  // Each way gets its own median before they are subtracted: 2.50 ms and 1.80 ms leave 0.70 ms,
  // which meets the goal.
  const client = median(times.client)
  const transport = median(times.transport)
  return [
    {
      what: 'Script that a signed request adds to the transport',
      goal: '< 1 ms',
      result: `${(client - transport).toFixed(2)} ms (${client.toFixed(2)} to ${transport.toFixed(2)})`,
      isMet: client - transport < 1,
    },
  ]
}
