/** Measures scrolling a long chat, typing while the home page's chips move, and the memory that chats leave behind. */
import type { Browser, Page } from 'playwright-core'
import { openPage, visible } from '../../e2e/screen'
import { frameRow, middleRun, workOfFrames } from './frames'
import { measureVisits } from './memory'
import { openHome, openPhone, type Phone, signIn, swipe } from './phone'
import type { Row } from './table'

const RUNS = 3
const PUSHES = 12
/** Time between two letters, in ms. */
const LETTER = 80
const IDEA = 'My sister moves to Lisbon on Friday, and the kitchen is quiet'

/** The demo account's longest conversation. Opened at its first song, the page holds all messages. */
const LONG_TALK = '/pages/chat/chatdetail?id=seed-20481116&focusSongId=20481116'
const SHORT_TALK = '/pages/chat/chatdetail?id=seed-20481106'

const songs = (page: Page) => visible(page, '[id^=history-song-]')

/**
 * Takes a phone that is already open, and returns once a song of the conversation is visible.
 * `measureTalk` uses it for the long conversation, and `measureVisits` gets it as the step that
 * makes up one visit.
 */
async function openTalk({ page }: Phone, url: string): Promise<void> {
  await openPage(page, url)
  await songs(page).first().waitFor({ timeout: 60_000 })
}

/**
 * The page isn't put back between runs, so a run goes on where the one before it stopped: 3 runs
 * of 12 pushes make 36 swipes of 500 px. The conversation has to be long enough for that, or the
 * last swipes would move nothing.
 */
async function measureTalk(browser: Browser, address: string): Promise<Row> {
  const phone = await openPhone(browser)
  await signIn(phone, address)
  await openHome(phone, address)
  await openTalk(phone, LONG_TALK)
  await phone.page.waitForTimeout(2_000) // no user starts sooner
  // `count` doesn't wait for anything, so it must come after the pause above. The number only
  // names the row and isn't checked against a goal.
  const messages = await phone.page.locator('.chat-message-row--visible').count()
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    const thumb = async () => {
      for (let push = 0; push < PUSHES; push++) {
        await swipe(phone, { x: 195, y: 650 }, { x: 195, y: 150 }, 200)
      }
    }
    runs.push(workOfFrames(await phone.trace(thumb)))
  }
  await phone.close()
  return frameRow(`Scrolling a conversation of ${messages} messages`, middleRun(runs))
}

async function measureTyping(browser: Browser, address: string): Promise<Row> {
  const phone = await openPhone(browser)
  const { page } = phone
  await signIn(phone, address)
  await openHome(phone, address)
  const field = page.getByRole('textbox', { name: 'Song idea' })
  await field.click()
  await page.waitForTimeout(2_000) // no user starts sooner
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    // Empties the field before the trace starts, so that the work of clearing it doesn't count as
    // typing.
    await field.fill('')
    // 61 letters with 80 ms between them make a trace of about 5 s.
    const type = () => page.keyboard.type(IDEA, { delay: LETTER })
    runs.push(workOfFrames(await phone.trace(type)))
  }
  await phone.close()
  return frameRow('Typing an idea while chips drift', middleRun(runs))
}

export const measureConversations = async (browser: Browser, address: string): Promise<Row[]> => [
  await measureTalk(browser, address),
  await measureTyping(browser, address),
  await measureVisits(address, 'a chat', (phone) => openTalk(phone, SHORT_TALK)),
]
