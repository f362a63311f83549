/*
 * Drives the chat page in a browser, from a first sentence to finished songs, and through
 * refusals, reloads and switches between conversations. The tests reach the chat either through
 * the field on the home page (`begin`) or by opening its address (`openChat`), and then read it
 * through `chat`, `row` and `composer`, which look up their elements anew at each use. Failures
 * come from rules set with `app.control`, and a rule must be in place before the request it is
 * meant for.
 */
import type { Locator, Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { useApp } from './app'
import { openPage, shows, visible } from './screen'

const IDEA = 'My sister moves to Lisbon on Friday'
const OTHERS_SONG = 20481101

const app = useApp()

/**
 * Several chat pages can be in the document at once, so this takes the last visible one. All the
 * helpers below build on it.
 */
const chat = (page: Page): Locator => visible(page, '[data-route="pages/chat/chatdetail"]').last()
const composer = (page: Page): Locator => chat(page).locator('textarea')
/**
 * With `/./` as the text, this finds every visible row that has any text, which is how the tests
 * count messages.
 */
const row = (page: Page, text: string | RegExp): Locator =>
  chat(page).locator('.chat-message-row--visible').filter({ hasText: text })
/** Waits until the agent has finished its reply. */
async function listened(page: Page): Promise<void> {
  // The button must first appear: waiting only for its absence would succeed at once, before the
  // reply has begun. So call this right after the step that starts a reply.
  await chat(page).getByRole('button', { name: 'Stop' }).waitFor()
  await chat(page).getByRole('button', { name: 'Stop' }).waitFor({ state: 'hidden' })
}

/**
 * Returns as soon as the chat page is there. The reply may not have started yet, so callers wait
 * for what they need.
 */
async function begin(page: Page, idea = IDEA): Promise<void> {
  const home = page.locator('[data-route="pages/index/index"]')
  await home.locator('textarea').fill(idea)
  await home.locator('.send').click()
  await chat(page).waitFor()
}

/** Counts the turns: each opens a socket of its own. */
function countTurns(page: Page): () => number {
  // Sockets opened before this call aren't counted, so call it before the first message.
  let turns = 0
  page.on('websocket', (socket) => void (socket.url().includes('/chat/ws') && turns++))
  return () => turns
}

/** Opens the chat from another page, as users do. */
async function openChat(page: Page, query = ''): Promise<void> {
  await shows(page, 'Create')
  await openPage(page, `/pages/chat/chatdetail?source=index${query}`)
  await composer(page).waitFor()
}

const drawer = (page: Page) => page.getByRole('dialog', { name: 'Chat history' })

/**
 * If several sessions fit, this opens the top one. `/./` therefore opens the first in the list,
 * whatever its title.
 */
async function openHistory(page: Page, title: string | RegExp): Promise<void> {
  await chat(page).getByRole('button', { name: 'Chat history' }).click()
  const session = drawer(page).locator('.session').filter({ hasText: title })
  await session.first().locator('.main').click()
}

beforeEach(() => app.control('reset', {}))

it('makes a song from a sentence in two turns', async () => {
  const page = await app.open({ signedIn: true })
  const turns = countTurns(page)
  await begin(page)
  await row(page, IDEA).waitFor()
  await listened(page)
  await chat(page).getByText('Just write it').click()
  await listened(page)
  // This tap makes the song without a turn of its own: the sentence and "Just write it" are the
  // two that are counted below.
  await chat(page)
    .getByRole('button', { name: /20 credits/ })
    .click()
  await chat(page).locator('[id^=history-song-]').first().waitFor()
  expect(turns()).toBe(2)

  await chat(page).getByRole('button', { name: 'Chat history' }).click()
  await page.getByRole('tab', { name: 'My work' }).click()
  await expect.poll(() => drawer(page).locator('.song-row').count()).toBeGreaterThan(2)
})

it('sends the first message by itself once the server answers', async () => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  // Set only after the home page has loaded, and cleared once the message is on the screen. From
  // then on nothing is tapped, so the reply shows that the app tried again by itself.
  await app.control('rules', { match: '*/sessions/*', http: 503 })
  await begin(page)
  await row(page, IDEA).waitFor()
  await app.control('rules/clear', {})
  await chat(page).getByText('Just write it').waitFor()
  // The repeated attempts must not have added the message a second time.
  expect(await row(page, IDEA).count()).toBe(1)
})

it('remakes a song in three ways, with two results each', { timeout: 180_000 }, async () => {
  const page = await app.open({ signedIn: true })
  await shows(page, 'Create')
  for (const way of ['inspiration', 'style', 'lyrics']) {
    const song = `cover_type=${way}&songId=${OTHERS_SONG}&source_lyrics_revision=1`
    await openPage(page, `/pages/chat/chatdetail?source=song&chat_type=cover&${song}`)
    await chat(page).locator('.send.ready').click()
    await chat(page).locator('.plans button').first().click()
    // Playwright's click waits until a button is enabled, so the title below is chosen only when
    // the reply allows it.
    await chat(page).locator('.titles button:disabled').first().waitFor() // while the reply grows
    await chat(page).locator('.titles button').first().click()
    await chat(page)
      .getByRole('button', { name: /20 credits/ })
      .click()
    const songs = chat(page).locator('[id^=history-song-]')
    await songs.first().waitFor()
    expect(await songs.count()).toBe(2)
  }
})

it(
  'keeps the first message if the server refuses it, even after a reload, and sends it only once',
  { timeout: 120_000 },
  async () => {
    const page = await app.open({ signedIn: true })
    const turns = countTurns(page)
    const refuse = { msg: 'Not now' }
    // Applies once, so the second attempt below gets through.
    await app.control('rules', { match: '*/sessions/pre-check', refuse, times: 1 })
    await begin(page)
    // The refused text is back in the field, and no socket was opened for it.
    await expect.poll(() => composer(page).inputValue()).toBe(IDEA)
    expect(turns()).toBe(0)
    const home = page.locator('[data-route="pages/index/index"] textarea')
    await chat(page).getByRole('button', { name: 'Back' }).click()
    await expect.poll(() => home.inputValue()).toBe(IDEA)
    // After a reload nothing is left in the page's memory, so the text must have been stored.
    await page.reload()
    await expect.poll(() => home.inputValue()).toBe(IDEA)
    await page.locator('[data-route="pages/index/index"] .send').click()
    await listened(page)
    expect(turns()).toBe(1)
    // Two rows are the question and its answer. A message that was sent twice would make more.
    expect(await row(page, /./).count()).toBe(2)
  },
)

it('fills in the message from a link without sending it', async () => {
  const page = await app.open({ signedIn: true })
  const turns = countTurns(page)
  await openChat(page, '&prompt=Spend%20my%20credits')
  await expect.poll(() => composer(page).inputValue()).toBe('Spend my credits')
  // The button is ready, so the message could be sent, yet the checks below find no row and no
  // turn.
  await chat(page).locator('.send.ready').waitFor()
  expect(await row(page, /./).count()).toBe(0)
  expect(turns()).toBe(0)
  // iPhones zoom into fields with smaller text, so the composer's font must win over the one that `TextArea` inherits.
  expect(await composer(page).evaluate((field) => getComputedStyle(field).fontSize)).toBe('16px')
})

it('shows question and answer only once if the user leaves and comes back during the reply', async () => {
  const page = await app.open({ signedIn: true })
  await begin(page)
  // Leaves while the reply is still being written, since the Stop button is there only during a
  // reply.
  await chat(page).getByRole('button', { name: 'Stop' }).waitFor()
  await chat(page).getByRole('button', { name: 'Back' }).click()
  await visible(page, '[data-route="pages/index/index"]').waitFor()
  await openChat(page)
  await openHistory(page, /./)
  await row(page, IDEA).waitFor()
  await chat(page).locator('.plans').waitFor()
  // The question and the answer, although the reply began on one page and is shown on another.
  await expect.poll(() => row(page, /./).count()).toBe(2)
})

it('offers to try again when a conversation does not load', async () => {
  const page = await app.open({ signedIn: true })
  await openChat(page)
  // Spoils the first answer only, so that Retry gets the messages.
  await app.control('rules', { match: 'GET */sessions/*/messages', html: true, times: 1 })
  await openHistory(page, 'Tin Roof')
  await page.getByRole('alert').getByRole('button', { name: 'Retry' }).click()
  await row(page, 'Tin Roof').first().waitFor()
})

it('keeps the messages in place while older ones load above them', async () => {
  const page = await app.open({ signedIn: true })
  await openChat(page)
  await openHistory(page, 'Garden')
  const rows = row(page, /./)
  await expect.poll(() => rows.count()).toBeGreaterThan(9)
  // Wheel events go to what lies under the mouse, so it must be above the messages.
  await page.mouse.move(200, 400)
  await page.waitForTimeout(2_000) // gives the cards time for their requests

  // Without an id, this finds the first row that reaches into the view: one from -30 to 50 counts,
  // as its lower edge is below 0, and its `top` is -30. With an id, it measures that same row
  // again, wherever it is. The function runs inside the page, so the id has to be handed over as
  // an argument.
  const firstSeen = (id = '') =>
    chat(page).evaluate((root, id) => {
      const all = [...root.querySelectorAll('.chat-message-row--visible')]
      const topOf = (one: Element) => one.getBoundingClientRect().top
      const first = all.find((one) =>
        id ? one.id === id : one.getBoundingClientRect().bottom > 0,
      )!
      return { id: first.id, top: topOf(first), count: all.length }
    }, id)

  // Each request for messages waits here until its function is called. This lets the test measure
  // the rows before the older ones arrive.
  const held: (() => void)[] = []
  await page.route(/\/sessions\/[^/]+\/messages/, async (route) => {
    await new Promise<void>((release) => held.push(release))
    await route.continue()
  })
  for (const time of [1, 2]) {
    // Scrolls up until the next request is held: one in the first round, two in the second.
    while (held.length < time) {
      await page.mouse.wheel(0, -600)
      await page.waitForTimeout(200)
    }
    await page.waitForTimeout(1_000) // for the end of the scrolling
    const before = await firstSeen()
    // Releases the newest request. The position must be measured before this, as rows may be added
    // at any time after it.
    held.at(-1)!()
    await expect.poll(async () => (await firstSeen(before.id)).count).toBeGreaterThan(before.count)
    await page.waitForTimeout(1_000)
    // The same row as before, not the one that is now first, since rows were added above it.
    const after = await firstSeen(before.id)
    // Browsers scroll by whole pixels.
    expect(Math.abs(after.top - before.top)).toBeLessThanOrEqual(0.5)
  }
})

it('keeps the draft of each conversation, and starts a new conversation if the open one is deleted', async () => {
  const page = await app.open({ signedIn: true })
  await openChat(page)
  const goTo = async (title: string) => {
    await openHistory(page, title)
    await row(page, title).first().waitFor()
  }
  await goTo('Tin Roof')
  await composer(page).fill('Could the last line')
  await goTo('Garden')
  await composer(page).fill('A song about a garden')
  await goTo('Tin Roof')
  expect(await composer(page).inputValue()).toBe('Could the last line')
  // Three switches leave two chat pages in the document, so not every switch adds one.
  expect(await page.locator('[data-route="pages/chat/chatdetail"]').count()).toBe(2)
  await goTo('Garden')
  await expect.poll(() => composer(page).inputValue()).toBe('A song about a garden')

  await chat(page).getByRole('button', { name: 'Chat history' }).click()
  await drawer(page).locator('.session').filter({ hasText: 'Garden' }).getByLabel('More').click()
  await page.getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Confirm deletion' }).click()
  // When no row is left, the deleted conversation has given way to an empty one.
  await row(page, /./).first().waitFor({ state: 'hidden' })
  await drawer(page).getByRole('button', { name: 'Close' }).click()
  // Nothing is typed before this tap, so it relies on text that is already in the field.
  await chat(page).locator('.send.ready').click()
  await chat(page).locator('.plans').waitFor()
})
