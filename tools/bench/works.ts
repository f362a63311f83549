/** Measures the user's own profile: how soon it appears, scrolling 2,000 songs, and what a change draws again. */
import type { Browser, Page } from 'playwright-core'
import { shows, tab, visible } from '../../e2e/screen'
import { arrivalRow, timeTo, timeToBare } from './arrival'
import { frameRow, middleRun, workOfFrames } from './frames'
import { heapRow } from './memory'
import { openHome, openPhone, type Phone, signIn, swipe, withPlainHeap } from './phone'
import { photographSongs } from './photographs'
import type { Row } from './table'

const WORKS = 2000
const RUNS = 3
const PUSHES = 12
/**
 * The pause in ms after which the page counts as being at rest.
 */
const SETTLED = 1_500
const MENUS = 50
const WARM_UP = 5

const works = (page: Page) => visible(page, '.profile .work')

/**
 * Adds or clears the rules by which the server answers. They stay in force for later measurements
 * until `rules/clear` is posted.
 */
const control = (address: string, path: string, body: object) =>
  fetch(`${address}/control/${path}`, { method: 'POST', body: JSON.stringify(body) })

async function openProfile({ page }: Phone): Promise<void> {
  await tab(page, 'Profile').click()
  await works(page).first().waitFor()
  await page.waitForTimeout(SETTLED)
}

/** Opens the profile while the server answers slowly. */
async function measureVisit(phone: Phone, address: string): Promise<Row> {
  const { page } = phone
  const times: number[] = []
  const bare: number[] = []
  // This first visit isn't timed. It gives the app the chance to keep the songs, so each timed
  // visit is a repeated one.
  await openProfile(phone)
  // Set only after the first visit. Works that appear in less than 3 s can't have waited for one
  // of the delayed answers.
  await control(address, 'rules', { match: 'GET */serv/*', delayMs: 3_000 })
  for (let run = 0; run < RUNS; run++) {
    await tab(page, 'Create').click()
    await shows(page, 'Create')
    await page.waitForTimeout(SETTLED)
    bare.push(await timeToBare(page))
    await page.goBack()
    await shows(page, 'Create')
    await page.waitForTimeout(SETTLED)
    // `timeTo` takes selectors, whereas `tab` gives a locator, so the tab gets an attribute that a
    // selector can find. It is set in each run, as the page may have been loaded anew since.
    await tab(page, 'Profile').evaluate((element) => element.setAttribute('data-bench', ''))
    times.push(await timeTo(page, '[data-bench]', '.profile .work'))
  }
  // Without this, the delay would also slow the measurements that follow.
  await control(address, 'rules/clear', {})
  return arrivalRow('Own works on screen, second visit', times, bare)
}

/** Makes the server answer with many songs, each with a rank in the chart and a proof. */
async function showMany(browser: Browser, address: string): Promise<void> {
  const songs = await photographSongs(browser, address)
  // Repeats the photographed songs until there are 2,000. The new `id` comes after the spread and
  // replaces the copied one, so no two rows share an id. With 10 songs, place 25 copies song 5 and
  // gets the id 1000025.
  const list = Array.from({ length: WORKS }, (_, place) => ({
    ...songs[place % songs.length],
    id: 1_000_000 + place,
  }))
  // Gives the same facts to each song, under its id as the key.
  const byId = <T>(facts: T) => Object.fromEntries(list.map(({ id }) => [id, facts]))
  // A single page holds the whole list, so scrolling never has to ask for a further one.
  const pagination = { page: 1, total_pages: 1, total: WORKS }
  await control(address, 'rules', { match: 'GET */v1/songs', data: { list, pagination } })
  await control(address, 'rules', {
    match: '*/songs/batch-ranking',
    data: byId({ type: 'week_wave', rank: 42, wave_value: 939 }),
  })
  await control(address, 'rules', {
    match: '*/evidence/batch-records',
    data: { records: byId({ id: 1, status: 'completed' }) },
  })
}

async function measureScrolling(phone: Phone): Promise<Row[]> {
  const { page } = phone
  const bar: number[][] = []
  const scrolled: number[][] = []
  // Moves a finger up or down the middle of the screen in 200 ms. From 700 to 200 scrolls towards
  // the end of the list.
  const push = (from: number, to: number) =>
    swipe(phone, { x: 195, y: from }, { x: 195, y: to }, 200)
  for (let run = 0; run < RUNS; run++) {
    const sticksAndLetsGo = async () => {
      // Two pushes down the list and two back, so the bar passes the point where it sticks in both
      // directions.
      for (const [from, to] of [
        [700, 200],
        [700, 200],
        [200, 700],
        [200, 700],
      ] as const) {
        await push(from, to)
      }
    }
    bar.push(workOfFrames(await phone.trace(sticksAndLetsGo)))
    const thumb = async () => {
      // Twelve pushes of 500 pixels move the finger 6,000 pixels in all.
      for (let count = 0; count < PUSHES; count++) await push(700, 200)
    }
    scrolled.push(workOfFrames(await phone.trace(thumb)))
    // Each run starts from the top again. This jump and the pause lie outside the traces, so their
    // frames don't count.
    await visible(page, '.profile .scroll-area').evaluate((area) => area.scrollTo(0, 0))
    await page.waitForTimeout(SETTLED)
  }
  return [
    frameRow('The bar of the profile sticks and lets go', middleRun(bar)),
    frameRow(`Scrolling ${WORKS} own works`, middleRun(scrolled)),
  ]
}

/** Counts the rows that change during an action, and the requests for rankings and proofs. */
async function watchChange(page: Page, change: () => Promise<unknown>) {
  let requests = 0
  const count = (request: { url(): string }) => {
    if (/batch-ranking|batch-records/.test(request.url())) requests++
  }
  // The same function is handed to `off` below. Otherwise it would go on counting after this
  // change.
  page.on('request', count)
  await page.evaluate(() => {
    const rows = new Set<Element>()
    const observer = new MutationObserver((changes) => {
      for (const { target } of changes) {
        // Changed text is reported on a text node, which has no `closest`, so its parent is asked.
        // A row that is added or removed as a whole isn't counted, because the target is then the
        // element around it.
        const row = (target instanceof Element ? target : target.parentElement)?.closest('.work')
        if (row) rows.add(row)
      }
    })
    const all = { subtree: true, childList: true, characterData: true, attributes: true }
    observer.observe(document.querySelector('.profile')!, all)
    // Elements can't leave the page, so the set waits on `window`, and only its size is read
    // later. Being a set, it counts a row once, however often it changes.
    Object.assign(window, { changedRows: rows })
  })
  await change()
  // Late drawing and requests still belong to the change, so counting ends only after this pause.
  await page.waitForTimeout(SETTLED)
  page.off('request', count)
  const rows = await page.evaluate(
    () => (window as unknown as { changedRows: Set<Element> }).changedRows.size,
  )
  return { rows, requests }
}

async function measureChanges(phone: Phone): Promise<Row[]> {
  const { page } = phone
  // `nth` counts from 0: this is the second button of the second song.
  const like = () => works(page).nth(1).locator('.cells button').nth(1).click()
  const liked = await watchChange(page, like)
  return [
    {
      what: 'Rows that a like draws anew, and requests for marks',
      goal: '1 and 0',
      result: `${liked.rows} and ${liked.requests}`,
      isMet: liked.rows === 1 && liked.requests === 0,
    },
  ]
}

const measureMenus = (address: string): Promise<Row> =>
  withPlainHeap(async (browser) => {
    const phone = await openPhone(browser, 1)
    const { page } = phone
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await signIn(phone, address)
    await openHome(phone, address)
    await openProfile(phone)
    const more = works(page).first().getByRole('button', { name: 'More', exact: true })
    const openMenus = async (times: number) => {
      for (let count = 0; count < times; count++) {
        await more.click()
        await visible(page, '.dock').waitFor()
        await page.goBack()
        // The menu must be gone before the next tap, which could otherwise land on it instead of
        // the button.
        await visible(page, '.dock').waitFor({ state: 'hidden' })
      }
    }
    // What the first menus load and keep for good is in the heap before the first reading, so only
    // what piles up shows as growth.
    await openMenus(WARM_UP)
    const before = await phone.heap()
    await openMenus(MENUS)
    const after = await phone.heap()
    await phone.close()
    return heapRow(`Heap after ${MENUS} song menus`, before, after)
  })

export async function measureWorks(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser)
  await signIn(phone, address)
  await openHome(phone, address)
  // Must come before `showMany`, because it ends by clearing all rules, and the long list would go
  // with them.
  const visit = await measureVisit(phone, address)
  await showMany(browser, address)
  // Opens the app again, so that the profile is filled from the new rules.
  await openHome(phone, address)
  await openProfile(phone)
  const rows = [visit, ...(await measureScrolling(phone)), ...(await measureChanges(phone))]
  await phone.close()
  // The menus are then measured with the server's ordinary answers.
  await control(address, 'rules/clear', {})
  return [...rows, await measureMenus(address)]
}
