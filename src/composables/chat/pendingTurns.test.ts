/*
 * Checks how turns kept in memory are merged into a history loaded from the server. Each test
 * begins turns with `ask`, completes them with `answer`, then passes a loaded list to `shown` and
 * compares message ids. Since `shown` can delete settled turns from the store, the order of calls
 * within a test matters.
 */
import { beforeEach, expect, it } from 'vitest'
import type { ChatMessage } from '@/utils/chat/types'
import {
  cachePendingTurn,
  completeHistory,
  dropPendingTurns,
  historyCheckpoint,
  takeBackPendingTurn,
  updatePendingTurn,
} from './pendingTurns'

const question = (requestId: string) =>
  ({ id: `q-${requestId}`, requestId, role: 'user', content: '' }) as ChatMessage
const reply = (requestId: string) =>
  ({ id: `r-${requestId}`, requestId, role: 'qova', content: '' }) as ChatMessage
const turn = (requestId: string) => [question(requestId), reply(requestId)]

const ask = (requestId: string) => cachePendingTurn(7, 's', requestId, [question(requestId)])
const answer = (requestId: string, historySaved = true) =>
  updatePendingTurn(7, 's', requestId, reply(requestId), { historySaved })
const shown = (loaded: ChatMessage[], checkpoint?: number) =>
  completeHistory(7, 's', loaded, checkpoint).map(({ id }) => id)

// The store outlives a test, and the tests reuse request ids such as 'a', whose order decides
// where messages go.
beforeEach(dropPendingTurns)

it('adds answers that were saved while the history was loading, but no earlier ones', () => {
  ask('a')
  answer('a')
  // Turn a is saved at or before this checkpoint and so is left out, while b gets a higher version
  // and is added.
  const checkpoint = historyCheckpoint()
  ask('b')
  answer('b')
  expect(shown([], checkpoint)).toEqual(['q-b', 'r-b'])
  expect(shown([], historyCheckpoint())).toEqual([])
})

it('inserts missing messages in their place, not at the end', () => {
  ask('a')
  answer('a', false)
  ask('b')
  answer('b', false) // a failure: the server has the question only
  ask('c')
  // Turn a goes before b, the first later turn in the list, and r-b goes right after q-b.
  expect(shown([question('b'), ...turn('c')])).toEqual(['q-a', 'r-a', 'q-b', 'r-b', 'q-c', 'r-c'])
})

it('hides a question that the user took back, unless it was answered all the same', () => {
  ask('a')
  takeBackPendingTurn(7, 's', 'a')
  answer('a') // too late
  expect(shown([...turn('z'), question('a')])).toEqual(['q-z', 'r-z'])
  expect(shown([...turn('z'), ...turn('a')])).toEqual(['q-z', 'r-z', 'q-a', 'r-a'])
})

it('adds the first turn to an empty history, but not to one that has continued without it', () => {
  cachePendingTurn(7, 's', 'a', turn('a'), true)
  expect(shown([])).toEqual(['q-a', 'r-a'])
  expect(shown(turn('b'))).toEqual(['q-b', 'r-b'])
})
