/** Measures choosing among a thousand songs to certify, and checks that only a countdown moves on the next page. */
import type { Browser } from 'playwright-core'
import { openPage, shows, visible } from '../../e2e/screen'
import { frameRow, middleRun, workOfFrames } from './frames'
import { openPhone, signIn, swipe, tap } from './phone'
import { photographSongs } from './photographs'
import type { Row } from './table'

const WORKS = 1000
const RUNS = 5
const PUSHES = 12
const TICKS = 10
const BETWEEN_TAPS = 200
const SECONDS = 5

/**
 * Builds works with distinct ids that share the given covers in turn: with 20 covers, place 23
 * gets the one at index 3. Places 0, 3, 6 and so on are private, the others public.
 */
const candidatesWith = (covers: string[]) =>
  Array.from({ length: WORKS }, (_, place) => ({
    song_id: 90_000_000 + place,
    title: `A song among many, ${place}`,
    cover_url: covers[place % covers.length],
    duration: 150,
    is_public: place % 3 > 0,
    created_at: '2026-03-05 10:00:00',
    eligible: true,
  }))

async function control(address: string, path: string, body: object): Promise<void> {
  const headers = { 'Content-Type': 'application/json' }
  await fetch(`${address}/control/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
}

export async function measureProof(browser: Browser, address: string): Promise<Row[]> {
  // Done first, because it opens and closes a phone of its own. Only the addresses of the covers
  // are kept.
  const covers = (await photographSongs(browser, address)).map(({ cover_url }) => cover_url)
  const phone = await openPhone(browser)
  const { page } = phone
  await signIn(phone, address)
  // Goes to the address itself instead of calling openHome, which has no way to pass the os
  // parameter.
  await page.goto(`${address}/?consent=given&os=android`)
  await shows(page, 'Create')

  // Has to be in place before the page opens and asks for its candidates. The answer holds all
  // thousand works and says that no more follow.
  await control(address, 'rules', {
    match: 'GET */evidence/batch-candidates',
    data: { items: candidatesWith(covers), pagination: { has_more: false } },
  })
  await openPage(page, '/pages/song-extra/evidence-batch-select')
  const work = visible(page, '.work')
  await work.first().waitFor()
  const scrolled: number[][] = []
  // The runs don't return to the top. Each goes on where the last one stopped, so five runs of
  // twelve pushes move the finger by 24,000 px in all.
  for (let run = 0; run < RUNS; run++) {
    const events = await phone.trace(async () => {
      for (let push = 0; push < PUSHES; push++) {
        await swipe(phone, { x: 195, y: 640 }, { x: 195, y: 240 }, 200)
      }
    })
    scrolled.push(workOfFrames(events))
  }
  // Read after the scrolling, as the rows have moved, and before the next trace, which the search
  // would otherwise burden.
  const boxes = await Promise.all((await work.all()).map((row) => row.boundingBox()))
  // Keeps rows whose top lies between 150 and 650, and aims 30 px below it: a row at 200 is tapped
  // at 230, one at 700 is dropped. Rows without a box are dropped too.
  const inSight = boxes.flatMap((box) => (box && box.y > 150 && box.y < 650 ? box.y + 30 : []))
  const ticked = await phone.trace(async () => {
    for (let tick = 0; tick < TICKS; tick++) {
      // Starts again at the first row when there are fewer rows than taps: with six in sight, the
      // seventh tap goes to the first. At least one row must be in sight.
      await tap(phone, { x: 195, y: inSight[tick % inSight.length]! })
      await page.waitForTimeout(BETWEEN_TAPS)
    }
  })
  // Fails with a timeout if no tap has ticked a work.
  await visible(page, '[aria-checked=true]').first().waitFor()
  await control(address, 'rules/clear', {})

  await openPage(page, '/pages/song-extra/evidence-rights')
  await visible(page, '.recent .work').first().waitFor()
  // Lets the page come to rest, so that changes from its loading aren't counted.
  await page.waitForTimeout(1000)
  const changed = await page.evaluate(async (seconds) => {
    // A set counts each node once, however often it changes. A countdown that rewrites the same
    // text every second therefore adds one place, not five.
    const places = new Set<Node>()
    const observer = new MutationObserver((changes) => {
      for (const { target } of changes) places.add(target)
    })
    const root = document.querySelector('[data-route="pages/song-extra/evidence-rights"]')!
    observer.observe(root, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    })
    await new Promise((resolve) => setTimeout(resolve, seconds * 1000))
    return places.size
  }, SECONDS)
  await phone.close()
  return [
    frameRow(`Scrolling ${WORKS} works to certify`, middleRun(scrolled)),
    frameRow(`Ticking ${TICKS} of them`, workOfFrames(ticked)),
    {
      what: `Places that ${SECONDS} seconds change beside unpaid certificates`,
      goal: '1, the countdown',
      result: String(changed),
      isMet: changed === 1,
    },
  ]
}
