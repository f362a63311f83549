/*
 * Checks how a melody card handles a choice between candidates and a failed reading that has a
 * newer one. The service mock answers with whatever the shared `melody` holds at that moment, so a
 * test moves the server on by assigning it. `open` then builds a card around the id "m1", with the
 * controls that the composable injects.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope, reactive } from 'vue'
import { getMelodyReference, resolveMelodyReference } from '@/services/melodyService'
import type { MelodyReference } from '@/utils/chat/types'
import { type ReferenceControls, referenceControlsKey } from './referenceControls'
import { useMelodyReference } from './useMelodyReference'

vi.mock('@/services/melodyService', () => ({
  getMelodyReference: vi.fn<typeof getMelodyReference>(),
  resolveMelodyReference: vi.fn<typeof resolveMelodyReference>(),
}))
// With this no-op, a choice can reach the card only through the requested state, not through the
// shared context.
vi.mock('../creationSource/useMusicContinuation', () => ({
  useMusicContinuation: () => ({ updateMelodyReference: () => {} }),
}))

let melody: MelodyReference
let owner = effectScope()
beforeEach(() => {
  vi.useFakeTimers()
  owner = effectScope()
  vi.mocked(getMelodyReference).mockImplementation(async () => melody)
})
afterEach(() => {
  owner.stop()
  vi.useRealTimers()
})

async function open(melodies: MelodyReference[] = []) {
  // "m2" is the conversation's current melody, which a replacement must match.
  const context = { state: { revision: 1, melody_reference_id: 'm2' }, melody_references: melodies }
  const controls = reactive({ sessionId: 's1', presets: new Map(), context })
  const app = createApp({}).provide(referenceControlsKey, controls as ReferenceControls)
  // Lets `inject` find the controls without a mounted component, while `owner` collects the
  // effects for `afterEach` to stop.
  const card = app.runWithContext(() =>
    owner.run(() =>
      useMelodyReference(
        () => 'm1',
        () => true,
      ),
    ),
  )!
  await vi.advanceTimersByTimeAsync(0)
  return card
}

const offered: MelodyReference = {
  id: 'm1',
  status: 'needs_input',
  resolution: { version: 3, candidates: [{ id: 'c1', label: 'Violin' }, { id: 'c2' }] },
}

it('lets the user choose one of several melodies, and then play it', async () => {
  melody = offered
  const card = await open()
  expect(card.candidates.value.map(({ title }) => title)).toEqual(['Violin', ''])
  expect(card.text.value).toMatch(/choose one/)

  // After a failed choice the server still reports "needs_input", so both candidates stay on
  // offer.
  vi.mocked(resolveMelodyReference).mockRejectedValueOnce(new Error('offline'))
  expect(await card.choose('c1')).toBe(false)
  expect([card.choiceError.value, card.candidates.value.length]).toEqual([
    'Couldn’t connect just now. Please try again.',
    2,
  ])

  melody = { id: 'm1', status: 'ready', audio_url: 'a.mp3', melody_line: { label: 'Violin' } }
  vi.mocked(resolveMelodyReference).mockResolvedValue(melody)
  // Both calls start before either settles. The first sets `chosenId` before it awaits anything,
  // so the second returns false and "c2" is never sent.
  const choices = [card.choose('c1'), card.choose('c2')] // a second tap meanwhile
  expect(await Promise.all(choices)).toEqual([true, false])
  expect(resolveMelodyReference).toHaveBeenLastCalledWith('m1', 'c1', 3)
  expect([card.text.value, card.track.value.audioUrl]).toEqual(['Selected: Violin', 'a.mp3'])
  expect([card.choiceError.value, card.candidates.value]).toEqual(['', []])
})

it('shows a newer reading of the same score in place of one that failed', async () => {
  melody = { id: 'm1', status: 'failed', source_key: 'score', error: { message: 'Blurred' } }
  const newer: MelodyReference = { id: 'm2', status: 'ready', source_key: 'score', title: 'Anew' }
  // "m2" is ready and current here too, but its source key differs, so the failure stays visible.
  const alone = await open([{ ...newer, source_key: 'another' }])
  expect([alone.text.value, alone.isProblem.value]).toEqual(['Blurred', true])
  const replaced = await open([newer])
  expect([replaced.title.value, replaced.isProblem.value]).toEqual(['Anew', false])
})
