/** Checks that pages leave no memory behind when they close. */
import type { Browser } from 'playwright-core'
import { openPage, shows } from '../../e2e/screen'
import { openHome, openPhone, type Phone, signIn, withPlainHeap } from './phone'
import type { Row } from './table'

/**
 * Visits made before the first reading, so that what the page loads or fills once on first use
 * belongs to the baseline and not to the growth. Spread over five routes, 20 visits open each of
 * them four times.
 */
const WARM_UP = 20
const visits = [
  {
    what: 'Heap after opening and closing 100 pages',
    times: 100,
    routes: [
      'pages/legal/paid-service-agreement',
      'pages/legal/privacy',
      'pages/legal/agreement',
      'pages/auth/register',
      'pages/rank/rank',
    ],
  },
  {
    what: 'The same after 50 visits to the downloads of a song',
    times: 50,
    routes: ['pages/song-extra/download?songId=20481106'],
  },
]

/** A row with the growth of the heap. */
export function heapRow(what: string, before: number, after: number): Row {
  // Growth relative to the first reading: from 40 MB to 41 MB is 0.025, shown as 2.5 %, which
  // meets the goal. A heap that shrank gives a negative growth and meets it too. The goal is
  // checked against the unrounded value, so 4.96 % is shown as 5.0 % and still passes.
  const growth = after / before - 1
  return {
    what,
    goal: '< 5 %',
    result: `${(growth * 100).toFixed(1)} % (${before.toFixed(1)} to ${after.toFixed(1)} MB)`,
    isMet: growth < 0.05,
  }
}

const VISITS = 50

/** Measures the memory that a page leaves behind when the demo account opens it again and again. */
export const measureVisits = (
  address: string,
  place: string,
  open: (phone: Phone) => Promise<unknown>,
): Promise<Row> =>
  withPlainHeap(async (browser) => {
    const phone = await openPhone(browser, 1)
    await phone.page.emulateMedia({ reducedMotion: 'reduce' })
    // Must come before the home page opens, because the token is only stored by a script that runs
    // at the next load.
    await signIn(phone, address)
    await openHome(phone, address)
    async function visit(times: number) {
      for (let visited = 0; visited < times; visited++) {
        await open(phone)
        await phone.page.goBack()
        await shows(phone.page, 'Create')
      }
    }
    await visit(WARM_UP)
    const before = await phone.heap()
    // Runs on the same loaded page as the warm-up. A reload between the two readings would throw
    // away the heap that they compare.
    await visit(VISITS)
    const after = await phone.heap()
    await phone.close()
    return heapRow(`Heap after ${VISITS} visits to ${place}`, before, after)
  })

/**
 * Leaves the browser it is given unused, as the heap has to be read in one that withPlainHeap
 * launches and closes itself.
 */
export const measurePages = (_: Browser, address: string): Promise<Row[]> =>
  withPlainHeap((browser) => visitPages(browser, address))

async function visitPages(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser, 1)
  const { page } = phone
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await openHome(phone, address)

  async function visit(routes: string[], times: number) {
    for (let visited = 0; visited < times; visited++) {
      // Takes the routes in turn: 100 visits to five routes open each 20 times, and a single route
      // is opened every time. The list must not be empty.
      await openPage(page, routes[visited % routes.length]!)
      await page.goBack()
      await shows(page, 'Create')
    }
  }
  const rows: Row[] = []
  // The entries share one page, so the second starts with whatever the first left behind. Its own
  // warm-up and its own first reading keep that out of its growth.
  for (const { what, times, routes } of visits) {
    await visit(routes, WARM_UP)
    const before = await phone.heap()
    await visit(routes, times)
    rows.push(heapRow(what, before, await phone.heap()))
  }
  await phone.close()
  return rows
}
