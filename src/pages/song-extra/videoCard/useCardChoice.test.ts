/*
 * Checks whether a card covers a clip or the full song, given who owns the song and what the
 * options allow. A clip is expected where both are allowed, unless the owner has chosen the full
 * song.
 */
import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import { normalizeVideoCardOptions } from '@/services/songVideos'
import { useCardChoice } from './useCardChoice'

it.each([
  {
    song: 'another user’s, clips not allowed',
    owner: false,
    clip: false,
    full: true,
    is: 'full',
  },
  { song: 'another user’s', owner: false, clip: true, full: true, is: 'clip' },
  { song: 'the user’s own, full song chosen', owner: true, clip: true, full: true, is: 'full' },
  { song: 'the user’s own, only clips allowed', owner: true, clip: true, full: false, is: 'clip' },
])('chooses $is if the song is $song, also when the options are reloaded', (known) => {
  const { applyOptions, durationMode } = useCardChoice(shallowRef())
  const options = normalizeVideoCardOptions({
    song_duration_ms: 60_000,
    is_owner: known.owner,
    clip: { allowed: known.clip },
    full: { allowed: known.full },
  })
  // Chosen before the options arrive, so they must keep the choice if it is allowed and replace it
  // if not.
  if (known.owner) durationMode.value = 'full'
  applyOptions(options)
  // The second call stands for a reload, which must not change the result.
  applyOptions(options)
  expect(durationMode.value).toBe(known.is)
})
