/*
 * Checks the start screen's steps as pure functions: each test passes a state and the page's
 * facts, and compares the returned state and requests. The facts get their sources from the real
 * `readSources`, so a change there can break these tests too. Tests of a saved choice work in two
 * moves: the first leaves an entry in `awaited` or starts with one, and a later project with a new
 * revision settles it.
 */
import { describe, expect, it } from 'vitest'
import type { VideoProject } from '@/services/videoAgentRecords'
import { readSources } from './startSources'
import {
  confirmClip,
  firstState,
  followProject,
  goBack,
  type StartFacts,
  type StartState,
  type StartStep,
} from './startSteps'

/**
 * The project's fields come after the defaults, so a test can raise `current_revision` to mark a
 * change. There is no chosen song, so the song's length comes from the project's snapshot.
 */
const factsOf = (project: Partial<VideoProject> = {}, told: Partial<StartFacts> = {}) => {
  const whole = { project_id: 'p', current_revision: 1, ...project } as VideoProject
  return { project: whole, sources: readSources(whole, null), ...told }
}
/**
 * Unnamed fields keep their first values. A comparison with `at('idea')` therefore also proves
 * that nothing is awaited and that no clip is being tuned.
 */
const at = (step: StartStep, more: Partial<StartState> = {}) => ({ ...firstState, step, ...more })

const music = {
  source_song_id: 7,
  audio_selection: { asset_id: 'song' },
  audio_source: 'selected_audio',
  source_song_snapshot: { duration_sec: 60 },
} as const
const reference = { reference_asset: { asset_id: 'video' } }
const clip = { start: 10_000, end: 30_000 }
const clipFields = { audio_scope: 'custom', audio_start_ms: 10_000, audio_end_ms: 30_000 } as const

// The later rows contain the earlier choices too, which shows that a mode outranks a reference,
// and a reference outranks music. The last row would open at "brief" without the requested step.
it.each<[string, Partial<VideoProject>, StartStep, Partial<StartFacts>?]>([
  ['nothing', {}, 'entry'],
  ['music', music, 'music'],
  ['a reference', { ...music, ...reference }, 'intent'],
  ['a mode', { ...music, ...reference, creative_mode: 'reference' }, 'brief'],
  ['a requested step', { creative_mode: 'original' }, 'reference', { startScreen: 'reference' }],
])('opens a project with %s at the matching step', (_, project, step, told) => {
  const { state, requests } = followProject(firstState, undefined, factsOf(project, told))
  expect(state.step).toBe(step)
  expect(requests).toEqual([])
})

describe('when the project changes, the start screen', () => {
  /** Returns the state and requests after the project has changed. The page was busy until then. */
  const change = (
    state: StartState,
    from: Partial<VideoProject>,
    to: Partial<VideoProject>,
    told?: Partial<StartFacts>,
  ) =>
    followProject(
      state,
      factsOf(from, { ...told, error: undefined, busy: true }),
      factsOf({ ...to, current_revision: 2 }, told),
    )

  it.each([
    { of: 'the song', from: 'entry', project: music, to: 'music' },
    { of: 'the reference', from: 'reference', project: reference, to: 'intent' },
    {
      of: 'the mode',
      from: 'entry',
      project: { creative_mode: 'faithful' },
      to: 'brief',
    },
    { of: 'nothing relevant', from: 'reference', project: {}, to: 'reference' },
  ] as const)('goes from $from to $to after a change of $of', ({ from, project, to }) => {
    expect(change(at(from), {}, project).state.step).toBe(to)
  })

  it('skips a requested reference step if the reference has just been attached', () => {
    // The reference is new and its step is requested in the same change, so the request counts as
    // answered. The next change brings no new reference, so its requested step is followed.
    const asked = factsOf({ ...reference, current_revision: 2 }, { startScreen: 'reference' })
    expect(followProject(at('reference'), factsOf(), asked).state.step).toBe('intent')
    expect(followProject(at('brief'), asked, { ...asked, startScreen: 'music' }).state.step).toBe(
      'music',
    )
  })

  it('closes the song list when the same song was chosen again', () => {
    // The song's asset stays the same, so only the awaited id can close the list. It is text,
    // while the project has the number 7.
    const changing = at('music', { isChangingSong: true, awaited: { songId: '7' } })
    expect(change(changing, music, music).state.isChangingSong).toBe(false)
  })

  it('waits until the mode is saved, and then requests ideas once', () => {
    // Both changes below can start from this state, because `followProject` copies it and its
    // `awaited` before deleting entries.
    const asked = at('idea', { awaited: { mode: 'original', ideas: true } })
    expect(change(asked, music, music).state.step).toBe('idea')
    const original = { ...music, creative_mode: 'original' } as const
    const { state, requests } = change(asked, music, original)
    expect(state).toEqual(at('brief'))
    expect(requests).toEqual([{ ask: 'start', directions: true }])
    // The entry for the ideas was deleted with the first request, so a further change can't ask
    // for them again.
    expect(change(state, original, original).requests).toEqual([])
  })

  it('continues the conversation once the film uses the sound of its reference', () => {
    // The project has the mode from the start, so the missing sound alone holds the request back.
    const asked = at('music', { awaited: { mode: 'faithful', ownSound: true } })
    const told = { continueAfterMusic: true }
    const faithful = { ...music, ...reference, creative_mode: 'faithful' } as const
    expect(change(asked, faithful, faithful, told).requests).toEqual([])
    const silent = { ...faithful, audio_source: 'reference_original' } as const
    expect(change(asked, faithful, silent, told).requests).toEqual([
      { ask: 'start', directions: false },
    ])
  })

  it('stops waiting for a change that was refused', () => {
    const asked = at('idea', { awaited: { mode: 'original', ideas: true } })
    // The project already has the awaited mode. If the error didn't clear `awaited` first, the
    // refused change would look saved and ideas would be requested.
    const original = { ...music, creative_mode: 'original' } as const
    const refused = change(asked, original, original, { error: 'Not now' })
    expect(refused).toEqual({ state: at('idea'), requests: [] })
  })
})

describe('"Use this part"', () => {
  const tuning = at('music', { isTuning: true })

  it.each([
    { with: 'only music', project: music, to: 'idea' },
    { with: 'a reference', project: { ...music, ...reference }, to: 'intent' },
    { with: 'a mode', project: { ...music, creative_mode: 'original' }, to: 'brief' },
  ] as const)('leads to $to if the project has $with', ({ project, to }) => {
    // The project already uses this very clip, so there is nothing to save and the step changes at
    // once.
    const facts = factsOf({ ...project, ...clipFields })
    expect(confirmClip(tuning, clip, facts)).toEqual({ state: at(to), requests: [] })
  })

  it('saves an adjusted clip first, and moves on when the project has it', () => {
    // The project sets no times and so uses the whole song, 0 to 60,000 ms. The tuned clip of
    // 10,000 to 30,000 differs and must be saved.
    const before = factsOf(music, { busy: true })
    const sent = confirmClip(tuning, clip, before)
    expect(sent.requests).toEqual([{ ask: 'scope', scope: 'custom', clip }])
    expect(sent.state.step).toBe('music')
    const after = factsOf({ ...music, ...clipFields, current_revision: 2 })
    // The project now shows the awaited clip and the page is no longer busy. Both are needed to
    // move on.
    expect(followProject(sent.state, before, after).state).toEqual(at('idea'))
  })

  it('switches a film from the sound of its reference back to the music', () => {
    const silent = { ...music, ...reference, audio_source: 'reference_original' } as const
    const before = factsOf(silent, { busy: true })
    // Nothing is being tuned here, so the clip passed in is ignored. The request takes the
    // project's own range, which is the whole song of 60 seconds.
    const sent = confirmClip(at('music'), clip, before)
    const whole = { start: 0, end: 60_000 }
    expect(sent.requests).toEqual([{ ask: 'scope', scope: 'full', clip: whole }])
    const after = factsOf({ ...music, ...reference, current_revision: 2 })
    expect(followProject(sent.state, before, after).state).toEqual(at('intent'))
  })
})

// With both a song and a reference, the way back leads to the reference. Leaving the music step
// also closes the song list.
it('goes back to the choice of the reference or song, and from there to the first step', () => {
  expect(goBack(at('music', { isChangingSong: true }), factsOf())).toEqual(at('entry'))
  expect(goBack(at('brief'), factsOf(music)).step).toBe('music')
  expect(goBack(at('brief'), factsOf({ ...music, ...reference })).step).toBe('reference')
})
