/** Measures how soon a page of the app appears, compared with the heading of one of its simplest pages. */
import type { Page } from 'playwright-core'
import { median } from './phone'
import type { Row } from './table'

const BARE = '/pages/profile/set-password'
const BARE_CONTENT = '[data-route="pages/profile/set-password"] h1'
const MOST_TIMES = 1.3

type Phoned = Window & { qovaDevice: { open(url: string): Promise<unknown> } }

/**
 * Time in ms until the first frame with `content`. Opens `way` if it is an address, or taps the button that it selects.
 */
export const timeTo = (page: Page, way: string, content: string): Promise<number> =>
  page.evaluate(
    ([way, content]) =>
      new Promise<number>((resolve) => {
        const start = performance.now()
        const look = () => {
          const isThere = [...document.querySelectorAll(content)].some((element) =>
            element.checkVisibility({ visibilityProperty: true }),
          )
          if (isThere) resolve(performance.now() - start)
          else requestAnimationFrame(look)
        }
        if (way.startsWith('/')) void (window as unknown as Phoned).qovaDevice.open(way)
        else document.querySelector<HTMLElement>(way)!.click()
        look()
      }),
    [way, content] as const,
  )

export const timeToBare = (page: Page): Promise<number> => timeTo(page, BARE, BARE_CONTENT)

export function arrivalRow(what: string, times: number[], bareTimes: number[]): Row {
  const [time, bare] = [median(times), median(bareTimes)]
  return {
    what,
    goal: `≤ ${MOST_TIMES} × a bare page of the app`,
    result: `${(time / bare).toFixed(1)} × (${time.toFixed(0)} to ${bare.toFixed(0)} ms)`,
    isMet: time <= MOST_TIMES * bare,
  }
}
