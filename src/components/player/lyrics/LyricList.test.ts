// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick, ref } from 'vue'
import LyricList from './LyricList.vue'

const lines = Array.from({ length: 9 }, (_, time) => ({ text: `Line ${time}`, time }))
const sung = ref(0)
let app: App
let box: HTMLElement

/**
 * Moves the song to a line, lets Vue render it and gives the list 320 ms of fake time to scroll
 * there. Returns where the list then stands.
 */
async function sing(line: number) {
  sung.value = line
  await nextTick()
  vi.advanceTimersByTime(320)
  return box.scrollTop
}

beforeEach(async () => {
  vi.useFakeTimers()
  vi.spyOn(HTMLElement.prototype, 'offsetTop', 'get').mockImplementation(function (this: Element) {
    return 100 * [...this.parentElement!.children].indexOf(this)
  })
  app = createApp(() =>
    h(LyricList, {
      lines,
      sungIndex: sung.value,
      scrollIndex: sung.value,
      place: 'top',
      resumeAfter: 1200,
      label: 'Porch Light',
    }),
  )
  app.mount(document.body)
  box = document.querySelector<HTMLElement>('.lyric-list')!
  await sing(3)
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

const scrollTo = (top: number) => {
  box.scrollTop = top
  box.dispatchEvent(new Event('scroll'))
}

it.each([
  { what: 'a key', begin: '', end: '' },
  { what: 'a finger', begin: 'touchstart', end: 'touchend' },
])('stays where the user has scrolled with $what, and follows the song again later', async (by) => {
  expect(box.scrollTop).toBe(252)
  if (by.begin) box.dispatchEvent(new Event(by.begin))
  scrollTo(700)
  if (by.end) {
    // Far longer than `resumeAfter`, but the wait must not run out while the finger is still down.
    vi.advanceTimersByTime(5000)
    expect(await sing(4)).toBe(700)
    box.dispatchEvent(new Event(by.end))
  }
  expect(await sing(5)).toBe(700)
  // The end of the wait alone doesn't move the list; it follows again with the next line that is
  // sung.
  vi.advanceTimersByTime(1200)
  expect(box.scrollTop).toBe(700)
  expect(await sing(6)).toBe(552)
})

it('ignores a scroll event that arrives after the list was closed', () => {
  app.unmount()
  expect(() => scrollTo(700)).not.toThrow()
})
