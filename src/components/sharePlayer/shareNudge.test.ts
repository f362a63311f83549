/*
 * Follows the bubble over a shared song through time, using fake timers in place of real waits.
 * Each test sets the shared refs, starts the nudge in a fresh scope and then moves the clock by
 * the exported durations. One test covers the cycle of showing, hiding, closing and signing in,
 * and the other covers who is asked to do what, and the quiet state.
 */
import { effectScope, ref, shallowRef } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { mapSong } from '@/services/songMapper'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import { NUDGE_AFTER, NUDGE_PAUSE, NUDGE_SHOWN, useShareNudge } from './shareNudge'
import { createShareReports } from './shareReports'

let scope = effectScope()
/**
 * The refs live outside the tests so that a test can change them while the nudge is running.
 */
const song = shallowRef(mapSong({ id: 7, user: { id: 2, nickname: 'Inês' } }))
const isSignedIn = ref(false)
const isQuiet = ref(false)
const experiment = shallowRef<Partial<ShareExperimentContext>>()

beforeEach(() => {
  vi.useFakeTimers()
  // With a fixed 0 the choice of texts no longer varies, so the test can name their exact order.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  scope = effectScope()
  song.value = mapSong({ id: 7, user: { id: 2, nickname: 'Inês' } })
  isSignedIn.value = isQuiet.value = false
  experiment.value = undefined
})
afterEach(() => {
  // Ends the nudge's watchers before the next test changes the same refs.
  scope.stop()
  vi.useRealTimers()
})

/**
 * Reads the refs through getters, so changes after the start still reach the nudge. No experiment
 * becomes null.
 */
function listen() {
  const context = () => (experiment.value as ShareExperimentContext | undefined) ?? null
  const shown = () => song.value
  return scope.run(() =>
    useShareNudge({
      song: shown,
      isSignedIn: () => isSignedIn.value,
      isQuiet: () => isQuiet.value,
      context,
      reports: createShareReports({ page: () => 'share_page', song: shown, context }),
    }),
  )!
}
/**
 * The asynchronous version also lets promises settle between timers.
 */
const pass = async (ms: number) => void (await vi.advanceTimersByTimeAsync(ms))

describe('the bubble over a shared song', () => {
  it('comes back with other texts until the listener closes it, and again after they sign in', async () => {
    const { nudge, end } = listen()
    // One millisecond short of the delay, to show that the bubble doesn't come early. The next
    // step of 1 ms brings it up.
    await pass(NUDGE_AFTER - 1)
    expect(nudge.value).toBeUndefined()
    const seen: string[] = []
    await pass(1)
    for (let turn = 0; turn < 4; turn++) {
      seen.push(nudge.value!.id)
      await pass(NUDGE_SHOWN)
      expect(nudge.value).toBeUndefined()
      await pass(NUDGE_PAUSE)
    }
    // Three different texts appear before the first one returns on the fourth turn. The loop ends
    // after a pause, so a fifth bubble is on screen for the check of the creator's name.
    expect(seen).toEqual(['hear_your_feeling', 'story_in_song', 'favorite_line', seen[0]])
    expect(nudge.value!.eyebrow).toContain('Inês')

    end('close')
    // Far longer than the usual delay, so a bubble that was merely paused would have come back.
    await pass(10 * NUDGE_AFTER)
    expect(nudge.value).toBeUndefined()
    isSignedIn.value = true // signed-in users get another bubble
    await pass(NUDGE_AFTER)
    expect(nudge.value!.mode).toBe('create')
  })

  // In the second case treatmentActive is left out and the variant still applies; only an explicit
  // false in the third turns it off. The last case shows that signing in leads to "create" even
  // with the control variant.
  it.each([
    { who: 'a guest', signed: false, share: undefined, mode: 'assist' },
    {
      who: 'a guest with the variant "create_nudge"',
      signed: false,
      share: { variant: 'create_nudge' },
      mode: 'create',
    },
    {
      who: 'a guest whose variant isn’t active',
      signed: false,
      share: { variant: 'create_nudge', treatmentActive: false },
      mode: 'assist',
    },
    { who: 'a signed-in user', signed: true, share: { variant: 'control' }, mode: 'create' },
  ] as const)('asks $who to $mode', async ({ signed, share, mode }) => {
    isSignedIn.value = signed
    experiment.value = share
    const { nudge } = listen()
    await pass(NUDGE_AFTER)
    expect(nudge.value?.mode).toBe(mode)
    // Turning quiet while the bubble is up must remove it and keep it away for as long as the
    // quiet lasts.
    isQuiet.value = true
    await pass(10 * NUDGE_AFTER)
    expect(nudge.value).toBeUndefined()
  })
})
