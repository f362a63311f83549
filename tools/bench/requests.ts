/** What the app's client adds to the bare transport: parameters, signature, merging, reading. */
import type { Browser } from 'playwright-core'
import { pagesPath } from './build'
import type { RequestBench } from './pages/requests'
import { medianOf, openPhone } from './phone'
import type { Row } from './table'

const RUNS = 7
const REQUESTS = 100

type Way = keyof RequestBench
type BenchWindow = Window & { bench: RequestBench }

export async function measureRequests(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser)
  await phone.page.goto(`${address}${pagesPath}requests.html`)
  await phone.page.waitForFunction(() => 'bench' in window)

  const send = (way: Way, times: number) =>
    phone.page.evaluate(([way, times]) => (window as unknown as BenchWindow).bench[way](times), [
      way,
      times,
    ] as const)
  const scriptTimeOf = async (way: Way) =>
    (await phone.scriptTime(() => send(way, REQUESTS))) / REQUESTS

  const status = await send('client', REQUESTS)
  if (status !== 20000) throw new Error(`The signed request was refused: ${status}`)
  await send('transport', REQUESTS)

  const added = await medianOf(
    RUNS,
    async () => (await scriptTimeOf('client')) - (await scriptTimeOf('transport')),
  )
  await phone.close()
  return [
    {
      what: 'Script that a signed request adds to the transport',
      goal: '< 1 ms',
      result: `${added.toFixed(2)} ms`,
      isMet: added < 1,
    },
  ]
}
