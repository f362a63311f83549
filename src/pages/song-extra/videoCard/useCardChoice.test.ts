import { expect, it } from 'vitest'
import { shallowRef } from 'vue'
import { normalizeVideoCardOptions } from '@/services/songVideos'
import { useCardChoice } from './useCardChoice'

it.each([
  {
    song: 'of a stranger that can only be whole',
    owner: false,
    clip: false,
    full: true,
    is: 'full',
  },
  { song: 'of a stranger', owner: false, clip: true, full: true, is: 'clip' },
  { song: 'of the user, who wants it whole', owner: true, clip: true, full: true, is: 'full' },
  { song: 'that may be whole no longer', owner: true, clip: true, full: false, is: 'clip' },
])('a song $song is shown as $is, also after the options came anew', (known) => {
  const { applyOptions, durationMode } = useCardChoice(shallowRef())
  const options = normalizeVideoCardOptions({
    song_duration_ms: 60_000,
    is_owner: known.owner,
    clip: { allowed: known.clip },
    full: { allowed: known.full },
  })
  if (known.owner) durationMode.value = 'full'
  applyOptions(options)
  applyOptions(options)
  expect(durationMode.value).toBe(known.is)
})
