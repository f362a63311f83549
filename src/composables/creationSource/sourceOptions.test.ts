/*
 * Checks the rows and labels built from small lists of songs, recordings and melodies. The same
 * fixtures serve both tests: first as a full list of options, then as the candidates among which
 * the present source is looked up. The real translations are used, so the expected texts depend on
 * the English locale set before each test.
 */
import { beforeEach, expect, it } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import type { ContinuationState } from '@/utils/chat/types'
import { currentSource, sourceOptions } from './sourceOptions'

beforeEach(() => setLocalePreference('en'))

const songs = [
  {
    song_id: 1,
    title: 'Lisbon',
    version: 2,
    style: 'Fado',
    duration: '03:10',
    audio_url: 'https://a/1.mp3',
  },
]
const audios = [
  { media_id: 2, title: 'Old', duration: 65 },
  { media_id: 3, title: 'New', generation_allowed: false, audio_url: 'https://a/3.mp3' },
]
/**
 * This length is a plain number of seconds in a string, while the song's is a clock text; both
 * must end up as a clock.
 */
const melodies = [{ id: 'm', status: 'ready' as const, title: 'Fado', duration: '15' }]

it('lists a new melody, score melodies, recordings (newest first) and songs, with details', () => {
  const options = sourceOptions({ songs, audios, melodies })
  // The recordings are given as 2, 3 and expected as 3, 2.
  expect(options.map(({ key, title, detail }) => [key, title, detail])).toEqual([
    ['new', 'Create a new melody from our conversation', expect.any(String)],
    ['score:m', 'Follow the melody of "Fado"', '0:15 · Score melody'],
    ['audio:3', 'Use "New"', 'For analysis only, not for making songs'],
    ['audio:2', 'Use "Old"', '1:05 · Based on this audio'],
    ['song:1', 'Modify “Lisbon” #2', expect.stringMatching(/^3:10 · NO\. \w+ · Fado$/)],
  ])
  expect(options[2]).toMatchObject({ isAnalysisOnly: true, track: { audioUrl: 'https://a/3.mp3' } })
  expect(options[4]!.track).toMatchObject({ id: '1', backendId: 1, duration: '03:10' })
  // Only the two recordings remain, as no melodies are passed.
  expect(sourceOptions({ songs, audios, audioOnly: true })).toHaveLength(2)
})

/**
 * The fifth state names a recording and a song at once; the recording wins.
 */
const states: [Partial<ContinuationState> | undefined, string][] = [
  [undefined, 'Finding what this song starts from…'],
  [{ intent: 'new' }, 'Create a new melody from our conversation'],
  [{ intent: 'revise', source_song_id: '1' }, 'Modify "Lisbon"'],
  [{ intent: 'reference', reference_song_id: 1 }, 'Reference inspiration "Lisbon"'],
  [{ source_audio: audios[0], source_song_id: 1 }, 'Use "Old"'],
  [{ melody_reference_id: 'm' }, 'Follow the melody of "Fado"'],
]

it.each(states)('describes the state %o as "%s"', (state, label) => {
  // An undefined state stays undefined instead of becoming an object with only a revision.
  const context = {
    state: state && { revision: 1, ...state },
    candidates: songs,
    melody_references: melodies,
  }
  expect(currentSource(context).label).toBe(label)
})
