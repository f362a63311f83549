/*
 * Checks how the shown messages are combined from the server's rows, the local turns and the facts
 * of the project. `messages` and `store` are built on the same `state`: a test puts turns and a
 * film into the state, passes rows to `store`, and reads the resulting list. The second argument
 * of `store` lists the turns that the test treats as answered.
 */
import { effectScope } from 'vue'
import { beforeEach, describe, expect, it } from 'vitest'
import type { VideoInputRequest, VideoProject } from '@/services/videoAgentRecords'
import type { VideoDirectorMessage } from '../records'
import { createArchive, useConversation } from './conversation'
import { createMessage } from './directorReply'
import { createDirectorState, type DirectorState, type DirectorTurn } from './directorState'

const film = (facts: Partial<VideoProject> = {}) =>
  ({ project_id: 'p', session_id: 's', current_revision: 1, ...facts }) as VideoProject
/**
 * The text defaults to the id, so the lists from `shown` can name rows by their ids.
 */
const row = (id: string, role: 'user' | 'assistant', facts: Partial<VideoDirectorMessage> = {}) =>
  createMessage({ id, role, text: id, ...facts })
/**
 * Stored rows belong to this turn if their `turn_id` equals its `chatId`, "darker".
 */
const turn = (phase: DirectorTurn['phase'], facts: Partial<DirectorTurn> = {}): DirectorTurn => ({
  chatId: 'darker',
  text: 'Darker',
  media: [],
  phase,
  reply: row('reply', 'assistant'),
  ...facts,
})

let state: DirectorState
let messages: ReturnType<typeof useConversation>
let store: ReturnType<typeof createArchive>
const shown = () => messages.value.map(({ text }) => text)

beforeEach(() => {
  // The scope owns the reactive parts made inside it. Vitest runs the returned function after the
  // test, which stops them.
  const scope = effectScope()
  scope.run(() => {
    state = createDirectorState().state
    messages = useConversation(state)
    store = createArchive(state)
  })
  state.adopt(film())
  return () => scope.stop()
})

describe('a turn of the conversation', () => {
  it('stays in its place after a failure until the server has stored its answer', () => {
    store([row('hello', 'assistant')], [])
    // `after` ties the turn to the row "hello", so "designs", which arrives later, is placed below
    // the reply and not above the question.
    state.turns.value = [turn('failed', { after: 'hello' })]
    store([row('hello', 'assistant'), row('designs', 'assistant')], [])
    expect(shown()).toEqual(['hello', 'Darker', 'reply', 'designs'])

    // With just the question stored, the local reply has to stay and the question must not appear
    // twice. The stored answer with the same turn id then replaces the failed reply.
    const question = row('7', 'user', { turn_id: 'darker', text: 'Darker' })
    store([row('hello', 'assistant'), question], [])
    expect(shown()).toEqual(['hello', 'Darker', 'reply'])
    store([question, row('8', 'assistant', { turn_id: 'darker', text: 'At night' })], [])
    expect(shown()).toEqual(['Darker', 'At night'])
  })

  it('keeps its message ids once the server has stored it, so that nothing is drawn again', () => {
    const answered = turn('answered', {
      reply: row('answer-darker', 'assistant', { text: 'Night' }),
    })
    state.turns.value = [answered]
    const before = messages.value.map(({ id }) => id)
    const rows = [
      row('7', 'user', { turn_id: 'darker', text: 'Darker' }),
      row('8', 'assistant', { turn_id: 'darker', text: 'Night' }),
    ]
    // The rows have the ids 7 and 8, but the messages must keep the ids they had as a local turn.
    store(rows, [answered])
    const stored = messages.value
    expect(stored.map(({ id }) => id)).toEqual(before)
    // The clones are equal in content but are new objects. Getting the very same array back shows
    // that equal rows cause no update.
    store(structuredClone(rows), [])
    expect(messages.value).toBe(stored)
  })

  // The turn id "x" doesn't match "darker", so the rows can't be paired with the turn by id. The
  // local turn stays while no rows have arrived and gives way once they do.
  it('is not shown twice if the server uses another turn id', () => {
    const answered = turn('answered')
    state.turns.value = [answered]
    store([], [answered])
    expect(shown()).toEqual(['Darker', 'reply'])
    store([row('7', 'user', { turn_id: 'x' }), row('8', 'assistant', { turn_id: 'x' })], [answered])
    expect(shown()).toEqual(['7', '8'])
  })
})

it('updates the jobs on a card, and leaves the other messages unchanged', () => {
  const jobs = [{ job_id: 'a', job_type: 'video', status: 'processing' } as const]
  const template = 'video_generation_jobs'
  store(
    [row('hello', 'assistant'), row('jobs', 'assistant', { template, templateData: { jobs } })],
    [],
  )
  const [hello, card] = messages.value
  state.adopt(film({ generation_jobs: [{ ...jobs[0]!, status: 'completed' }] }))
  const [still, fresh] = messages.value
  // `toBe` compares identity: the untouched message has to remain the same object, while the card
  // has to be a new one with the job's new status.
  expect(still).toBe(hello)
  expect(fresh).not.toBe(card)
  expect(fresh!.templateData.jobs).toMatchObject([{ status: 'completed' }])
})

describe('a request of the director', () => {
  // A required file that is still awaited. The rows below override single facts of it.
  const request = {
    request_id: 'r',
    name: 'the mother',
    asset_kind: 'character',
    status: 'waiting',
    required: true,
  } as VideoInputRequest
  // Reads the last message, as the card for a request is expected at the end of the conversation.
  const buttons = () => messages.value.at(-1)?.actions.map(({ action_id }) => action_id)

  // The order of the buttons is checked as well. Designing comes first if it is possible, and
  // skipping is offered last for an optional file.
  it.each<[string, Partial<VideoInputRequest>, string[]]>([
    ['the file is required', {}, ['upload-input', 'choose-input']],
    ['the file is optional', { required: false }, ['upload-input', 'choose-input', 'skip-input']],
    [
      'a design is possible',
      { can_design: true },
      ['design-input', 'upload-input', 'choose-input'],
    ],
    ['the file was chosen', { status: 'fulfilled', asset_id: 'a' }, ['complete-input']],
    ['the file was used', { status: 'consumed' }, []],
  ])('offers the matching buttons if %s', (_, facts, expected) => {
    state.adopt(film({ input_request: { ...request, ...facts } }))
    store([row('hello', 'assistant')], [])
    expect(buttons()).toEqual(expected)
  })

  it('adds no second card to the director’s own, and none once the director has continued', () => {
    const template = 'video_input_request'
    // The director's own card refers to the request by its id, "r". It has to receive the two
    // buttons itself, without another card below it.
    const own = row('ask', 'assistant', {
      template,
      templateData: { request: { request_id: 'r' } },
    })
    store([own], [])
    state.adopt(film({ input_request: request }))
    expect(shown()).toEqual(['ask'])
    expect(buttons()).toHaveLength(2)
    // The request is fulfilled but the director has already moved on to a review, so no card for
    // it may follow.
    state.adopt(film({ input_request: { ...request, status: 'fulfilled', asset_id: 'a' } }))
    store([row('review', 'assistant', { template: 'video_asset_review' })], [])
    expect(shown()).toEqual(['review'])
  })
})
