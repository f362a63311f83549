/*
 * Checks when a follower scrolls to a new message and when it just reports one as unseen. Scroll
 * positions go in through handleScroll, then a message is added, and the result is read from
 * scrollTarget and unseenUpdates.
 */
import { nextTick, shallowRef } from 'vue'
import { expect, it } from 'vitest'
import { createMessage } from './directorReply'
import { createFollower } from './followLatest'

/**
 * With the default sizes, 1400 is the very bottom: 2000 - 600 - 1400 leaves 0 px below.
 */
const at = (scrollTop: number, scrollHeight = 2000, clientHeight = 600) => ({
  scrollTop,
  scrollHeight,
  clientHeight,
})

// The slow scroll leaves 4 px below, then 8. The rises add up to 8, past the limit of 6, while the
// slight movement stops at 4.
it.each([
  { when: 'the user hasn’t scrolled back', moves: [at(1400)], follows: true },
  { when: 'a card gets shorter', moves: [at(1400), at(1100, 1700)], follows: true },
  { when: 'the keyboard closes', moves: [at(1700, 2000, 300), at(1400)], follows: true },
  { when: 'a finger moves slightly', moves: [at(1400), at(1396)], follows: true },
  { when: 'the user scrolls back slowly', moves: [at(1400), at(1396), at(1392)], follows: false },
])('scrolls to a new message when $when: $follows', async ({ moves, follows }) => {
  const messages = shallowRef([createMessage({ id: '1', role: 'user', text: '' })])
  const follower = createFollower(() => messages.value)
  moves.forEach(follower.handleScroll)
  messages.value = [...messages.value, createMessage({ id: '2', role: 'assistant', text: '' })]
  await nextTick()
  // The first tick runs the watcher, and the second lets show() set the target that it cleared
  // before.
  await nextTick()
  expect(follower.scrollTarget.value).toBe(follows ? 'video-message-2' : '')
  expect(follower.unseenUpdates.value).toBe(!follows)
  follower.jumpToLatest()
  expect(follower.unseenUpdates.value).toBe(false)
})

it('shows a question above the conversation, and then its end again', async () => {
  const follower = createFollower(() => [])
  for (const [id, target] of [
    ['question', 'question'],
    ['', 'video-bottom-anchor'],
  ] as const) {
    follower.showQuestion(id)
    await nextTick()
    expect(follower.scrollTarget.value).toBe(target)
  }
})
