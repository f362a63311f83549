/*
 * Runs the lift, move and drop cycle against a small list of four songs and a fake server. The
 * tests look at two results: the order shown at once, and the neighbours sent for each move,
 * written as "previous song next". The fake server can hold back or refuse an answer to show how
 * moves queue up.
 */
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'
import { createSongOrder } from './songOrder'

/**
 * Each request takes the next promise from answers. Once they run out, a request succeeds at once.
 */
function order(...answers: Promise<void>[]) {
  const songs = shallowRef(['a', 'b', 'c', 'd'].map((id) => ({ id })))
  const sent: string[] = []
  const settled = vi.fn()
  const machine = createSongOrder({
    songs,
    send: async (song, previous, next) => {
      sent.push(`${previous?.id ?? '-'} ${song.id} ${next?.id ?? '-'}`)
      await answers.shift()
    },
    settled,
  })
  const move = (id: string, place: number) => {
    machine.lift({ id })
    machine.moveTo(place)
    return machine.drop()
  }
  const shown = () => songs.value.map(({ id }) => id).join('')
  return { machine, move, shown, sent, settled }
}

it.each([
  { id: 'a', place: 9, shown: 'bcda', sent: ['d a -'] },
  { id: 'd', place: -1, shown: 'dabc', sent: ['- d a'] },
  { id: 'b', place: 2, shown: 'acbd', sent: ['c b d'] },
  { id: 'b', place: 1, shown: 'abcd', sent: [] },
])('moves $id to place $place and sends $sent', async ({ id, place, ...expected }) => {
  const { move, shown, sent } = order()
  await move(id, place)
  expect({ shown: shown(), sent }).toEqual(expected)
})

it('sends quick moves one after the other, and reports a failure once after the last', async () => {
  let refuse = () => {}
  const first = new Promise<void>((_, reject) => (refuse = () => reject(new Error('refused'))))
  const { move, sent, settled } = order(first)
  const moves = [move('b', 3), move('c', 3)]
  // One microtask is enough for the first request to start, while the second still waits for its
  // answer.
  await Promise.resolve()
  expect(sent).toEqual(['d b -'])
  refuse()
  await Promise.all(moves)
  // After the first move the list is acdb, so c moved to the end lands behind b.
  expect(sent).toEqual(['d b -', 'b c -'])
  expect(settled.mock.calls).toEqual([[true]])
})

it('puts a song back if its move is cancelled', () => {
  const { machine, shown } = order()
  machine.lift({ id: 'a' })
  machine.moveTo(2)
  machine.cancel()
  expect(shown()).toBe('abcd')
})
