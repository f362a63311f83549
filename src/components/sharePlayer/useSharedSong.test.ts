/*
 * Holds back the server's answer to control whether the page is left before or after it arrives.
 * An effect scope plays the page, and stopping it must keep the late answer from starting
 * playback.
 */
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePlayer } from '@/composables/player/usePlayer'
import { songService } from '@/services/songService'
import { useSharedSong } from './useSharedSong'

it.each([{ isLeft: false }, { isLeft: true }])(
  'plays a song only if the user is still on the page when it has loaded (left: $isLeft)',
  async ({ isLeft }) => {
    // The player is shared by both cases, so the reset keeps calls of one from being counted in
    // the other.
    const play = vi.spyOn(usePlayer(), 'handlePlaySong').mockReset().mockReturnValue()
    let answer = (_song: { status: number; data: { id: number } }) => {}
    vi.spyOn(songService, 'getDetail').mockReturnValue(new Promise((done) => (answer = done)))
    const scope = effectScope()
    const { loadSong } = scope.run(() =>
      useSharedSong({
        initialSongId: () => '',
        isNote: () => false,
        startsFromClimax: () => false,
        tracking: { page: 'share_page' },
        onStart() {},
        onSuccess() {},
        onError() {},
      }),
    )!
    const loaded = loadSong('7')
    // Stopping the scope runs the disposal callback, which makes the pending load outdated before
    // its answer comes.
    if (isLeft) scope.stop()
    answer({ status: 20000, data: { id: 7 } })
    await loaded
    expect(play).toHaveBeenCalledTimes(isLeft ? 0 : 1)
    scope.stop()
  },
)
