/** Measures the time from a tap to the user's own words in the chat, and the work while a reply grows. */
import type { Browser, Page } from 'playwright-core'
import { visible } from '../../e2e/screen'
import { frameRow, workOfFrames } from './frames'
import { median, openHome, openPhone, type Phone, signIn } from './phone'
import type { Row } from './table'

const TAPS = 5
const IDEA = 'My sister moves to Lisbon on Friday'
const PIECES = 400
const LETTERS = 8000
/**
 * 8000 characters in 400 pieces are 20 each, and one every 25 ms makes the reply last about 10
 * seconds.
 */
const PIECE_MS = 25

const chat = (page: Page) => visible(page, '[data-route="pages/chat/chatdetail"]').last()

async function begin({ page }: Phone): Promise<void> {
  const home = page.locator('[data-route="pages/index/index"]')
  await home.locator('textarea').fill(IDEA)
  await home.locator('.send').click()
}

/** Returns the time in ms from the tap until the user's words are visible. The document contains them earlier. */
const ownWords = (page: Page) =>
  page.evaluate(
    (idea) =>
      new Promise<number>((resolve) => {
        const look = () => {
          const rows = document.querySelectorAll('.chat-message-row--visible')
          if ([...rows].some(({ textContent }) => textContent?.includes(idea))) {
            resolve(performance.now())
          } else requestAnimationFrame(look)
        }
        // Listens on the window in the capture phase, so it runs ahead of handlers further down.
        // `timeStamp` is the moment of the tap on the clock of `performance.now()`, so a delay
        // before the handlers run is counted too. It is kept on the window for the subtraction
        // after the words were seen.
        addEventListener(
          'click',
          ({ timeStamp }) => Object.assign(window, { tappedAt: timeStamp }),
          true,
        )
        look()
      }).then((seen) => seen - (window as unknown as { tappedAt: number }).tappedAt),
    IDEA,
  )

async function measureTap(browser: Browser, address: string): Promise<Row> {
  const phone = await openPhone(browser, 1)
  await signIn(phone, address)
  const times: number[] = []
  for (let tap = 0; tap < TAPS; tap++) {
    await openHome(phone, address)
    // Not awaited yet: the words appear only after `begin`, so waiting here would never end. The
    // watch has to start before the tap, or the click would go unrecorded.
    const seen = ownWords(phone.page)
    await begin(phone)
    times.push(await seen)
  }
  await phone.close()
  return {
    what: 'Tap on send to the own words in the chat, at full speed',
    goal: '< 300 ms',
    result: `${median(times).toFixed(0)} ms`,
    isMet: median(times) < 300,
  }
}

/** Replaces the agent by one inside the page, so that no other program takes part. */
function answerAtLength({
  text,
  pieces,
  pieceMs,
}: {
  text: string
  pieces: number
  pieceMs: number
}) {
  // The browser's own class, kept before it is replaced below. It supplies the state constants and
  // still serves the other addresses.
  const Line = window.WebSocket
  // Rounded up, so that there are never more pieces than asked for; the last one may be shorter.
  const size = Math.ceil(text.length / pieces)
  class Agent extends EventTarget {
    readyState: number = Line.CONNECTING
    constructor(readonly url: string) {
      super()
      // Opens only after the constructor has returned, so that the caller can attach its handlers
      // first.
      setTimeout(() => {
        this.readyState = Line.OPEN
        this.tell(new Event('open'))
      })
    }
    private tell(event: Event) {
      // Reaches the listeners added with `addEventListener`. Handlers set as a property, such as
      // `onmessage`, aren't called by a plain `EventTarget`, so the next line does that.
      this.dispatchEvent(event)
      ;(this as any)[`on${event.type}`]?.(event)
    }
    private say(type: string, data?: string) {
      const event_id = String(performance.now())
      this.tell(new MessageEvent('message', { data: JSON.stringify({ type, event_id, data }) }))
    }
    /**
     * Whatever is sent starts the whole reply. With 8000 characters, `at` reaches 8000 after the
     * 400th piece, and that same tick stops the timer and reports the end.
     */
    send() {
      this.say('start')
      let at = 0
      const timer = setInterval(() => {
        this.say('chunk', text.slice(at, at + size))
        at += size
        if (at < text.length) return
        clearInterval(timer)
        this.say('done')
        Object.assign(window, { isReplyOver: true })
      }, pieceMs)
    }
    close() {
      this.readyState = Line.CLOSED
      this.tell(new CloseEvent('close', { code: 1000 }))
    }
  }
  // A proxy changes only what `new WebSocket` returns, so constants such as `WebSocket.OPEN`
  // remain readable.
  window.WebSocket = new Proxy(Line, {
    construct: (_, [url, protocols]) =>
      String(url).includes('/chat/ws') ? new Agent(url) : new Line(url, protocols),
  })
}

async function measureReply(browser: Browser, address: string): Promise<Row> {
  const phone = await openPhone(browser)
  const { page } = phone
  const line =
    'The kettle hums a little **lower**, and the window keeps the rain.\n\n- a tram\n- a coat\n\n'
  const text = line.repeat(Math.ceil(LETTERS / line.length)).slice(0, LETTERS)
  // The function is carried into the page as source text, so the constants of this module have to
  // travel as its argument.
  await page.addInitScript(answerAtLength, { text, pieces: PIECES, pieceMs: PIECE_MS })
  await signIn(phone, address)
  await openHome(phone, address)
  await begin(phone)
  // The trace starts once the reply is visible, which keeps the opening of the chat out of its
  // frames.
  await chat(page).getByText('The kettle').first().waitFor()
  // Checks seldom, because checking is work for the page too.
  const isOver = () => 'isReplyOver' in window
  const events = await phone.trace(() =>
    page.waitForFunction(isOver, null, { polling: 1000, timeout: 120_000 }),
  )
  await phone.close()
  return frameRow(`A reply of ${LETTERS} characters in ${PIECES} pieces`, workOfFrames(events))
}

export const measureChat = async (browser: Browser, address: string): Promise<Row[]> => [
  await measureTap(browser, address),
  await measureReply(browser, address),
]
