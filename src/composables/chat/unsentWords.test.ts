/*
 * Runs a real chat field together with the storage of unsent texts, to check when a refused
 * message counts as lost. Each field lives in an effect scope that plays the part of its page, so
 * a test can close the page while a turn is still running. A text is expected among the lost ones
 * only after its field has gone.
 */
import { effectScope, nextTick } from 'vue'
import { beforeEach, expect, it } from 'vitest'
import { resetRuntime } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { type SendTurn, useChatInput } from '../composer/useChatInput'
import { useAuth } from '../useAuth'
import { lostWords } from './unsentWords'

const ANNA = 7
const lost = () => lostWords(ANNA).map(({ text }) => text)

/** A field in the conversation "s"; `leave` closes its page. */
function openField(onSend: SendTurn) {
  const scope = effectScope()
  const field = scope.run(() => useChatInput({ onSend, getSessionId: () => 's' }))!
  async function say(text: string) {
    field.inputValue.value = text
    await field.handleSend()
  }
  return { ...field, say, leave: () => scope.stop() }
}

beforeEach(() => {
  resetRuntime()
  authService.saveToken('token')
  useAuth().currentUser.value = { id: ANNA } as never
})

it('keeps a message that is refused after its page was closed', async () => {
  let refuse = () => {}
  // The turn stays open until the test calls `refuse`, which gets its real function only when the
  // field calls `onSend`.
  const field = openField(() => new Promise((resolve) => (refuse = () => resolve('refused'))))
  const sent = field.say('first')
  await expect.poll(() => field.inputValue.value).toBe('')
  expect(lost()).toEqual([]) // the message isn't lost while its field is open
  field.leave()
  refuse()
  await sent
  expect(lost()).toEqual(['first'])
})

it('keeps a refused message as the user edits it, until its text is deleted', async () => {
  const field = openField(async () => 'refused')
  await field.say('first')
  field.inputValue.value += ', better'
  // Lets the field's watchers see the edit before `leave` stops them.
  await nextTick()
  field.leave()
  expect(lost()).toEqual(['first, better'])
  const next = openField(async () => 'refused')
  // Passing the stored id ties the new field to the kept text, so that emptying the field removes
  // that entry.
  next.takeBack({ text: 'first, better', files: [] }, lostWords(ANNA)[0]!.id)
  next.inputValue.value = ''
  await nextTick()
  next.leave()
  expect(lost()).toEqual([])
})
