/** Measures the work that a growing reply causes, and the memory that conversations leave behind. */
import type { Browser } from 'playwright-core'
import { pagesPath } from './build'
import type { TurnBench } from './pages/turns'
import { median, openPhone, withPlainHeap } from './phone'
import type { Row } from './table'

const RUNS = 5
const TURNS = 100
/** A quarter of a frame, in ms. */
const MOST_WORK = 4
/**
 * In percent of the heap after the warm-up.
 */
const MOST_GROWTH = 5

type BenchWindow = Window & { turns: TurnBench }

async function openTurns(browser: Browser, address: string, slowDown?: number) {
  const phone = await openPhone(browser, slowDown)
  await phone.page.goto(`${address}${pagesPath}turns.html`)
  // `hear` and `rest` reach into `window.turns`, so neither may run before the page's script has
  // put it there.
  await phone.page.waitForFunction(() => 'turns' in window)
  const hear = (atOnce = 2) =>
    phone.page.evaluate((pieces) => (window as unknown as BenchWindow).turns.hear(pieces), atOnce)
  const rest = () => phone.page.evaluate(() => (window as unknown as BenchWindow).turns.rest())
  return { ...phone, hear, rest }
}

export async function measureTurns(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openTurns(browser, address)
  // This first reply isn't timed, so work that happens only once stays out of the runs.
  await phone.hear()
  const times: number[] = []
  for (let run = 0; run < RUNS; run++) {
    let applied = 0
    const work = await phone.work(async () => (applied = await phone.hear()))
    // The work of a rest is taken off first, so only the reply's own share is divided among the
    // applied pieces. With 130 ms for the reply, 10 ms for the rest and 40 pieces, a piece costs 3
    // ms.
    times.push((work - (await phone.work(phone.rest))) / applied)
  }
  await phone.close()

  const growth = await withPlainHeap(async (plain) => {
    const quick = await openTurns(plain, address, 1)
    // Five drafts fill what is loaded or kept once, before the first reading of the heap.
    for (let turn = 0; turn < 5; turn++) await quick.hear(100)
    const before = await quick.heap()
    for (let turn = 0; turn < TURNS; turn++) await quick.hear(100)
    const after = await quick.heap()
    await quick.close()
    // Growth in percent: from 20 MB to 20.5 MB gives 2.5, which meets the goal.
    return (after / before - 1) * 100
  })
  return [
    {
      what: 'Work for each piece of a draft that is applied',
      goal: `< ${MOST_WORK} ms`,
      result: `${median(times).toFixed(1)} ms`,
      isMet: median(times) < MOST_WORK,
    },
    {
      what: 'Heap after 100 drafts',
      goal: `< ${MOST_GROWTH} %`,
      result: `${growth.toFixed(1)} %`,
      isMet: growth < MOST_GROWTH,
    },
  ]
}
