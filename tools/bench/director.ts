/**
 * Measures the director's page: scrolling a long conversation, dragging a clip, and the effects of polls, reloads and
 * visits.
 */
import type { Browser, Page, Route } from 'playwright-core'
import { button, openPage, visible } from '../../e2e/screen'
import { frameRow, middleRun, workOfFrames } from './frames'
import { measureVisits } from './memory'
import { middleOf, openHome, openPhone, type Phone, signIn, swipe } from './phone'
import type { Row } from './table'

const PAGE = '/pages/video-agent/index'
/** A song by the demo account with a finished film. */
const TIN_ROOF = 20481106
const TALK = `${PAGE}?sessionId=video-demo-${TIN_ROOF}`
/**
 * Number of messages that `lengthen` makes, with ids from long-0 to long-29. The session's
 * `message_count` is built from it too, so that both answers agree.
 */
const MESSAGES = 30
const RUNS = 3
const PUSHES = 12
const SLOW = { timeout: 180_000 }

interface Message {
  role: string
  content: string
  payload: { tpl?: string; data?: { assets?: object[]; jobs?: object[] } }
}

/**
 * The id depends on the message alone. A job in message 21 is job-21 whether it is processing or
 * completed, which lets `measurePolls` end a job that a card already shows.
 */
const jobOf = (message: number, status: string) => ({
  job_id: `job-${message}`,
  job_type: 'video',
  segment_index: 0,
  status,
})

/** Cards that the demo account's conversation doesn't have. */
const cards: Record<string, Message['payload']['data'] & Record<string, unknown>> = {
  video_asset_intake_review: {
    asset_kind: 'character',
    asset_profile: { sourceCoverage: { faceCloseup: true, fullBodyFront: true } },
  },
  video_asset_plan: {
    assets: [{ assetProfile: { assetId: 'her', nameZh: 'My sister', summaryZh: 'A red coat' } }],
  },
  video_generation_confirmation: { total_duration_sec: 18, layout: '9:16' },
  video_asset_generation_jobs: { jobs: [] },
  video_generation_jobs: { jobs: [] },
}

/**
 * Puts the five cards above before the known messages and repeats this sequence until there are
 * 30. With 4 known messages, places 0 to 4 get the cards, 5 to 8 the known ones, and 9 the first
 * card again. The result depends on nothing but its input, so polls that get the same messages
 * from the server see no difference.
 */
function lengthen(known: Message[]): object[] {
  const others: Message[] = Object.entries(cards).map(([tpl, data]) => ({
    role: 'assistant',
    content: 'Two words about it.',
    payload: { tpl, data },
  }))
  const kinds = [...others, ...known]
  return Array.from({ length: MESSAGES }, (_, at) => {
    // There is a kind for any place, because the five cards are there even if the server knows no
    // messages.
    const { role, content, payload } = kinds[at % kinds.length]!
    const { assets, jobs } = payload.data ?? {}
    // Spreading `false` or `undefined` adds nothing, so most fields pass unchanged. A review shows
    // its assets twice, which makes its card longer. An empty list of jobs still counts as a list,
    // so the two cards with `jobs: []` get a processing job named after their place.
    const data = {
      ...payload.data,
      ...(payload.tpl === 'video_asset_review' && { assets: [...assets!, ...assets!] }),
      ...(jobs && { jobs: [jobOf(at, 'processing')] }),
    }
    // Ids come from the place and not from the original message, since repeated messages would
    // otherwise share one.
    const row = { id: `long-${at}`, turn_id: `turn-${at}`, role, content }
    return { ...row, payload: payload.tpl ? { tpl: payload.tpl, data } : payload }
  })
}

/** Messages and jobs that the measurements add to the server's answers once the page is open. */
interface News {
  messages: number
  jobs: object[]
}

/**
 * Lets the request reach the server, then lays the fields from `facts` over the answer's `data`.
 * Fields that `facts` doesn't name stay as the server sent them. The answer must be JSON.
 */
async function change(route: Route, facts: (data: any) => object): Promise<void> {
  const response = await route.fetch()
  const answer = await response.json()
  const data = { ...answer.data, ...facts(answer.data) }
  await route.fulfill({ response, json: { ...answer, data } })
}

/**
 * Returns the same `news` object that the routes below read at each request. A caller who changes
 * its fields therefore changes the next answers; a copy would have no effect. The routes must be
 * in place before the page opens, or its first answers would lack the added messages.
 */
async function openTalk(phone: Phone, address: string): Promise<News> {
  const { page } = phone
  const news: News = { messages: 0, jobs: [] }
  await page.route('**/video-agent/sessions/*/messages*', (route) =>
    change(route, ({ messages }) => {
      const later = { role: 'assistant', content: 'One word more.', payload: {} }
      // Ids count from new-0, so a message keeps its id in later answers, and `measureReload` can
      // wait for the first one by name.
      const added = Array.from({ length: news.messages }, (_, at) => ({
        ...later,
        id: `new-${at}`,
      }))
      return { messages: [...lengthen(messages), ...added] }
    }),
  )
  // The address must end or have a query right after the session's id. This keeps the pattern away
  // from the messages' address, which goes on with a slash. With one new message the count becomes
  // 31, in step with the list.
  await page.route(new RegExp(String.raw`/video-agent/sessions/[\w-]+(\?|$)`), (route) =>
    change(route, () => ({ message_count: MESSAGES + news.messages })),
  )
  await page.route(new RegExp(String.raw`/video-agent/projects/\w+(\?|$)`), (route) =>
    change(route, ({ generation_jobs }) => ({
      generation_jobs: [...generation_jobs, ...news.jobs],
    })),
  )
  await signIn(phone, address)
  await openHome(phone, address)
  await openPage(page, TALK)
  // The last message, long-29, shows that the lengthened conversation has arrived. Fonts are
  // awaited next, because a font that arrives late can still change the layout.
  await page.locator(`#video-message-long-${MESSAGES - 1}`).waitFor(SLOW)
  await page.evaluate(() => document.fonts.ready)
  await page.waitForTimeout(2_000) // no user starts sooner
  return news
}

/**
 * Waits for an answer that arrives after this call. The pattern is the one of the route that adds
 * `news.jobs`, so a poll here means a request for the project.
 */
const nextPoll = (page: Page) =>
  page.waitForResponse((response) => /\/video-agent\/projects\/\w+(\?|$)/.test(response.url()))

/** Returns the ids of messages that change on the screen during two polls, and "page" if anything else changes. */
async function placesChanged(page: Page): Promise<string[]> {
  await page.evaluate((route) => {
    const places = new Set<string>()
    // A change of text has the text node as its target, which has no `closest`, so the search
    // starts at its parent. The set keeps one entry for a message however often it changes.
    const observer = new MutationObserver((changes) => {
      for (const { target } of changes) {
        const element = target instanceof Element ? target : target.parentElement
        places.add(element?.closest('[id^=video-message-]')?.id ?? 'page')
      }
    })
    // The route's name is `PAGE` without its first slash. Attributes are observed too, and the
    // browser reports them even when they are set to the value they had, so needless writes show
    // up as well.
    observer.observe(document.querySelector(`[data-route="${route}"]`)!, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    })
    // The set stays in the page, because the observer goes on filling it after this call returns.
    // Calling `placesChanged` again puts an empty set here, so changes from before don't count.
    Object.assign(window, { placesChanged: places })
  }, PAGE.slice(1))
  // The first answer may belong to a request from before `news` changed, so a second one is
  // awaited. The pause after it gives the page time to draw.
  await nextPoll(page)
  await nextPoll(page)
  await page.waitForTimeout(1_000)
  // A set can't be handed over from the page as it is, so it is spread into an array.
  return page.evaluate(() => [...(window as unknown as { placesChanged: string[] }).placesChanged])
}

/**
 * The order matters: the quiet polls come first, while `news` is still empty. Then the job of the
 * last card with a processing job ends, and that card alone may change.
 */
async function measurePolls(page: Page, news: News): Promise<Row[]> {
  const idle = await placesChanged(page)
  const card = page.locator('[id^=video-message-]').filter({ has: page.locator('li.processing') })
  const id = (await card.last().getAttribute('id'))!
  // From the id video-message-long-21 this takes 21 and reports job-21 as completed. The card
  // itself still lists the job as processing, since `lengthen` doesn't change; the news comes with
  // the project's answer.
  news.jobs = [jobOf(Number(id.split('-').at(-1)), 'completed')]
  const busy = await placesChanged(page)
  return [
    {
      what: 'Places that a poll without news draws anew',
      goal: '0',
      result: `${idle.length} ${idle.join(' ')}`.trim(),
      isMet: idle.length === 0,
    },
    {
      what: 'The same when a job has ended',
      goal: '1, its card',
      result: `${busy.length} ${busy.join(' ')}`,
      isMet: busy.join() === id,
    },
  ]
}

/**
 * Opens details and starts a film, lets one more message arrive, and checks that neither was
 * disturbed. Must run after `measurePolls`, whose first row needs polls without news.
 */
async function measureReload(page: Page, news: News): Promise<Row> {
  const details = visible(page, '[id^=video-message-] [aria-expanded]').last()
  await details.click()
  const film = visible(page, '[id^=video-message-] video').last()
  await film.scrollIntoViewIfNeeded()
  // Browsers let a muted video start without a tap. The loop keeps a short film from reaching its
  // end, which would look as if the reload had stopped it.
  await film.evaluate((video: HTMLVideoElement) => {
    Object.assign(video, { muted: true, loop: true })
    return video.play()
  })
  await page.waitForTimeout(1_000)
  // The position is relative to the window, so a jump of the scroll position counts as movement,
  // just like a change in the layout above the film.
  const before = (await film.boundingBox())!.y
  news.messages = 1
  await page.locator('#video-message-new-0').waitFor({ ...SLOW, state: 'attached' })
  await page.waitForTimeout(1_000)
  const moved = Math.abs((await film.boundingBox())!.y - before)
  const isPlaying = await film.evaluate((video: HTMLVideoElement) => !video.paused)
  const isOpen = (await details.getAttribute('aria-expanded')) === 'true'
  return {
    what: 'What a reload moves, with a film that plays and opened details',
    goal: '< 1 px, both go on',
    result: `${moved.toFixed(1)} px, film ${isPlaying ? 'plays' : 'stops'}, details ${isOpen ? 'open' : 'closed'}`,
    isMet: moved < 1 && isPlaying && isOpen,
  }
}

async function measureTalk(browser: Browser, address: string): Promise<Row[]> {
  const phone = await openPhone(browser)
  const { page } = phone
  const news = await openTalk(phone, address)
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    // The direction alternates: the first and third runs pull the page down towards older
    // messages, the second pushes it up again. This way the runs cover much the same messages.
    const [from, to] = run % 2 ? [600, 200] : [200, 600]
    const events = await phone.trace(async () => {
      for (let push = 0; push < PUSHES; push++) {
        await swipe(phone, { x: 195, y: from }, { x: 195, y: to }, 200)
      }
    })
    runs.push(workOfFrames(events))
  }
  const scrolled = frameRow(`Scrolling ${MESSAGES} messages of a film`, middleRun(runs))
  // The parts of this list run one after another on the same open page, so their order is the
  // order in which `news` changes.
  const rows = [scrolled, ...(await measurePolls(page, news)), await measureReload(page, news)]
  await phone.close()
  return rows
}

async function measureClip(browser: Browser, address: string): Promise<Row> {
  const phone = await openPhone(browser)
  const { page } = phone
  await signIn(phone, address)
  await openHome(phone, address)
  await openPage(page, `${PAGE}?create=1&sessionId=bench&sourceSongId=${TIN_ROOF}`)
  await button(page, 'Fine-tune').click(SLOW)
  await visible(page, '.clip-choice .tools button').first().click()
  const end = visible(page, '[role=slider]').last()
  await end.scrollIntoViewIfNeeded()
  await page.waitForTimeout(2_000)
  const runs: number[][] = []
  for (let run = 0; run < RUNS; run++) {
    const from = await middleOf(end)
    // The end moves 40 px to the left, then to the right, then to the left again, so it stays near
    // its start. Its middle is measured anew for each run because the last drag has moved it.
    const to = { x: from.x + (run % 2 ? 40 : -40), y: from.y }
    runs.push(workOfFrames(await phone.trace(() => swipe(phone, from, to, 1_000))))
  }
  await phone.close()
  return frameRow('Dragging the end of a film’s music while it plays', middleRun(runs))
}

/**
 * Opens the conversation as the server has it, without the routes of `openTalk`. It therefore
 * waits for any first message and not for long-29.
 */
async function lookIn({ page }: Phone): Promise<void> {
  await openPage(page, TALK)
  await visible(page, '[id^=video-message-]').first().waitFor(SLOW)
}

export const measureDirector = async (browser: Browser, address: string): Promise<Row[]> => [
  ...(await measureTalk(browser, address)),
  await measureClip(browser, address),
  await measureVisits(address, 'the director', lookIn),
]
