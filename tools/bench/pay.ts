/** Measures how soon plans appear, what jumps when another plan is chosen, and scrolling the history of credits. */
import type { Browser } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { arrivalRow, timeTo, timeToBare } from './arrival'
import { frameRow, middleRun, workOfFrames } from './frames'
import { openHome, openPhone, type Phone, signIn, swipe, tap } from './phone'
import type { Row } from './table'

const MEMBERSHIP = '/pages/features/membership'
const PLANS = '[role=radio].card .price'
const RUNS = 5
const ROWS = 400
const PUSHES = 12
const SETTLED = 1_500

const control = (address: string, path: string, body: object) =>
  fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })

/** Opens plans that an earlier visit has stored, while the server answers slowly. */
async function measurePlans(browser: Browser, address: string): Promise<Row> {
  const plans: number[] = []
  const bare: number[] = []
  // A new phone for each run has a browser context of its own, so the stored plans can only come
  // from the first visit of the same run.
  for (let run = 0; run < RUNS; run++) {
    const phone = await openPhone(browser)
    const { page } = phone
    await signIn(phone, address)
    await openHome(phone, address)
    await openPage(page, MEMBERSHIP)
    await visible(page, PLANS).first().waitFor()
    await page.waitForTimeout(SETTLED) // until the plans are stored
    // Set only now, since the first visit needs a quick answer to store. With five seconds of
    // delay, plans that show up sooner must come from the storage.
    await control(address, 'rules', { match: 'GET */products', delayMs: 5_000 })
    await openHome(phone, address)
    await page.waitForTimeout(SETTLED)
    bare.push(await timeToBare(page))
    // The second timing starts from a settled home page, just as the first did, so that the two
    // can be compared.
    await openHome(phone, address)
    await page.waitForTimeout(SETTLED)
    plans.push(await timeTo(page, MEMBERSHIP, PLANS))
    // The rule lives on the server and outlasts the phone. Left in place, it would also slow down
    // the first visit of the next run.
    await control(address, 'rules/clear', {})
    await phone.close()
  }
  return arrivalRow('Plans on screen, from the stored catalogue', plans, bare)
}

/** Adds up all layout shifts, as browsers measure them. */
function watchShifts(): void {
  // The sum is kept on the window because this function runs inside the page, where the variables
  // of this module don't exist. A later call reads it from there.
  Object.assign(window, { shifts: 0 })
  // Without the buffered option, the observer only receives shifts from now on. Those of the
  // page's loading are left out.
  new PerformanceObserver((list) => {
    for (const entry of list.getEntries()) {
      // The entry's hadRecentInput isn't looked at, so shifts right after a tap count as well.
      // Those are the ones that choosing a plan can cause.
      const { value } = entry as PerformanceEntry & { value: number }
      ;(window as unknown as { shifts: number }).shifts += value
    }
  }).observe({ type: 'layout-shift' })
}

async function openSigned(browser: Browser, address: string, url: string): Promise<Phone> {
  const phone = await openPhone(browser)
  await signIn(phone, address)
  await openHome(phone, address)
  await openPage(phone.page, url)
  return phone
}

async function measureChoice(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openSigned(browser, address, MEMBERSHIP)
  const { page } = phone
  const cards = visible(page, '[role=radio].card')
  await cards.first().waitFor()
  await page.waitForTimeout(SETTLED)
  await page.evaluate(watchShifts)
  const runs: number[][] = []
  // Counted once, before the first tap, and used again for the name of the row.
  const count = await cards.count()
  for (let place = 0; place < count; place++) {
    const card = cards.nth(place)
    const box = (await card.boundingBox())!
    // Keeps the tap inside the viewport, which is 390 px wide. A card at x = 350 with a width of
    // 120 has its middle at 410, so it is tapped at 380. One with its middle at -60 is tapped at
    // 10.
    const point = { x: Math.min(380, Math.max(10, box.x + box.width / 2)), y: box.y + 40 }
    const change = async () => {
      await tap(phone, point)
      // Waits inside the trace, so that the frames drawn after the tap are recorded too.
      await page.waitForTimeout(800)
    }
    runs.push(workOfFrames(await phone.trace(change)))
  }
  const shifts = await page.evaluate(() => (window as unknown as { shifts: number }).shifts)
  await phone.close()
  return [
    frameRow(`${count} changes of plan`, runs.flat()),
    {
      what: 'What jumps meanwhile',
      goal: 'nothing',
      result: shifts.toFixed(3),
      isMet: shifts < 0.001,
    },
  ]
}

async function measureHistory(browser: Browser, address: string): Promise<Row> {
  // Every fourth entry adds 100 credits, beginning with the first, and the three after it take 20
  // each. A total of one page lets all 400 arrive in a single answer.
  const items = Array.from({ length: ROWS }, (_, index) => ({
    id: index + 1,
    action: 'music_generation',
    action_text: 'Music generation',
    description: `Song number ${index}`,
    credit: index % 4 ? -20 : 100,
    created_at: '2026-01-05 10:00:00',
  }))
  // The rule has to exist before the page opens and asks for the history.
  await control(address, 'rules', {
    match: 'GET */credit-history',
    data: { items, total_pages: 1 },
  })
  const phone = await openSigned(browser, address, '/pages/profile/credit-history')
  await phone.page.getByText('Song number 0').waitFor()
  const runs: number[][] = []
  for (let run = 0; run < 3; run++) {
    await phone.page.waitForTimeout(SETTLED)
    const thumb = async () => {
      for (let push = 0; push < PUSHES; push++) {
        // Runs 0 and 2 move the finger up and run 1 moves it down, so the second run scrolls back
        // over what the first one passed. Twelve pushes of 250 px make 3,000 px of finger travel a
        // run.
        const [from, to] = run % 2 ? [350, 600] : [600, 350]
        await swipe(phone, { x: 195, y: from }, { x: 195, y: to }, 120)
      }
    }
    runs.push(workOfFrames(await phone.trace(thumb)))
  }
  await phone.close()
  await control(address, 'rules/clear', {})
  return frameRow(`Scrolling ${ROWS} changes of credits`, middleRun(runs))
}

/**
 * The measurements are awaited one after the other. They share the rules of one server, so running
 * together, one could clear the rules that another still needs.
 */
export const measurePay = async (browser: Browser, address: string): Promise<Row[]> => [
  await measurePlans(browser, address),
  ...(await measureChoice(browser, address)),
  await measureHistory(browser, address),
]
