/** Measures scrolling and writing comments of a much discussed song, and the memory that its sheets leave behind. */
import type { Browser, Page } from 'playwright-core'
import { openPage, shows, visible } from '../../e2e/screen'
import { frameRow, middleRun, workOfFrames } from './frames'
import { heapRow } from './memory'
import { middleOf, openPhone, type Phone, signIn, swipe, tap, withPlainHeap } from './phone'
import type { Row } from './table'

const RUNS = 5
const PUSHES = 12
/**
 * Even, because every second tap brings the keyboard back: the traced round ends where it began,
 * and the resting place is read in that state.
 */
const CHANGES = 4
const OPENINGS = 50
const WARM_UP = 10
const WORDS = 'This one goes round in my head all day'
/** The phone keyboard's height in px. */
const KEYBOARD = 300
/** Time in ms for sheets and the keyboard to slide in. */
const SETTLED = 600

interface ListedSong {
  id: number
  comments_count: number
}

async function openSignedIn(phone: Phone, address: string): Promise<void> {
  await signIn(phone, address)
  await phone.page.goto(`${address}/?consent=given&os=android&keyboard=${KEYBOARD}`)
  await shows(phone.page, 'Create')
}

/** Opens the player with the demo account's most discussed song. */
async function openTalk({ page }: Phone): Promise<void> {
  // The wait is set up before the page opens, or a quick answer could be missed. Only a list with
  // a count that begins with 6, such as 640, is accepted; other answers from the same address are
  // passed over.
  const answer = page.waitForResponse(async (response) => {
    if (!/\/v1\/songs\?/.test(response.url())) return false
    return (await response.text()).includes('"comments_count":6')
  })
  await openPage(page, '/pages/profile/user?id=1001')
  const { data } = (await (await answer).json()) as { data: { list: ListedSong[] } }
  // Sorted from most to fewest comments, so the first is the one wanted. An empty list would make
  // the next step throw.
  const [song] = data.list.toSorted((one, other) => other.comments_count - one.comments_count)
  await openPage(page, `/pages/song/detail?id=${song!.id}`)
  await visible(page, '.mood-player .actions').waitFor()
}

/** The button of the visible song. Its neighbours have the same buttons. */
const opener = (page: Page, name: 'Comments' | 'Share') =>
  page.locator(`.mood-player button[aria-label^="${name}, "]:not([inert] *)`)

async function openComments({ page }: Phone): Promise<void> {
  await opener(page, 'Comments').click()
  await visible(page, '[data-comment]').first().waitFor()
  await page.waitForTimeout(SETTLED)
}

async function measureTalk(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser)
  const { page } = phone
  await openSignedIn(phone, address)
  await openTalk(phone)
  await openComments(phone)

  const scrolled: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    const events = await phone.trace(async () => {
      for (let push = 0; push < PUSHES; push++) {
        // Each push moves the finger up by 340 px, so a run of 12 covers 4080 px of finger travel.
        await swipe(phone, { x: 195, y: 640 }, { x: 195, y: 300 }, 200)
      }
    })
    scrolled.push(workOfFrames(events))
  }

  const field = visible(page, '.composer textarea')
  await field.click()
  await page.waitForTimeout(SETTLED)
  const written: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    // 38 characters, 60 ms apart, make a run of about 2.3 seconds.
    const events = await phone.trace(() => page.keyboard.type(WORDS, { delay: 60 }))
    written.push(workOfFrames(events))
    // Emptied after the trace, so that each run starts with the same field and the clearing isn't
    // counted.
    await field.fill('')
  }

  // Found once and outside the trace, so that the search for the button adds no work to the
  // frames.
  const emoji = await middleOf(visible(page, '.composer').getByRole('button', { name: 'Emoji' }))
  const events = await phone.trace(async () => {
    for (let change = 0; change < CHANGES; change++) {
      await tap(phone, emoji)
      await page.waitForTimeout(SETTLED)
    }
  })
  // The place of the line is checked in a second round without a trace, because asking for it is
  // work for the page too.
  const top = async () => (await field.boundingBox())!.y
  const rest = await top()
  const places: number[] = []
  for (let change = 0; change < CHANGES; change++) {
    await tap(phone, emoji)
    // Four looks right after the tap catch a line that jumps while the panels change. The one
    // after the pause catches a shift that stays. Four changes give 20 places.
    for (let look = 0; look < 4; look++) places.push(await top())
    await page.waitForTimeout(SETTLED)
    places.push(await top())
  }
  // The largest distance in either direction: with a rest of 500, the places 500.4 and 499.2 give
  // 0.8 px, which meets the goal.
  const moved = Math.max(...places.map((place) => Math.abs(place - rest)))
  await phone.close()
  return [
    frameRow('Scrolling 640 comments with their replies', middleRun(scrolled)),
    frameRow('Writing while they are there', middleRun(written)),
    frameRow('From the keyboard to 182 emoji and back', workOfFrames(events)),
    {
      what: 'The line above them moves',
      goal: '< 1 px',
      result: `${moved.toFixed(1)} px`,
      isMet: moved < 1,
    },
  ]
}

const measureSheets = (address: string): Promise<Row> =>
  withPlainHeap(async (browser) => {
    const phone = await openPhone(browser, 1)
    const { page } = phone
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await openSignedIn(phone, address)
    await openTalk(phone)

    async function openSheets(times: number) {
      for (let count = 0; count < times; count++) {
        // Even counts open the comments and odd ones the share sheet, so 50 openings are 25 of
        // each.
        await opener(page, count % 2 ? 'Share' : 'Comments').click()
        const sheet = page.getByRole('dialog').filter({ visible: true })
        await sheet.waitFor()
        await page.keyboard.press('Escape')
        // The next round looks for any visible dialog, so a sheet that is still closing could be
        // taken for the new one.
        await sheet.waitFor({ state: 'hidden' })
      }
    }
    // Ten openings, five of each sheet, come before the first reading, so that what is created
    // once and kept doesn't count as growth.
    await openSheets(WARM_UP)
    const before = await phone.heap()
    await openSheets(OPENINGS)
    const after = await phone.heap()
    await phone.close()
    return heapRow(
      `Heap after opening comments and the share sheet ${OPENINGS} times`,
      before,
      after,
    )
  })

export async function measureComments(browser: Browser, address: string): Promise<Row[]> {
  return [...(await measureTalk(browser, address)), await measureSheets(address)]
}
