/*
 * Drives a draft's card without rendering it, and checks its state, button label, price and the
 * copy it hands out for confirmation. `open` gives the composable a reactive draft and
 * conversation record. Tests then change these or call the card's methods, and read the result
 * from its computed values or from the draft, into which choices are written. The server calls and
 * toasts are mocked, while the price comes from the configuration set before each test.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createApp, effectScope, nextTick, reactive } from 'vue'
import { showToast } from '@/runtime/feedback'
import { storage } from '@/runtime/storage'
import { ApiError } from '@/services/base/apiError'
import { getContinuationDraft } from '@/services/continuationService'
import type { UserVoice } from '@/services/userVoicesApi'
import type { ContinuationContext, LyricsDraft, MelodyReference } from '@/utils/chat/types'
import { useConfig } from '../useConfig'
import { type ReferenceControls, referenceControlsKey } from './referenceControls'
import { useDraftCard } from './useDraftCard'

/**
 * `vi.mock` is moved above the other code, and its factory runs when the imports load, so the mock
 * it refers to must be hoisted as well.
 */
const saveReferencePreset = vi.hoisted(() => vi.fn<(...args: unknown[]) => Promise<unknown>>())
vi.mock('../creationSource/useDraftReferencePresets', () => ({
  useDraftReferencePresets: () => ({
    saveReferencePreset,
    // With nothing saved here, a strength can come from the draft, the history's presets or the
    // last choice.
    savedReferencePreset: () => undefined,
    savedReferenceDocument: () => undefined,
  }),
}))
vi.mock('@/services/continuationService', () => ({ getContinuationDraft: vi.fn<() => unknown>() }))
vi.mock('@/runtime/feedback', () => ({ showToast: vi.fn<typeof showToast>() }))

let owner = effectScope()
beforeEach(() => {
  storage.clear()
  owner = effectScope()
  // These amounts give the prices expected below: 20 for a creation, and 20 + 30 = 50 with a
  // custom voice.
  useConfig().updateConfig({
    invite_registration_rewards: { credit_per_creation: 20 },
    vip_features: { custom_voice: { generation_extra_credit_cost: 30 } as never },
  })
})
// Stops the watchers of the test's cards, so that they don't react during later tests.
afterEach(() => owner.stop())

const ana: UserVoice = { id: 12, name: 'Ana', status: 'succeeded' }

/**
 * Needs no component: `runWithContext` lets `inject` find the provided controls, and `owner.run`
 * collects the watchers. Several cards may be opened in one test and share that scope.
 */
function open(
  draft: LyricsDraft,
  around: Partial<ReferenceControls> = {},
  voices?: UserVoice[],
  isStreaming = false,
) {
  const controls = reactive({ sessionId: 's1', presets: new Map(), ...around })
  // Reading `draft` through this record gives a reactive view of the object passed in, so the
  // card's writes update its computed values and also reach the caller's object.
  const card = reactive({ draft, isStreaming, voices })
  const app = createApp({}).provide(referenceControlsKey, controls as ReferenceControls)
  const state = app.runWithContext(() =>
    owner.run(() =>
      useDraftCard({
        data: () => card.draft,
        requestId: () => 'turn-1',
        isStreaming: () => card.isStreaming,
        isActive: () => true,
        voices: () => card.voices,
      }),
    ),
  )!
  return { controls, card, ...state }
}

const contextOf = (state: Partial<ContinuationContext['state']>): ContinuationContext => ({
  state: { revision: 1, ...state },
})
/**
 * The session matches the default `sessionId` of `open`, so drafts with it belong to the open
 * conversation.
 */
const own = { flow_version: 1, session_id: 's1', draft_id: 'd1' }

// A row without a `state` expects 'ready', and one without a `label` leaves the label unchecked.
// In the edited draft's row, the title 'New' differs from the accepted 'Old', so task 7 doesn't
// count and songs can be ordered again.
it.each([
  { told: 'a new draft', draft: {}, label: 'Confirm and generate songs · 20 credits' },
  {
    told: 'a revision',
    draft: { continuation: { ...own, intent: 'revise' } },
    label: 'Generate modified version · 20 credits',
  },
  {
    told: 'a source that is still loading',
    around: { sourceSelectorAvailable: true },
    state: 'syncing',
  },
  {
    told: 'a draft whose source was changed',
    draft: { continuation: own },
    around: {
      sourceSelectorAvailable: true,
      sessionId: '',
      context: contextOf({ source_song_id: 5 }),
    },
    state: 'outdated',
  },
  {
    told: 'a changed source after the songs were made',
    draft: { continuation: { ...own, accepted_task_id: 7 } },
    around: {
      sourceSelectorAvailable: true,
      sessionId: '',
      context: contextOf({ source_song_id: 5 }),
    },
    state: 'made',
    label: 'View the songs',
  },
  {
    told: 'a draft that was edited after its songs were made',
    draft: { title: 'New', continuation: own },
    around: { acceptedDrafts: new Map([['d1', { taskId: 7, document: { title: 'Old' } }]]) },
  },
  { told: 'a melody of unknown status', draft: { melody_reference_id: 'm1' }, state: 'syncing' },
] as {
  told: string
  draft?: LyricsDraft
  around?: Partial<ReferenceControls>
  state?: string
  label?: string
}[])('state and button label for $told', ({ draft = {}, around, state = 'ready', label }) => {
  const card = open(draft, around)
  expect(card.state.value).toBe(state)
  if (label) expect(card.label.value).toBe(label)
  expect(Boolean(card.confirmed())).toBe(['ready', 'made'].includes(state))
  // Streaming is tested before everything else, so it hides whichever state the row had.
  card.card.isStreaming = true
  expect(card.state.value).toBe('writing')
})

// A melody that needs input is still usable if it offers candidates to choose from.
it.each([
  { status: 'ready', state: 'ready' },
  { status: 'needs_input', state: 'unusable' },
  { status: 'needs_input', resolution: { candidates: [{ id: 'c' }] }, state: 'ready' },
  { status: 'failed', state: 'unusable' },
])('a $status melody (choices: $resolution) leaves its draft $state', ({ state, ...melody }) => {
  const card = open({ melody_reference_id: 'm1' })
  // The id must equal the draft's `melody_reference_id`, otherwise the card would stay 'syncing'.
  card.followMelody({ id: 'm1', ...melody } as MelodyReference)
  expect(card.state.value).toBe(state)
})

it('asks the server whether an outdated draft already has songs', async () => {
  const draft: LyricsDraft = { title: 'A', continuation: own }
  let answer: (record: unknown) => void = () => {}
  // The promise stays open until `answer` is called, which makes the state during the request
  // observable.
  vi.mocked(getContinuationDraft).mockReturnValue(
    new Promise((resolve) => (answer = resolve as typeof answer)),
  )
  const around = { sourceSelectorAvailable: true, context: contextOf({ source_song_id: 5 }) }
  const card = open(draft, around, undefined, true)
  expect(getContinuationDraft).not.toHaveBeenCalled() // the draft's id may still be incomplete
  card.card.isStreaming = false
  await nextTick()
  expect(card.state.value).toBe('syncing')
  answer({ document: draft, generation_task_id: 7 })
  await vi.waitFor(() => expect(card.state.value).toBe('made'))
})

it('does not ask the server about a draft inherited from another conversation', () => {
  // Calls counted in the previous test would make the expectation fail.
  vi.mocked(getContinuationDraft).mockClear()
  const around = { sourceSelectorAvailable: true, context: contextOf({ source_song_id: 5 }) }
  open({ inherited: true, continuation: { ...own, session_id: 'parent' } } as LyricsDraft, around)
  expect(getContinuationDraft).not.toHaveBeenCalled()
})

describe('a draft with a recording', () => {
  const recording = { audio_url: 'https://a.example/1.mp3', cover_type: 'overpainting' }

  it('sends the recording and the chosen strength when it is confirmed', async () => {
    // The card writes into its draft, so each test passes a copy and leaves `recording` unchanged.
    const { card, chooseStrength, confirmed } = open({ ...recording })
    // There is no source selector here, so the strength is set in the draft without a call to the
    // server.
    await chooseStrength('faithful')
    expect(card.draft.audio_reference_preset).toBe('faithful')
    expect(confirmed()).toMatchObject({
      ...recording,
      audio_reference_enabled: true,
      audio_weight: 0.7,
      draft_reference: { request_id: 'turn-1', revision: 0 },
    })
  })

  it('starts with the strength that was chosen last, unless it names its own', async () => {
    // The choice is remembered for the conversation, so the next card in it takes it over, as its
    // draft names no strength.
    await open({ ...recording }).chooseStrength('faithful')
    expect(open({ ...recording }).confirmed()?.audio_reference_preset).toBe('faithful')
    const other = open({ ...recording, audio_reference_preset: 'creative' })
    expect(other.reference.strength.value).toBe('creative')
  })

  it('leaves the recording out while it is switched off', () => {
    // The weight is given so that its removal shows: the confirmed fields set it to undefined, and
    // the JSON copy drops such keys.
    const { card, toggleReference, confirmed } = open({ ...recording, audio_weight: 0.7 })
    toggleReference()
    const sent = confirmed()!
    expect(sent).toMatchObject({ cover_type: 'none', audio_url: '', generation_reference_id: '' })
    expect(sent).not.toHaveProperty('audio_weight')
    // Switching off leaves the address in the draft, and the card remembers the cover type, so the
    // second toggle can bring both back.
    expect(card.draft.audio_url).toBe(recording.audio_url)
    toggleReference()
    expect(confirmed()).toMatchObject(recording)
  })

  it('keeps its strength if the server refuses a new one', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    saveReferencePreset.mockRejectedValue(new ApiError('Changed elsewhere', {}))
    // A source selector together with a session id sends the choice to the server. The media id 3
    // is the same on both sides, so the draft isn't outdated.
    const around = {
      sourceSelectorAvailable: true,
      context: contextOf({ source_audio: { media_id: 3, cover_type: 'overpainting' } }),
    }
    const source_audio = { media_id: 3 }
    const card = open({ ...recording, continuation: { ...own, source_audio } }, around)
    // Not awaited yet, because 'saving' lasts just until the server answers, and nothing can be
    // confirmed meanwhile.
    const saving = card.chooseStrength('creative')
    expect(card.state.value).toBe('saving')
    expect(card.confirmed()).toBeUndefined()
    await saving
    // The draft changes after a successful answer, so a refusal leaves it without a strength,
    // which counts as 'balanced'.
    expect(card.reference.strength.value).toBe('balanced')
    expect(showToast).toHaveBeenLastCalledWith('Changed elsewhere')

    saveReferencePreset.mockResolvedValue({ audio_reference_preset: 'creative' })
    await card.chooseStrength('creative')
    expect(card.reference.strength.value).toBe('creative')
  })

  it('ignores a placeholder in place of an address', () => {
    const card = open({ audio_url: ['[user_provided_audio_url]', ' '] })
    expect(card.reference.hasReference.value).toBe(false)
  })
})

describe('the voice of a draft', () => {
  it('costs extra, and is removed when it is no longer available', async () => {
    const { card, cost, chooseVoice, confirmed } = open({}, {}, [ana])
    chooseVoice(12)
    expect([cost.value, confirmed()?.voice_name]).toEqual([50, 'Ana'])
    // An empty list means that the voice is gone, unlike undefined, which means that the voices
    // aren't known yet.
    card.voices = []
    await nextTick()
    expect([cost.value, card.draft.voice_id]).toEqual([20, undefined])
    expect(showToast).toHaveBeenCalledWith(
      expect.stringContaining('unavailable'),
      expect.anything(),
    )
  })

  it('stays chosen while the voices load, and changes to a newly created one', async () => {
    const { card, voice } = open({ voice_id: 12, voice_name: 'Ana' })
    expect(card.draft.voice_id).toBe(12)
    card.voices = [ana]
    await nextTick()
    expect(voice.selected.value?.name).toBe('Ana')
    // Adding a voice also chooses it, and its id '15' is written into the draft as a number.
    voice.add({ id: '15', name: 'Bea', status: 'succeeded' })
    expect([card.draft.voice_id, voice.voices.value.length]).toEqual([15, 2])
  })
})
