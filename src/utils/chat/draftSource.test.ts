/*
 * Checks how a draft is compared with its conversation: whether both build on the same source,
 * which addresses mean one recording, and which edits count as changes. The source cases depend on
 * the address cases, since recordings are matched by their common form. The change cases likewise
 * depend on whether a draft follows a recording or a melody.
 */
import { describe, expect, it } from 'vitest'
import {
  isAudioReferenceActive,
  isContinuationDocumentChanged,
  isSameContinuationSource,
  normalizeOwnedAudioUrl,
} from './draftSource'
import type { ContinuationState, LyricsDraft } from './types'

describe('a draft has the same source as its conversation', () => {
  const audio = { media_id: 3, cover_type: 'upload_cover', audio_url: 'https://m.example/a.mp3' }
  const cases: { draft: LyricsDraft; state: Partial<ContinuationState>; same: boolean }[] = [
    { draft: {}, state: { intent: 'new' }, same: true },
    { draft: { qova_song_id: '4' }, state: { source_song_id: 4 }, same: true },
    { draft: { qova_song_id: 4, cover_type: 'none' }, state: { source_song_id: 4 }, same: false },
    { draft: { melody_reference_id: 'a' }, state: { melody_reference_id: 'b' }, same: false },
    { draft: {}, state: { intent: 'reference', reference_song_id: 4 }, same: false },
    {
      draft: { audio_url: 'https://mirror.example/a.mp3?sign=1' },
      state: { source_audio: audio, audio_references: [audio] },
      same: true,
    },
    {
      draft: { audio_url: 'https://x.example/b.mp3' },
      state: { source_audio: audio },
      same: false,
    },
    { draft: {}, state: { source_audio: audio }, same: false },
  ]
  it.each(cases)('$draft with $state: $same', ({ draft, state, same }) => {
    // With these hosts, `mirror.example/a.mp3?sign=1` and `m.example/a.mp3` both become
    // `owned-audio:m.example/a.mp3`, so the draft finds the recording with `media_id` 3.
    const context = {
      state: { revision: 1, ...state },
      audio_url_origins: { 'mirror.example': 'm.example' },
    }
    expect(isSameContinuationSource(draft, context)).toBe(same)
  })
})

// Without a host list the common form has only the path; with one, it begins with the host's
// alias. An `undefined` result stands for an address that must come back unchanged, through the
// default of `normal`.
it.each([
  ['https://media.qova.example/a.mp3?x=1', undefined, 'owned-audio:/a.mp3'],
  ['https://private.store.qova.example:443/a.mp3', undefined, 'owned-audio:/a.mp3'],
  ['https://media.qova.example.evil.example/a.mp3', undefined, undefined],
  ['https://ONE.example/a.mp3#t', { 'one.example': 'two' }, 'owned-audio:two/a.mp3'],
  ['https://three.example/a.mp3', { 'one.example': 'two' }, undefined],
])(
  'the address %s with the hosts %o has this common form, if any: %s',
  (url, origins, normal = url) => {
    expect(normalizeOwnedAudioUrl(url, origins)).toBe(normal)
  },
)

// A missing voice counts as voice 0.
it.each([
  [{ lyrics: ['a'] }, { lyrics: ['a'] }, false],
  [{ voice_id: 0 }, {}, false],
  [{ title: 'a' }, { title: 'b' }, true],
  [{ style_weight: 1 }, { style_weight: 2 }, false], // weights only matter with a reference
  [{ style_weight: 1, audio_url: 'x' }, { style_weight: 2, audio_url: 'x' }, true],
])('a draft that was %o and is %o now counts as changed: %s', (a, b, changed) => {
  expect(isContinuationDocumentChanged(a, b)).toBe(changed)
})

// `none` switches off a recording but not a melody, which is checked first.
it.each([
  [{ cover_type: 'none', audio_url: 'x' }, false],
  [{ audio_url: 'x' }, true],
  [{ cover_type: 'style', audio_url: 'x' }, false],
  [{ cover_type: 'none', melody_reference_id: 'x' }, true],
])('a draft with %o follows a recording or a melody: %s', (draft, active) => {
  expect(isAudioReferenceActive(draft)).toBe(active)
})
