/*
 * Covers turns that don't end with a normal answer. One test builds the state, the conversation
 * and the turns by hand and asks for the answer to a question stored earlier. The table passes
 * failures of several shapes straight to failureMessage and compares the text and the number of
 * buttons.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import type { VideoProject } from '@/services/videoAgentRecords'
import { useConversation } from './conversation'
import { createMessage } from './directorReply'
import { createDirectorState } from './directorState'
import { createDirectorTurns } from './directorTurns'
import { failureMessage } from './turnFailure'

// Vitest runs the returned function after each test, which brings the real timers back.
beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

it('waits for the answer that an earlier visit had asked for, but not for ever', () => {
  // The scope gives the onScopeDispose calls and computed values an owner outside a component.
  effectScope().run(() => {
    const { state } = createDirectorState()
    const { messages, thinking } = useConversation(state)
    const refresh = vi.fn<() => Promise<void>>()
    const turns = createDirectorTurns(state, { follow() {}, sourcesReady: refresh, refresh })
    state.adopt({ project_id: 'p', session_id: 's', current_revision: 1 } as VideoProject)
    const question = { id: '1', role: 'user', text: 'Snow', turn_id: 'snow' } as const
    // The last stored message must come from the user and have a turn id, or awaitAnswer returns
    // at once.
    state.stored.value = [createMessage(question)]

    turns.awaitAnswer()
    expect(thinking.value).toBe(true)
    vi.advanceTimersByTime(60_000)
    expect(thinking.value).toBe(false)
    expect(messages.value.map(({ message_type }) => message_type)).toEqual(['text', 'error'])
    expect(messages.value[1]!.retryable).toBe(true)
  })
})

it.each([
  {
    failure: { errorCode: 'VIDEO_PROJECT_REQUIRED', retryable: true },
    says: 'expired',
    retries: 0,
  },
  { failure: { errorKey: 'MEDIA_UNREADABLE' }, says: 'Could not read', retries: 1 },
  {
    failure: { data: { error_code: 'BUSY' }, retryable: false },
    says: 'did not finish',
    retries: 0,
  },
  { failure: new Error('offline'), says: 'did not finish', retries: 1 },
])('a turn that ended with $failure can be sent again: $retries', ({ failure, says, retries }) => {
  // A plain error can be sent again, but `retryable: false` removes the button, and so does a
  // missing project, even with `retryable: true`.
  const { text, actions } = failureMessage({ chatId: '1', text: 'Snow' }, failure)
  expect(text).toContain(says)
  expect(actions).toHaveLength(retries)
})
