/*
 * Exercises the whole continuation flow through its public composable, with the API client's get
 * and post replaced by one function that answers from a table. A test sets the answers, calls the
 * composable, and then checks the result, the shared contexts or the recorded calls. Since the
 * composable's state is shared by all tests, each begins by signing in a user with a new number.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import { apiClient } from '@/services/base/apiClient'
import { buildApiError } from '@/services/base/apiError'
import type { ContinuationState, LyricsDraft } from '@/utils/chat/types'
import { useMusicContinuation } from './useMusicContinuation'

const continuation = useMusicContinuation()

/** Answers by the last part of the request's path. A function is called for each request. */
let answers: Record<string, unknown>
/**
 * Recorded in order for both get and post; a get leaves the body undefined unless the client
 * passes a second argument.
 */
let calls: { path: string; body: any }[]
let user = 0

async function answer(path: string, body?: unknown) {
  calls.push({ path, body })
  // Only the last segment counts, so a draft's id can serve as a key of the answers too.
  const name = path.split('/').pop()!
  const data = answers[name]
  // A function may return a promise that stays open or rejects, which is how late and lost answers
  // are staged.
  return { status: 0, data: typeof data === 'function' ? await data(body) : data } as any
}

const callsTo = (name: string) => calls.filter(({ path }) => path.endsWith(`/${name}`))

const context = (revision: number, state: Partial<ContinuationState> = {}, more = {}) => ({
  state: { revision, intent: 'auto', ...state },
  ...more,
})

beforeEach(async () => {
  setLocalePreference('en')
  storage.clear()
  vi.spyOn(apiClient, 'get').mockImplementation(answer)
  vi.spyOn(apiClient, 'post').mockImplementation(answer)
  calls = []
  // Every test starts with flow version 1 and a conversation at revision 1 without sources.
  answers = { access: { flow_version: 1 }, continuation: context(1) }
  await continuation.initialize(++user)
  // Forgets the requests made by signing in, so the tests count only their own.
  calls = []
})

describe('the state of a conversation', () => {
  const { refresh, contexts } = continuation
  const revision = () => contexts.value.s?.state?.revision

  it('is requested once by simultaneous calls, and once more for those that force it', async () => {
    const revisions = [1, 2]
    // Each request takes the next revision, so a third one would get undefined.
    answers.continuation = async () => context(revisions.shift()!)
    // The two plain calls share the first request. The forced ones can't trust an answer already
    // under way, so they share a second.
    await Promise.all([refresh('s'), refresh('s'), refresh('s', true), refresh('s', true)])
    expect(callsTo('continuation')).toHaveLength(2)
    expect(revision()).toBe(2)
  })

  it('is never replaced by an older revision', async () => {
    answers.continuation = context(5)
    await refresh('s')
    answers.continuation = context(4)
    // The caller also gets the newer known context, not the outdated answer.
    expect(await refresh('s')).toMatchObject({ state: { revision: 5 } })
    expect(revision()).toBe(5)
  })

  it("keeps the user's choice when an older request is answered late", async () => {
    answers.continuation = context(1, {}, { draft: { id: 'old' }, phase: 'ready' })
    await refresh('s')
    // Holds the request's resolve function, so the test decides when the old answer arrives.
    let answerLate: (context: unknown) => void
    answers.continuation = () => new Promise((resolve) => (answerLate = resolve))
    const late = refresh('s')
    // The choice keeps revision 1, the same as the late answer below. Comparing revisions alone
    // therefore couldn't tell which of the two is newer.
    answers.select = { revision: 1, intent: 'new' }
    await continuation.select('s', { intent: 'new', expectedRevision: 1 })
    answerLate!(context(1, { intent: 'revise' }))
    await late
    // The choice also ends the earlier draft: its phase goes from 'ready' to 'editing', and the
    // draft itself is gone.
    expect(contexts.value.s).toMatchObject({ state: { intent: 'new' }, phase: 'editing' })
    expect(contexts.value.s!.draft).toBeUndefined()
  })

  it('refuses a choice from an outdated list, except from a card, which the server checks', async () => {
    answers.select = context(3).state
    await refresh('s')
    // The list was made at revision 0, while the refresh above has read revision 1.
    const selection = { intent: 'new', expectedRevision: 0 } as const
    await expect(continuation.select('s', selection)).rejects.toThrow('This option has expired.')
    // The refusal is made locally, before anything is sent.
    expect(callsTo('select')).toEqual([])
    // With a card's choice the same outdated revision 0 is sent on, and the server decides.
    const choice = { card_revision: 0, original_message: 'faster', request_id: 'r' }
    await continuation.select('s', { ...selection, choice })
    expect(callsTo('select')[0]!.body).toMatchObject({
      revision: 0,
      preserve_content: true,
      choice,
    })
  })
})

describe('after a switch of accounts', () => {
  it('drops the conversations and the pending turn of the first account', async () => {
    await continuation.refresh('s')
    let answerAccess: (access: unknown) => void
    // Leaves the first account's request open across the switch.
    answers.access = () => new Promise((resolve) => (answerAccess = resolve))
    // Not awaited yet, as it can't settle before the access answer is released below.
    const asked = continuation.requestFlowVersion(user)
    answers.access = { flow_version: 1 }
    await continuation.initialize(++user)
    // The late answer is valid in itself, but it belongs to the account that has been left, so the
    // waiting turn must fail.
    answerAccess!({ flow_version: 1 })
    await expect(asked).rejects.toThrow('You switched accounts. Please send your message again.')
    expect(continuation.contexts.value).toEqual({})
    expect(await continuation.requestFlowVersion(user)).toBe(1)
  })
})

describe('when the server cannot be reached', () => {
  const lost = buildApiError({ errMsg: 'request:fail timeout' })

  // Signing in before the test has already read version 1, and a lost connection doesn't take it
  // back.
  it('keeps the known flow version', async () => {
    answers.access = () => Promise.reject(lost)
    expect(await continuation.requestFlowVersion(user)).toBe(1)
    expect(await continuation.refresh('s')).toBeDefined()
  })

  it('asks again the next time the flow version is needed', async () => {
    answers.access = () => Promise.reject(lost)
    // A new user has no known version to fall back on. Signing in still resolves, and the failure
    // shows only when the version is needed.
    await continuation.initialize(++user)
    await expect(continuation.requestFlowVersion(user)).rejects.toBe(lost) // the turn waits, and tries again
    answers.access = { flow_version: 1 }
    // The refresh gets a context only because it asks for the access again.
    expect(await continuation.refresh('s')).toBeDefined()
  })
})

it('repeats a fork with the same request id if its answer was lost, and then uses a new one', async () => {
  answers.fork = () => Promise.reject(new Error('lost'))
  await expect(continuation.fork('s', 7)).rejects.toThrow('lost')
  answers.fork = { session_id: 'new' }
  // The retry succeeds, which completes the fork; the next call is therefore a new fork with an id
  // of its own.
  await continuation.fork('s', 7)
  await continuation.fork('s', 7)
  const [lost, repeated, next] = callsTo('fork').map(({ body }) => body.request_id)
  expect(repeated).toBe(lost)
  expect(next).not.toBe(lost)
  // Nothing about the completed fork may stay in the storage, or a later one would reuse it.
  expect(storage.get(`music-continuation:fork-result:${user}:s:7`)).toBeUndefined()
})

describe('a plan', () => {
  const plan = (fields: object) => ({
    continuation_context: { flow_version: 1, session_id: 's', intent: 'auto' as const, ...fields },
  })

  // The known state is at revision 1 with the intent 'auto' and no song. The first plan fits; the
  // others differ in revision, in song and in conversation.
  it.each([
    { fields: { state_revision: 1 }, refusal: /^$/ },
    { fields: { state_revision: 0 }, refusal: /^The source of this plan has changed/ },
    { fields: { state_revision: 1, source_song_id: 4 }, refusal: /^The source of this plan/ },
    { fields: { session_id: 'other' }, refusal: /^Go back to the conversation/ },
  ])('with $fields gives a message that matches $refusal', async ({ fields, refusal }) => {
    const prepared = continuation.preparePlan('s', plan(fields))
    // A plan that passes resolves with undefined, which becomes an empty text below and matches
    // the first pattern.
    const told = await prepared.catch((error: Error) => error.message)
    expect(told ?? '').toMatch(refusal)
    // Even the fitting plan must not select its source again, since it is already selected.
    expect(callsTo('select')).toEqual([])
  })

  it('without a state revision selects its source again', async () => {
    answers.select = context(2).state
    await continuation.preparePlan('s', plan({ intent: 'revise', source_song_id: 4 }))
    expect(callsTo('select')[0]!.body).toMatchObject({ source_song_id: 4, reset_draft: true })
  })
})

describe('the draft of a continuation', () => {
  // Has to be a well-formed UUID, or confirmDocument refuses the draft before any request.
  const id = '0aa6a2a8-3a43-4b3c-8d54-3c6f3b7a1c11'
  const draft = (title: string): LyricsDraft => ({
    title,
    continuation: { session_id: 's', draft_id: id },
  })
  const confirm = (title: string) => continuation.confirmDocument('s', draft(title))

  it('is not made into songs twice', async () => {
    answers[id] = { document: draft('Lisbon'), generation_task_id: 9 }
    expect((await confirm('Lisbon')).continuation?.accepted_task_id).toBe(9)
    // An edit would carry a document, so this shows that the finished draft wasn't written again.
    expect(calls.every(({ body }) => !body?.document)).toBe(true)
  })

  it('becomes the current draft again before its changes are saved', async () => {
    // The saved draft has a task, but its title differs from the confirmed one, so the task isn't
    // reused.
    answers[id] = { document: draft('Lisbon'), generation_task_id: 9 }
    // Restoring moves the conversation to revision 2 with this draft as the current one, which the
    // next read then returns.
    answers.restore = () => {
      answers.continuation = context(2, {}, { draft: { id, document: draft('Lisbon') } })
    }
    answers.edit = { document: draft('Porto') }
    expect((await confirm('Porto')).title).toBe('Porto')
    // The restore names the revision known before it, and the edit the one read after it.
    expect(callsTo('restore')[0]!.body).toEqual({ revision: 1, draft_id: id })
    expect(callsTo('edit')[0]!.body).toMatchObject({ revision: 2, draft_id: id })
  })

  it('is refused if the source has changed since', async () => {
    answers.continuation = context(1, { intent: 'revise', source_song_id: 4 })
    // There is no task here, so the check of the source is reached: the draft names no song, while
    // the state now revises song 4.
    answers[id] = { document: draft('Lisbon') }
    await expect(confirm('Lisbon')).rejects.toThrow('The way this song is created has changed.')
  })
})
