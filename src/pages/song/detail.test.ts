// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { useInvite } from '@/composables/share/useInvite'
import { usePlayer } from '@/composables/player/usePlayer'
import { getOpenPages } from '@/runtime/navigation'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import Detail from './detail.vue'

afterEach(() => {
  vi.useRealTimers()
  resetRuntime()
})

// Both cases must end with two open pages: the one that failed is gone, and the two below it
// remain.
it.each([
  { user: 'stays', hurries: false },
  { user: 'goes back first', hurries: true },
])('closes only its own page if the song fails to load and the user $user', async ({ hurries }) => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(songService, 'getDetail').mockRejectedValue(new Error('We can’t find that any more'))
  await mountPage(() => 'first')
  await mountPage(() => 'second')
  const page = await mountPage(Detail, { query: { id: '1' } })
  await vi.advanceTimersByTimeAsync(100)
  // Still three, so the page doesn't close at the moment the request fails.
  expect(getOpenPages()).toHaveLength(3)
  // Here the page is left before its delayed closing is due. If that closing then hit whichever
  // page is on top, only one would remain.
  if (hurries) page.unload()
  await vi.advanceTimersByTimeAsync(5_000)
  expect(getOpenPages()).toHaveLength(2)
})

it('closes once the player has nothing left to show', async () => {
  const { currentSong } = usePlayer()
  currentSong.value = mapSong({ id: 7, title: 'Tin Roof', audio_url: '/a.mp3' })
  await mountPage(() => 'first')
  await mountPage(Detail, { query: { id: '7' } })
  await vi.waitFor(() => expect(document.querySelector('.mood-player')).toBeTruthy())
  // Emptying the player while the page is open must close it, which leaves just the first page.
  currentSong.value = undefined
  await vi.waitFor(() => expect(getOpenPages()).toHaveLength(1))
})

it.each(['to_share', 'none'])(
  'remembers who invited the listener, for a link with the action %s',
  async (action) => {
    // This promise never settles, so the inviter has to be stored without waiting for the song.
    vi.spyOn(songService, 'getDetail').mockReturnValue(new Promise(() => {}))
    await mountPage(Detail, { query: { id: '1', invite_uid: '42', action } })
    expect(useInvite().getInviteUid()).toBe('42')
    // The id is shared by all callers of useInvite, so a leftover would let the next case pass by
    // itself.
    useInvite().clearInviteUid()
  },
)
