/*
 * Checks which part of a song is chosen first, what each choice saves, and which command starts
 * the director. The saving tests use the real project state but replace the editor, the sound and
 * the turns with small stubs, so that they can look at the arguments of the two mocks.
 */
import { effectScope, ref, shallowRef } from 'vue'
import { describe, expect, it, vi } from 'vitest'
import type { ClientSong } from '@/services/songMapper'
import type { VideoProject } from '@/services/videoAgentRecords'
import { createDirectorState } from './directorState'
import { clipForSong, createSourceChoices } from './sourceChoices'

/**
 * These are seconds, while the saved times are in milliseconds: 30 becomes 30_000.
 */
const highlight = { start: 30, end: 38 }
const song = (duration: string, ...climaxSegments: object[]) =>
  ({ id: '7', duration, climaxSegments }) as ClientSong
const film = (facts: object = {}) =>
  ({ project_id: 'p', current_revision: 1, ...facts }) as VideoProject
const remake = film({ creative_mode: 'faithful', reference_timing: { duration_ms: 12_000 } })

// The remake needs 12 seconds. From the highlight at 30 s it would end at 42 s, which fits a song
// of 1:00 but not one of 0:40, so the latter starts at 0.
it.each([
  { of: song('1:00', highlight), for: film(), is: ['highlight', 30_000, 38_000] },
  { of: song('1:00'), for: film(), is: ['full', undefined, undefined] },
  { of: song('1:00', highlight), for: remake, is: ['custom', 30_000, 42_000] },
  { of: song('0:40', highlight), for: remake, is: ['custom', 0, 12_000] },
])('first chooses the part $is of a song', ({ of, for: project, is }) => {
  const { scope, clip } = clipForSong(of, project)
  expect([scope, clip?.start, clip?.end]).toEqual(is)
})

describe('saving a choice', () => {
  const saved = vi.fn<(changes: object) => Promise<void>>()
  const sent = vi.fn<() => Promise<void>>()
  const selectionError = ref('')

  // Resets the mocks and the error and builds a new state on each call, so that one test can run
  // several projects in a row without mixing their results.
  function choosing(facts: object) {
    saved.mockReset()
    sent.mockReset()
    selectionError.value = ''
    const { state } = effectScope().run(createDirectorState)!
    state.adopt(film(facts))
    return createSourceChoices(
      state,
      {
        selectionError,
        saveProjectChange: saved,
        // Runs the work at once and reports success. `beginCreation` relies on that result when it
        // saves a new text first.
        select: async (work) => (await work(), true),
      },
      { selectedSong: shallowRef(null), stopAudio() {} } as never,
      { sendTurn: sent } as never,
    )
  }

  it.each([
    { mode: 'reference', with: { source_song_id: 7 }, sound: 'selected_audio' },
    { mode: 'faithful', with: {}, sound: 'reference_original' },
    { mode: 'original', with: {}, sound: undefined },
  ] as const)('of $mode with $with sets the sound $sound', async ({ mode, with: facts, sound }) => {
    await choosing(facts).chooseMode(mode)
    expect(saved).toHaveBeenCalledExactlyOnceWith({ creative_mode: mode, audio_source: sound })
  })

  const used = { audio_source: 'selected_audio', audio_scope: 'highlight' }
  const profile = { music_structure: { ranges: { highlight } } }
  // The saved times equal the highlight in the profile, so choosing the highlight again changes
  // nothing.
  const applied = {
    ...used,
    audio_start_ms: 30_000,
    audio_end_ms: 38_000,
    audio_asset: { profile },
  }
  const input_request = { status: 'waiting', asset_kind: 'music', request_id: 'r' }
  // A waiting request forces a save even for the current part, since the save is what answers it.
  // Without known times the choice gives an error, unless the film already has that scope.
  it.each([
    { what: 'the current part', facts: applied, saves: 0, tells: false },
    {
      what: 'the current part, when requested',
      facts: { ...applied, input_request },
      saves: 1,
      tells: false,
    },
    {
      what: 'a part with unknown times',
      facts: { audio_scope: 'full' },
      saves: 0,
      tells: true,
    },
    { what: 'the current part with unknown times', facts: used, saves: 0, tells: false },
  ])('saves $what $saves times, with an error: $tells', async ({ facts, saves, tells }) => {
    await choosing(facts).setAudioScope('highlight')
    expect(saved).toHaveBeenCalledTimes(saves)
    expect(Boolean(selectionError.value)).toBe(tells)
  })

  it('starts the director with the command that fits the state of the project', async () => {
    // Returns the intent of the command that was sent, or undefined if the turn was a plain
    // message. The text is empty, so nothing is saved before the turn.
    const intent = async (facts: object, directions = false) => {
      await choosing(facts).beginCreation('', directions)
      const [, action] = sent.mock.lastCall as unknown as [string, any]
      return action?.video_action.intent
    }
    const original = { creative_mode: 'original' }
    const director_plan = { creative: {} }
    expect(await intent(original, true)).toBe('resume_current')
    expect(await intent({ ...original, director_plan }, true)).toBeUndefined()
    expect(await intent({ creative_mode: 'reference' })).toBeUndefined()
    // The fulfilled request decides here before the creative mode is looked at.
    expect(await intent({ input_request: { status: 'fulfilled' } })).toBe('complete_input')
  })
})
