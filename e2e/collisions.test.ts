/*
 * Checks the search for colliding elements against small pieces of HTML in a real browser.
 * `collisionsIn` lays a piece out on a small page and returns each finding as one string, the
 * element's name followed by its fault. The first table lists layouts with the faults they must
 * yield, and the second lists similar layouts that must yield none. One browser serves all cases,
 * with a new page for each.
 */
import type { Browser } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { launchBrowser } from '../tools/browser'
import { findCollisions } from '../tools/screens/collisions'
import { installSight } from '../tools/screens/sight'

let browser: Browser
beforeAll(async () => void (browser = await launchBrowser()))
afterAll(() => browser?.close())

async function collisionsIn(html: string): Promise<string[]> {
  const page = await browser.newPage({ viewport: { width: 320, height: 568 } })
  // Init scripts run when a page navigates, so this must come before `goto`. `setContent` then
  // fills the same document.
  await page.addInitScript(installSight)
  await page.goto('about:blank')
  // Without the browser's own margins, the offsets in the examples alone decide what overlaps.
  await page.setContent(`<!doctype html><style>* { margin: 0 }</style>${html}`)
  const found = await findCollisions(page)
  await page.close()
  return found.map(({ name, fault }) => `${name} ${fault}`)
}

const row = (items: string, style = '') => `<div style="display: flex; ${style}">${items}</div>`
/**
 * Nine times 16 characters make 144 on one line, far wider than the page's 320 pixels.
 */
const long = (style: string) =>
  `<p style="white-space: nowrap; overflow: hidden; ${style}">${'A long way home '.repeat(9)}</p>`

it.each([
  ['<h1>Title</h1><p style="margin-top: -24px">Singer</p>', ['Title lies on "Singer"']],
  [
    row('<button>Agree</button><button style="margin-left: -40px">Read</button>'),
    ['Agree can’t be read whole', 'Agree can’t be tapped because of "Read"'],
  ],
  [
    row('<p style="flex: none; width: 400px">Songs</p><button>Sort</button>', 'overflow: hidden'),
    ['Sort can’t be reached', 'Sort can’t be read whole'],
  ],
  [
    `<div dir="rtl">${long('text-overflow: ellipsis')}</div>`,
    [expect.stringMatching(/^A long way home .* loses its beginning$/)],
  ],
  [long(''), [expect.stringMatching(/^A long way home .* can’t be read whole$/)]],
])('finds what collides in %s', async (html, faults) => {
  // Sorted, so the order of the findings doesn't matter, but the expected faults above must be in
  // sorted order.
  expect((await collisionsIn(html)).toSorted()).toEqual(faults)
})

// These overlap or overflow too, but the content can be scrolled to, is shortened visibly at its
// end, or is covered by a dialog.
it.each([
  ['a text that ends in an ellipsis', long('text-overflow: ellipsis')],
  [
    'tabs that scroll across',
    row('<button style="flex: none; width: 300px">Tab</button>'.repeat(3), 'overflow: auto'),
  ],
  [
    'a list that scrolls below a bar',
    `<main style="height: 100vh; overflow: auto">
      <header style="position: sticky; top: 0; background: #fff">Songs</header>
      ${'<p><button>A song</button></p>'.repeat(90)}
    </main><script>document.querySelector('main').scrollTo(0, 300)</script>`,
  ],
  [
    'a small button on a large one',
    `<button style="width: 300px; height: 90px"></button>
    <button style="position: absolute; left: 140px; top: 35px">Rain</button>`,
  ],
  [
    'a page below a dialog',
    `<button>Delete</button>
    <div aria-modal="true" style="position: fixed; inset: 0; background: #fff">Sure?</div>`,
  ],
])('accepts %s', async (_, html) => {
  expect(await collisionsIn(html)).toEqual([])
})
