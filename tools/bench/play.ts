/** Measures the time from a tap to the sound, dragging the full-screen player, and the memory after long listening. */
import type { Browser, Page } from 'playwright-core'
import { tab as tabButton, visible } from '../../e2e/screen'
import { type Motion, motionRow, readMotion } from './frames'
import { heapRow } from './memory'
import {
  median,
  middleOf,
  openHome,
  openPhone,
  type Phone,
  swipe,
  tap,
  withPlainHeap,
} from './phone'
import { photographSongs, recommend } from './photographs'
import type { Row } from './table'

/**
 * An odd number, so the median is a time that was really measured: the fourth of seven.
 */
const TAPS = 7
const RUNS = 5
const SONGS_OF_AN_HOUR = 20

interface Ears {
  /** The time at which the latest song's sound began. */
  heardAt: number
  /**
   * Counts the sounds begun since the page loaded. It is never reset, so callers wait for a
   * running total.
   */
  songs: number
  /**
   * The time stamp of the latest click. It runs on the same clock as performance.now(), so it can
   * be subtracted from heardAt.
   */
  tappedAt: number
  sound?: HTMLMediaElement
}
type Listener = Window & { ears: Ears }

/** Notes when the app makes a sound, from any source. */
function listen(): void {
  const ears: Ears = { heardAt: 0, songs: 0, tappedAt: 0 }
  Object.assign(window, { ears })
  // Listens on the window in the capture phase, so the tap is noted before the app's own handlers
  // run, even if one of them stops the event.
  addEventListener('click', (event) => (ears.tappedAt = event.timeStamp), true)
  const { play } = HTMLMediaElement.prototype
  // Patching the prototype also reaches elements that never enter the document. It takes a plain
  // function, as an arrow function wouldn't receive the element as its this.
  HTMLMediaElement.prototype.play = function () {
    const source = this.src
    this.addEventListener(
      'playing',
      () => {
        // Playing the same source again on the element that sounded last, as after a pause, is no
        // new song. A new source on that element counts, and so does another element.
        if (ears.sound === this && this.dataset.heard === source) return
        this.dataset.heard = source
        ears.sound = this
        ears.heardAt = performance.now()
        ears.songs++
      },
      { once: true },
    )
    return play.call(this)
  }
}

async function openDiscover(browser: Browser, address: string, slowDown?: number): Promise<Phone> {
  const phone = await openPhone(browser, slowDown)
  // Added before the home page opens, so that play is already patched when the app's scripts run.
  await phone.page.addInitScript(listen)
  await openHome(phone, address)
  await tabButton(phone.page, 'Discover').click()
  await visible(phone.page, '.song-card').first().waitFor()
  return phone
}

/**
 * Compares with at least, not with equality, so a song that began before the check is not missed.
 */
const hearSong = (page: Page, number: number) =>
  page.waitForFunction((number) => (window as unknown as Listener).ears.songs >= number, number)

async function measureTaps(browser: Browser, address: string): Promise<Row> {
  const { page, close } = await openDiscover(browser, address, 1)
  const times: number[] = []
  for (let song = 0; song < TAPS; song++) {
    await visible(page, '.song-card .song').nth(song).click()
    // The page isn't reloaded between taps, so the first tap waits for a total of one and the
    // seventh for seven.
    await hearSong(page, song + 1)
    const { heardAt, tappedAt } = await page.evaluate(() => {
      const { heardAt, tappedAt } = (window as unknown as Listener).ears
      return { heardAt, tappedAt }
    })
    times.push(heardAt - tappedAt)
    await page.goBack()
    // Waits until the player has left the document, so that it can't cover the card that is
    // clicked next.
    await page.locator('.mood-player').waitFor({ state: 'detached' })
  }
  await close()
  const time = median(times)
  return {
    what: 'From a tap to the sound, at full speed',
    goal: '< 300 ms',
    result: `${time.toFixed(0)} ms (${Math.min(...times).toFixed(0)} to ${Math.max(...times).toFixed(0)})`,
    isMet: time < 300,
  }
}

/** Time in ms for all movement to end. Asking the page would slow it down. */
const SETTLED = 1_500

async function measurePlayer(browser: Browser, address: string): Promise<Row[]> {
  const opening: Motion[] = []
  const dragging: Motion[] = []
  for (let run = 0; run < RUNS; run++) {
    const phone = await openDiscover(browser, address)
    const { page } = phone
    await page.waitForTimeout(2 * SETTLED) // no user starts sooner
    const song = await middleOf(visible(page, '.song-card .song').first())
    const opened = await phone.trace(async () => {
      await tap(phone, song)
      await page.waitForTimeout(SETTLED)
    })
    opening.push(readMotion(opened))
    // Looked up after the trace has ended, to keep the search out of the measurement, and before
    // the drag, which needs an open player.
    await visible(page, '.mood-player').waitFor()
    const dragged = await phone.trace(async () => {
      await swipe(phone, { x: 195, y: 650 }, { x: 195, y: 150 }, 300)
      await page.waitForTimeout(SETTLED)
    })
    dragging.push(readMotion(dragged))
    await phone.close()
  }
  return [
    motionRow('Opening a song from its card', opening),
    motionRow('Dragging its pages', dragging),
  ]
}

async function measureHour(browser: Browser, address: string): Promise<Row> {
  const phone = await openDiscover(browser, address, 1)
  const { page } = phone
  // The song started by the tap is the first. Each end then waits for the next number: 2 to 6
  // while warming up, and 7 to 26 between the two readings.
  let heard = 1
  async function listenToEnds(songs: number) {
    for (let song = 0; song < songs; song++) {
      await page.evaluate(() => {
        const { sound } = (window as unknown as Listener).ears
        // Jumps to half a second before the end, so the song still ends by itself and the next one
        // follows without being listened to in full.
        sound!.currentTime = sound!.duration - 0.5
      })
      // Also makes sure that the next round finds the new song in ears, and doesn't seek in the
      // one that just ended.
      await hearSong(page, ++heard)
    }
  }
  await visible(page, '.song-card .song').first().click()
  await hearSong(page, heard)
  await listenToEnds(5)
  const before = await phone.heap()
  await listenToEnds(SONGS_OF_AN_HOUR)
  const after = await phone.heap()
  await phone.close()
  return heapRow(`Heap after the ends of ${SONGS_OF_AN_HOUR} songs, an hour’s worth`, before, after)
}

export async function measurePlaying(browser: Browser, address: string): Promise<Row[]> {
  // Only the player's measurement uses these songs. The rule that recommends them is cleared again
  // before the hour of listening begins.
  const songs = await photographSongs(browser, address)
  return [
    await measureTaps(browser, address),
    ...(await recommend(address, songs, () => measurePlayer(browser, address))),
    await withPlainHeap((plain) => measureHour(plain, address)),
  ]
}
