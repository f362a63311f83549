import { expect, it } from 'vitest'
import type { ClientSong } from '@/services/songMapper'
import type { VideoProject } from '@/services/videoAgentRecords'
import { readSources } from './startSources'

const read = (project: object, song: object = {}) =>
  readSources(project as VideoProject, song as ClientSong)
const sound = (music_structure: object, status = '') => ({
  audio_selection: { asset_id: 'a' },
  source_song_snapshot: { duration_sec: 100 },
  audio_asset: { profile: { music_structure, music_structure_status: status } },
})
const chorus = { ranges: { highlight: { start: 30, end: 60 } } }

it('lists the parts of a song, and names the selected one', () => {
  const song = { duration: '1:40', climaxSegments: [{ start: 30, end: 60, kind: 'intro' }] }
  const using = (start: number, end: number) => ({
    ...sound({}, 'processing'),
    audio_scope: 'highlight',
    audio_start_ms: start,
    audio_end_ms: end,
  })
  const { parts, partLabel, isAnalysing, clipLength } = read(using(30_000, 60_000), song)
  expect(parts).toMatchObject([
    { label: expect.stringMatching('highlights'), length: 30_000, isSelected: true },
    { scope: 'verse_chorus', isAvailable: false, isSelected: false },
    { scope: 'full', length: 100_000, isSelected: false },
  ])
  expect({ partLabel, isAnalysing, clipLength }).toEqual({
    partLabel: parts[0]!.label,
    isAnalysing: true,
    clipLength: 30_000,
  })
  expect(read(using(0, 9_000), song).partLabel).toMatch('selected_clip')
  expect(read(sound(chorus)).parts[0]!.label).toMatch('climax')
})

it('lists the selected part even if only the project knows its times', () => {
  const project = { ...sound({}), audio_scope: 'highlight', audio_end_ms: 12_000 }
  expect(read(project).parts[0]).toMatchObject({
    isAvailable: true,
    isSelected: true,
    length: 12_000,
  })
})

const faithful = {
  creative_mode: 'faithful',
  reference_timing: { status: 'ready', duration_ms: 12_000 },
}
const lasting = (seconds: number) => ({
  audio_selection: { asset_id: 'a' },
  audio_source: 'selected_audio',
  source_song_snapshot: { duration_sec: seconds },
})
it.each([
  { film: 'without sound', project: {}, can: false },
  { film: 'with a song', project: lasting(60), can: true },
  { film: 'that remakes a video', project: faithful, can: true },
  {
    film: 'that is longer than its song',
    project: { ...faithful, ...lasting(10) },
    can: false,
  },
  {
    film: 'whose song starts too late',
    project: { ...faithful, ...lasting(20), audio_start_ms: 9_000 },
    can: false,
  },
  {
    film: 'with a video’s sound, but no remake',
    project: { audio_source: 'reference_original' },
    can: false,
  },
])('a film $film can start: $can', ({ project, can }) => expect(read(project).canStart).toBe(can))
