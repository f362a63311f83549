/*
 * Exercises the path from a tapped option to a saved selection and the message that follows it,
 * against a fake API client. The fake `post` records each selection and replaces `state`, and the
 * fake `get` hands that state back, so a refresh sees what the last selection left. Before each
 * test the state returns to revision 1 and is loaded for session "s", which the cards also use. A
 * card made by `openCard` carries revision 1 too, and so counts as current unless a test overrides
 * its fields.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { setLocalePreference } from '@/locales/translate'
import { apiClient } from '@/services/base/apiClient'
import type { ContinuationState, SelectionReceipt, SourceSelectorCard } from '@/utils/chat/types'
import { useMusicContinuation } from './useMusicContinuation'
import { type SubmitChoice, useSourceChoice } from './useSourceChoice'

const continuation = useMusicContinuation()
const songs = [{ song_id: 4, title: 'Lisbon' }]
const audio_candidates = [{ media_id: 3, cover_type: 'upload_cover' }]

/** The server's state. Selections change it as on the agent's server. */
let state: ContinuationState
let selections: any[]
/**
 * Raised before each test, so that no two tests initialize the continuation for the same user.
 */
let user = 100

beforeEach(async () => {
  setLocalePreference('en')
  state = { revision: 1, intent: 'auto' }
  selections = []
  vi.spyOn(apiClient, 'get').mockImplementation(async (path) => {
    const data = path.endsWith('/access') ? { flow_version: 1 } : { state: { ...state } }
    return { status: 20000, data } as any
  })
  vi.spyOn(apiClient, 'post').mockImplementation(async (_path, body: any) => {
    selections.push(body)
    const revision = state.revision + 1
    // A song that isn't in `songs` is still saved, but with an undefined `source`. The test with
    // song 5 depends on this.
    const source = songs.find(({ song_id }) => song_id === body.source_song_id)
    // The receipt takes over the request id of the choice, by which the tests match a message or a
    // retry to its selection.
    const receipt: SelectionReceipt = { ...body.choice, revision, status: 'selected' }
    const { intent, source_song_id } = body
    state = { revision, intent, source_song_id, source, selection_receipt: receipt }
    return { status: 20000, data: state }
  })
  await continuation.initialize(++user)
  await continuation.refresh('s')
})

function openCard(
  fields: Partial<SourceSelectorCard> = {},
  submit: SubmitChoice = async () => 'answered',
) {
  // Reactive, because the code under test writes the receipt into this object and its computed
  // values must notice that.
  const data = reactive<SourceSelectorCard>({
    tpl: 'creation_source_selector',
    pending_message: 'Faster, please',
    state_revision: 1,
    audio_candidates,
    ...fields,
  })
  const isActive = vi.fn(() => true)
  const sent = vi.fn(submit)
  // `useSourceChoice` registers a dispose handler, which needs an active scope. Vue types the
  // result of `run` as possibly undefined, hence the assertion at the end.
  const choice = effectScope().run(() =>
    useSourceChoice({
      data: () => data,
      sessionId: () => 's',
      isActive,
      isRequesting: () => false,
      submit: sent,
    }),
  )!
  return { ...choice, data, sent, isActive }
}

describe('a choice', () => {
  // Only a song takes its intent from `target_intent`. The other kinds keep their own, even on a
  // reference card.
  it.each([
    { key: 'new', intent: 'new', body: { source_song_id: undefined } },
    { key: 'song:4', intent: 'reference', body: { source_song_id: 4 } },
    { key: 'audio:3', intent: 'revise', body: { source_audio_id: 3 } },
    { key: 'score:m1', intent: 'revise', body: { melody_reference_id: 'm1' } },
  ])('of $key has the intent "$intent" on a reference card', async ({ key, intent, body }) => {
    await openCard({ target_intent: 'reference' }).choose(key)
    expect(selections[0]).toMatchObject({ intent, ...body, preserve_content: true })
  })

  it('is saved once and sends the waiting message once, even after two taps', async () => {
    const card = openCard({}, async () => {
      expect(card.state.value).toBe('running')
      return 'answered'
    })
    // Both calls start before either is awaited. The first marks the card as busy before it first
    // waits, so the second returns without a selection.
    await Promise.all([card.choose('song:4'), card.choose('song:4')])
    expect(card.sent.mock.calls).toEqual([
      [
        expect.stringMatching(/^Adapt “Lisbon” \(NO\. /),
        expect.objectContaining({ intent: 'continuation_select' }),
        selections[0].choice.request_id,
      ],
    ])
    expect(card.state.value).toBe('completed')
    // A completed choice can't be replaced, so the number of selections stays at one.
    await card.choose('new')
    expect(selections).toHaveLength(1)
  })

  it('can be retried if its message failed, and names the failed attempt', async () => {
    const card = openCard({}, async () => {
      // The server's receipt has to fail as well. Otherwise the refresh after the turn would fetch
      // one that is still "selected".
      state = { ...state, selection_receipt: { ...state.selection_receipt!, status: 'failed' } }
      return 'refused'
    })
    await card.choose('song:4')
    expect([card.state.value, card.continuation.value]).toEqual(['failed', 'retry'])
    // Without an argument the key of the last choice is used again, which is why the second
    // selection also names song 4.
    await card.choose()
    expect(selections[1]).toMatchObject({
      source_song_id: 4,
      choice: { retry_of: expect.any(String) },
    })
    expect(selections[1].choice.retry_of).toBe(selections[0].choice.request_id)
  })

  it('shows an error and sends no message if the details of the song are missing', async () => {
    const card = openCard()
    // The selection itself succeeds. The error arises when no message text can be made, before the
    // receipt leaves "selected", so the choice can still be resumed.
    await card.choose('song:5')
    expect(card.error.value).toMatch('The details of this song are incomplete.')
    expect(card.continuation.value).toBe('resume')
    expect(card.sent).not.toHaveBeenCalled()
  })

  it('sends no message if the card is no longer active', async () => {
    const card = openCard()
    const choosing = card.choose('new')
    // By now `choose` has passed its first check and is waiting for the server. The check after
    // the selection has to notice the change.
    card.isActive.mockReturnValue(false)
    await choosing
    expect(card.sent).not.toHaveBeenCalled()
  })
})

// Revision 0 is behind the server's 1. An expired card offers "recover", with which `choose`
// returns before it contacts the server.
it.each([{ state_revision: 0 }, { inherited: true }])(
  'a card with %o has expired, and its request can be sent again',
  async (fields) => {
    const card = openCard(fields)
    await card.choose('new')
    expect([card.state.value, card.continuation.value]).toEqual(['expired', 'recover'])
    expect(selections).toEqual([])
  },
)
