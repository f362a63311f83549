// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { type MountedPage, mountPage, resetRuntime } from '@/runtime/testing'
import type { ClientSong } from '@/services/songMapper'
import { clickThrottle } from '@/utils/clickThrottle'
import { usePlayer } from './usePlayer'
import { useLyricsNotification } from './lyricsNotification'
import type { useSongLyrics } from './lyricsOfSong'

/**
 * The shared player whose native methods are replaced by spies below. The composable gets the same
 * spies, since its own call of usePlayer must reach this object for a tap to arrive.
 */
const player = usePlayer()
/**
 * Carries both ids, because a request may name a song by either one: "local-1" and "1" find the
 * same song, and the like then goes out with the number 1.
 */
const song = (id: number) => ({ id: `local-${id}`, backendId: id }) as unknown as ClientSong
const visible = ref(true)
const timed = { hasSrt: true, isPureMusic: false, rawLrc: '[00:05.00]Leave the porch light on' }
const lyrics = ref(timed)
const toggleLike = vi.fn<(id: number) => Promise<unknown>>()
/**
 * Holds the handlers that the composable registers while the page mounts, so calling one stands
 * for a press of that button in the notification.
 */
let tap: { favorite: (request?: unknown) => void; lyrics: () => void }
let overlay: string
let isAllowed: boolean
let page: MountedPage

beforeEach(async () => {
  visible.value = true
  lyrics.value = timed
  overlay = ''
  isAllowed = true
  toggleLike.mockReset()
  tap = {} as typeof tap
  vi.spyOn(player, 'onNativeFavoriteRequest').mockImplementation((handler) => {
    tap.favorite = handler as typeof tap.favorite
  })
  vi.spyOn(player, 'onNativeLyricsRequest').mockImplementation((handler) => {
    tap.lyrics = handler as typeof tap.lyrics
  })
  // Reads the flag at call time, so a test can change the permission between a press and the
  // return to the page.
  vi.spyOn(player, 'canShowNativeFloatingLyrics').mockImplementation(() => isAllowed)
  // Any non-empty text counts as shown. The composable takes this result as its floating state and
  // sends later updates only if it is true.
  vi.spyOn(player, 'showNativeFloatingLyrics').mockImplementation((text) =>
    Boolean((overlay = text!)),
  )
  vi.spyOn(player, 'updateNativeFloatingLyrics').mockImplementation(
    (text) => void (overlay = text!),
  )
  vi.spyOn(player, 'hideNativeFloatingLyrics').mockImplementation(() => void (overlay = ''))
  vi.spyOn(player, 'setNativeLyricsButtonActive').mockReturnValue(undefined)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The screen shows song 3, which isn't in this queue, so the requests below also cover a shown
  // song outside the queue.
  player.queue.value = [song(1), song(2)]
  page = await mountPage({
    setup() {
      useLyricsNotification({
        song: () => song(3),
        visible: () => visible.value,
        lyrics: { lyrics } as unknown as ReturnType<typeof useSongLyrics>,
        toggleLike,
      })
      return () => null
    },
  })
})
afterEach(resetRuntime)

it('floats the sung line over other apps until the player closes', async () => {
  tap.lyrics()
  expect(overlay).toBe('Leave the porch light on')
  // Instrumental music empties the list of timed lines, so the text falls back to the translated
  // message. The watcher passes it on only after a tick.
  lyrics.value = { ...timed, isPureMusic: true }
  await nextTick()
  expect(overlay).toBe('Instrumental — enjoy the music')
  visible.value = false
  await nextTick()
  expect(overlay).toBe('')
})

it.each([
  { granted: true, shown: 'Leave the porch light on' },
  { granted: false, shown: '' },
])('floats the line only if the permission is granted: $granted', ({ granted, shown }) => {
  isAllowed = false
  tap.lyrics()
  // Checked before the page returns, because a second refusal switches the button off once more.
  expect(player.setNativeLyricsButtonActive).toHaveBeenCalledExactlyOnceWith(false)
  page.hide()
  isAllowed = granted
  page.show()
  expect(overlay).toBe(shown)
})

// The order of the ids matters: requestedTrackId 2 wins over trackId "1", and mediaId comes
// between them. Without an id the shown song 3 is meant. An id that matches no song, such as "99",
// likes nothing instead of falling back to the shown one.
it.each([
  { request: { snapshot: { requestedTrackId: 2, trackId: '1' } }, liked: [2] },
  { request: { mediaId: 'local-1' }, liked: [1] },
  { request: { snapshot: { trackId: '3' } }, liked: [3] },
  { request: {}, liked: [3] },
  { request: { mediaId: '99' }, liked: [] },
])('for the request $request, likes the songs $liked', async ({ request, liked }) => {
  tap.favorite(request)
  // A like starts in a promise callback and not in the tap itself, so nothing has been called
  // before this wait.
  await nextTick()
  expect(toggleLike.mock.calls.flat()).toEqual(liked)
})

it('handles likes one after the other, even after one has failed', async () => {
  let fail!: (error: Error) => void
  // Keeps the first like pending until the test rejects it, which proves that the second one waits
  // in line.
  toggleLike.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  tap.favorite({})
  tap.favorite({})
  await nextTick()
  expect(toggleLike).toHaveBeenCalledTimes(1)
  fail(new Error('offline'))
  // Polls instead of waiting one tick, as a pause follows a like even when it has failed.
  await vi.waitFor(() => expect(toggleLike).toHaveBeenCalledTimes(2))
})

it("handles two quick taps on the notification's heart as a like and an unlike", async () => {
  let liked = false
  toggleLike.mockImplementation(async () => {
    // Goes through the throttle as a real heart would, so this test depends on the pause that the
    // composable leaves between two likes.
    await clickThrottle('heart')
    liked = !liked
  })
  tap.favorite({})
  tap.favorite({})
  // Waits for true first: the flag starts as false, so the second check alone would pass before
  // anything had happened.
  await vi.waitFor(() => expect(liked).toBe(true))
  await vi.waitFor(() => expect(liked).toBe(false))
})
