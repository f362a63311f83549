// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick, shallowRef } from 'vue'
import { onNextFrame } from '../measure'
import LongList from './LongList.vue'

const ROW = 100
const VIEW = 800

type Song = { id: number }
const songs = (from: number, to: number): Song[] =>
  Array.from({ length: to - from }, (_, index) => ({ id: from + index }))

const items = shallowRef<Song[]>([])
/**
 * Rows are buttons so that they can take the focus, and the spy records which items get drawn.
 */
const draw = vi.fn(({ item }: { item: Song }) => h('button', { id: `song-${item.id}` }))
let app: App
let scroller: HTMLElement

/** Simulates a layout in one column, as jsdom has no layout. */
function measure(this: Element) {
  // An element of class `room` fills in for rows that aren't drawn, so its height is read from its
  // style. Anything else counts as one row of 100 px.
  const heightOf = (element: Element) =>
    element.className === 'room' ? Number.parseFloat((element as HTMLElement).style.blockSize) : ROW
  if (this === scroller) return { top: 0, height: VIEW, width: 390 }
  // The list starts at the top of the scrolled content. Adding the heights of all earlier siblings
  // gives a row's place, so 500 rows' worth of height above it and a scroll of 50,030 put it at
  // -30.
  let top = -scroller.scrollTop
  if (this.tagName === 'UL') return { top }
  for (let before = this.previousElementSibling; before; before = before.previousElementSibling) {
    top += heightOf(before)
  }
  const height = heightOf(this)
  return { top, height, bottom: top + height }
}

const find = (id: number) => document.querySelector<HTMLElement>(`#song-${id}`)
const topOf = (id: number) => find(id)?.closest('li')?.getBoundingClientRect().top
async function scrollTo(top: number) {
  scroller.scrollTop = top
  scroller.dispatchEvent(new Event('scroll'))
  await new Promise<void>((drawn) => onNextFrame(() => drawn()))
  await nextTick()
}

// The order matters: the measurements must be simulated and `scroller` set before the list is
// mounted, as `measure` compares with it.
beforeEach(async () => {
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(measure as never)
  document.body.innerHTML = '<div class="scroll-area"></div>'
  scroller = document.querySelector('div')!
  // The ids 100 to 1099 leave 0 to 99 free for items added above, and 2000 onwards for those
  // below, so no id occurs twice.
  items.value = songs(100, 1100)
  app = createApp(() => h(LongList<Song>, { items: items.value }, { default: draw }))
  app.mount(scroller)
  await scrollTo(1)
})
afterEach(() => {
  app.unmount()
  vi.restoreAllMocks()
})

it.each<{ change: string; to: (before: Song[]) => Song[]; seen?: number }>([
  { change: 'items are added above', to: (before) => [...songs(0, 100), ...before] },
  { change: 'items are added below', to: (before) => [...before, ...songs(2000, 2100)] },
  { change: 'items above are removed', to: (before) => before.slice(300) },
  { change: 'all are replaced by equal ones', to: (before) => before.map((song) => ({ ...song })) },
  {
    change: 'the topmost visible item is removed',
    // With 600 gone, the next row has to hold its own place instead: 601 was at 70 and stays
    // there.
    to: (before) => before.filter(({ id }) => id !== 600),
    seen: 601,
  },
])('keeps the visible items in place when $change', async ({ to, seen = 600 }) => {
  // Id 600 is the item at index 500, so its row begins at 50,000 and its top is at -30: it is the
  // topmost row still partly in view.
  await scrollTo(50_030)
  const top = topOf(seen)
  items.value = to(items.value)
  await nextTick()
  // Fails if the row wasn't drawn at all. Without it, two missing rows would compare as equal
  // below.
  expect(top).toBeLessThan(VIEW)
  expect(topOf(seen)).toBe(top)
  // Eight rows fill the view, so fewer than 60 buttons shows that the thousand or so others stay
  // undrawn.
  expect(document.querySelectorAll('button').length).toBeLessThan(60)
})

it('draws no other rows for a moment when items above are added', async () => {
  await scrollTo(50_030)
  const before = new Set([...document.querySelectorAll('button')].map(({ id }) => id))
  // Forgets the earlier draws, so that only those caused by the new items count. With 100 items
  // added above, the old offset would point at id 500 instead of 600, and a pass with it would
  // draw rows that weren't there before.
  draw.mockClear()
  items.value = [...songs(0, 100), ...items.value]
  await nextTick()
  const drawn = draw.mock.calls.map(([{ item }]) => `song-${item.id}`)
  expect(drawn.filter((id) => !before.has(id))).toEqual([])
})

it('keeps the focused item and its neighbours until the focus leaves the list', async () => {
  find(103)!.focus()
  // Takes item 103 far out of view: its row began at 300. Item 600 now lies exactly at the top.
  await scrollTo(50_000)
  expect(document.activeElement).toBe(find(103))
  expect([find(102), find(104), find(600)]).not.toContain(null)
  expect(topOf(600)).toBe(0)

  // Once nothing in the list has the focus, the row is dropped without another scroll.
  find(103)!.blur()
  await nextTick()
  expect(find(103)).toBeNull()
})
