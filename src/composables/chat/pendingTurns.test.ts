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

beforeEach(dropPendingTurns)

it('adds an answer that was saved while the history loaded, and no other', () => {
  ask('a')
  answer('a')
  const checkpoint = historyCheckpoint()
  ask('b')
  answer('b')
  expect(shown([], checkpoint)).toEqual(['q-b', 'r-b'])
  expect(shown([], historyCheckpoint())).toEqual([])
})

it('puts what is missing where it belongs, not at the end', () => {
  ask('a')
  answer('a', false)
  ask('b')
  answer('b', false) // a failure: the server has the question only
  ask('c')
  expect(shown([question('b'), ...turn('c')])).toEqual(['q-a', 'r-a', 'q-b', 'r-b', 'q-c', 'r-c'])
})

it('shows no question whose words were taken back, unless it was answered all the same', () => {
  ask('a')
  takeBackPendingTurn(7, 's', 'a')
  answer('a') // too late
  expect(shown([...turn('z'), question('a')])).toEqual(['q-z', 'r-z'])
  expect(shown([...turn('z'), ...turn('a')])).toEqual(['q-z', 'r-z', 'q-a', 'r-a'])
})

it('leaves out the first turn of a conversation that has gone on without it', () => {
  cachePendingTurn(7, 's', 'a', turn('a'), true)
  expect(shown([])).toEqual(['q-a', 'r-a'])
  expect(shown(turn('b'))).toEqual(['q-b', 'r-b'])
})
