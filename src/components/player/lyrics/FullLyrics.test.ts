// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { type App, createApp, h, nextTick } from 'vue'
import { useConfig } from '@/composables/useConfig'
import { usePlayer } from '@/composables/player/usePlayer'
import { getLyricDisplayLines } from '@/utils/lrc'
import FullLyrics from './FullLyrics.vue'

const { updateConfig } = useConfig()
let app: App | undefined

/**
 * Mounts the lyrics with defaults and returns the texts that a test compares. `props` is spread
 * last, so a test can replace each default, while `lyrics` is parsed from the same `rawLrc` that
 * the component gets.
 */
async function open(
  props: { rawLrc: string } & Partial<InstanceType<typeof FullLyrics>['$props']>,
) {
  // Holds the player's smooth clock at 6 s, in step with the `currentTime` prop, so that which
  // line is sung doesn't depend on how long a test runs.
  vi.spyOn(usePlayer(), 'getSmoothCurrentTime').mockReturnValue(6)
  app = createApp(() =>
    h(FullLyrics, {
      visible: true,
      bgImage: '',
      songTitle: 'Porch Light',
      lyrics: getLyricDisplayLines(props.rawLrc),
      currentTime: 6,
      duration: 60,
      isPlaying: false,
      hasSrt: false,
      isPureMusic: false,
      songId: 3,
      ...props,
    }),
  )
  app.mount(document.body)
  await nextTick()
  const textOf = (element: Element) => element.textContent
  return {
    notes: [...document.querySelectorAll('.note')].map(textOf),
    lines: [...document.querySelectorAll('li')].map(textOf),
    sung: [...document.querySelectorAll('[aria-current]')].map(textOf),
  }
}
// The tests search the whole document, so anything left of an earlier app would be counted in the
// next test.
afterEach(() => {
  app?.unmount()
  document.body.innerHTML = ''
})

/**
 * At 6 s both lines of the timed lyrics, at 1 s and 5 s, have begun, so the later one is the sung
 * one.
 */
const words = { notes: [], lines: ['One', 'Two'], sung: ['Two'] }
const still = 'These lyrics don’t scroll with the song'

// Lyrics that all begin at 0 have `hasSrt` set, yet no line may be marked as sung, as their times
// tell nothing. The plain case also shows that the comma at a line's end and the blank line are
// dropped. Empty lyrics give a note only if the song is an instrumental; otherwise they may still
// be loading.
it.each([
  { what: 'timed lyrics', rawLrc: '[00:01.00]One\n[00:05.00]Two', hasSrt: true, shown: words },
  {
    what: 'lyrics that all begin at 0',
    rawLrc: '[00:00.00]One\n[00:00.00]Two',
    hasSrt: true,
    shown: { ...words, sung: [] },
  },
  { what: 'plain lyrics', rawLrc: 'One,\n\nTwo', shown: { ...words, notes: [still], sung: [] } },
  {
    what: 'an instrumental',
    rawLrc: '',
    isPureMusic: true,
    shown: { notes: ['Instrumental — enjoy the music'], lines: [], sung: [] },
  },
  {
    what: 'nothing while the lyrics are loading',
    rawLrc: '',
    shown: { notes: [], lines: [], sung: [] },
  },
])('shows $what', async ({ shown, rawLrc, hasSrt = false, isPureMusic = false }) => {
  expect(await open({ rawLrc, hasSrt, isPureMusic })).toEqual(shown)
})

it('seeks when a line is tapped, and closes on a tap beside the lines and buttons', async () => {
  const onSeek = vi.fn<(time: number) => void>()
  const onClose = vi.fn<() => void>()
  // Takes the tapped icon out of the page in the middle of the click, as a change from play to
  // pause may do. When the event reaches an outer element, its target no longer has a button
  // around it, and the tap must still not count as one beside the buttons.
  const onTogglePlay = () => document.querySelector('footer svg')!.remove()
  const rawLrc = '[00:01.00]One\n[00:05.50]Two'
  await open({ rawLrc, hasSrt: true, onSeek, onClose, onTogglePlay })
  // The second line begins at 5.50, so the tap has to seek to 5.5 and must not close the lyrics as
  // well.
  document.querySelectorAll<HTMLElement>('li button')[1]!.click()
  expect([onSeek.mock.calls, onClose.mock.calls]).toEqual([[[5.5]], []])
  // SVG elements have no `click()` method, so the event is made by hand. It has to bubble to reach
  // the handlers of the elements around the icon.
  document.querySelector('footer svg')!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  expect(onClose).not.toHaveBeenCalled()
  document.querySelector<HTMLElement>('.words')!.click()
  document.querySelector<HTMLElement>('header')!.click()
  expect(onClose).toHaveBeenCalledTimes(2)
})

// In the second case `hasSrt` is true, but all times are 0, so a seek would throw the user back to
// the start of the song.
it.each([
  { rawLrc: 'One\nTwo', hasSrt: false },
  { rawLrc: '[00:00.00]One\n[00:00.00]Two', hasSrt: true },
])('doesn’t seek when a line of untimed lyrics is tapped: $rawLrc', async (lyrics) => {
  const onSeek = vi.fn<(time: number) => void>()
  await open({ ...lyrics, onSeek })
  document.querySelectorAll<HTMLElement>('li button')[1]!.click()
  expect(onSeek).not.toHaveBeenCalled()
})

it.each([
  { canEdit: true, isOn: true, buttons: 1 },
  { canEdit: true, isOn: false, buttons: 0 },
  { canEdit: false, isOn: true, buttons: 0 },
])('shows $buttons edit buttons (may edit: $canEdit, editor enabled: $isOn)', async (situation) => {
  // Nothing resets the configuration after a test, so each case sets the switch itself, before the
  // component is mounted.
  updateConfig({ lyrics_editor_enabled: situation.isOn })
  await open({ rawLrc: 'One', canEdit: situation.canEdit })
  const buttons = [...document.querySelectorAll('button')]
  // Lines of lyrics contain buttons too, so the edit button is told apart by its text.
  expect(buttons.filter((b) => b.textContent.trim() === 'Edit lyrics')).toHaveLength(
    situation.buttons,
  )
})
