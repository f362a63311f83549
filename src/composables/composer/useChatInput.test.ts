/*
 * Runs the composer's draft and send logic against a mocked `apiClient.post`, with a saved token
 * standing for a signed-in user. Each test creates its field inside the shared `scope`, sets the
 * text and files through the returned refs, and drives it with `handleSend`, `handleInputFocus` or
 * `keepDraft`. The `onSend` mock plays the server's side and decides the outcome. Stopping `scope`
 * stands for the field leaving the page, so the draft test does this itself.
 */
import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { toast } from '@/runtime/feedback/messages'
import { resetRuntime } from '@/runtime/testing'
import { apiClient } from '@/services/base/apiClient'
import { authService } from '@/services/authService'
import type { SelectedFile } from '@/utils/selectedFile'
import { GUEST, lostWords } from '../chat/unsentWords'
import { useAuth } from '../useAuth'
import { type ChatInputOptions, type SendTurn, useChatInput } from './useChatInput'

let scope = effectScope()
const create = (options: ChatInputOptions) => scope.run(() => useChatInput(options))!
const image: SelectedFile = {
  id: 'a',
  type: 'image',
  url: 'https://media.example/a.png',
  name: 'a',
}

beforeEach(() => {
  resetRuntime()
  authService.saveToken('token')
  vi.spyOn(apiClient, 'post').mockResolvedValue({
    status: 20000,
    data: { allowed: true, denied_types: [] },
  })
})
afterEach(() => {
  // A stopped scope can't run again, so the next test needs a new one. Stopping also ends the
  // field's watchers, which would otherwise react in later tests.
  scope.stop()
  scope = effectScope()
})

// The length and file limits are tested without `maxFiles`, so the default of 6 applies. Blank
// text without files gives undefined, as `handleSend` returns before any check, while one image is
// enough to send blank text.
it.each([
  { text: 'a'.repeat(5000), files: [], outcome: 'answered' },
  { text: 'a'.repeat(5001), files: [], outcome: 'refused', told: /5000/ },
  { text: '  ', files: [], outcome: undefined },
  { text: '  ', files: [image], outcome: 'answered' },
  {
    text: 'hi',
    files: [{ ...image, uploading: true }],
    outcome: 'refused',
    told: /being uploaded/,
  },
  {
    text: 'hi',
    files: Array.from({ length: 7 }, () => image),
    outcome: 'refused',
    told: /maximum of 6/,
  },
])('$text.length characters with $files.length files: $outcome', async ({ told, ...draft }) => {
  const onSend = vi.fn<SendTurn>(async () => 'answered')
  const input = create({ onSend })
  input.inputValue.value = draft.text
  input.selectedFiles.value = draft.files
  expect(await input.handleSend()).toBe(draft.outcome)
  const isSent = draft.outcome === 'answered'
  expect(onSend).toHaveBeenCalledTimes(isSent ? 1 : 0)
  // These refusals come from the checks, which run before the field is cleared, so the draft never
  // leaves it.
  expect(input.inputValue.value).toBe(isSent ? '' : draft.text)
  expect(input.selectedFiles.value).toHaveLength(isSent ? 0 : draft.files.length)
  if (told) expect(toast.value?.text).toMatch(told)
})

it('sends only files that were uploaded, and checks the permission for each type once', async () => {
  const onSend = vi.fn<SendTurn>(async () => 'answered')
  const input = create({ onSend })
  const failed: SelectedFile = { id: 'b', type: 'video', error: 'no' }
  const link: SelectedFile = { id: 'c', type: 'link', url: 'https://song.example' }
  // The failed video has no url, so it isn't sent, yet its type is still checked. The two images
  // ask for one permission, and the link for none.
  input.selectedFiles.value = [image, failed, { ...image, id: 'd' }, link]
  await input.handleSend()
  expect(apiClient.post).toHaveBeenCalledWith(expect.any(String), {
    attachment_types: ['image', 'video'],
  })
  expect(onSend.mock.calls[0]![1]).toMatchObject([
    { url: image.url, type: 'image' },
    { url: image.url, type: 'image' },
    { url: link.url, type: 'link' },
  ])
})

it.each<{ answer: SendTurn; meanwhile?: string; left: string }>([
  { answer: async () => 'refused', left: 'first' },
  { answer: () => Promise.reject(new Error('no')), left: 'first' },
  { answer: async () => 'refused', meanwhile: 'second', left: 'first\nsecond' },
  { answer: async () => 'dropped', left: '' },
])('leaves "$left" in the field if the message is refused or dropped', async (turn) => {
  const input = create({
    async onSend() {
      // The field is already empty when `onSend` runs, so whatever the user types meanwhile is a
      // new text.
      expect(input.inputValue.value).toBe('')
      if (turn.meanwhile) input.inputValue.value = turn.meanwhile
      return turn.answer('first', undefined, '')
    },
  })
  input.inputValue.value = 'first'
  // `handleSend` passes the rejection on after putting the text back, so it is swallowed here to
  // let the field be compared.
  await input.handleSend().catch(() => {})
  expect(input.inputValue.value).toBe(turn.left)
})

it('ignores a second send in the same conversation, but allows one in another', async () => {
  let session = 'one'
  const finish: (() => void)[] = []
  const onSend = vi.fn<SendTurn>(() => new Promise((done) => finish.push(() => done('answered'))))
  const input = create({ onSend, getSessionId: () => session })
  const send = (text: string) => {
    input.inputValue.value = text
    return input.handleSend()
  }
  // Both calls start in conversation "one". The first reads "a" before it waits for anything, so
  // writing "b" into the field doesn't change what it sends, and the second call returns
  // undefined.
  const sends = [send('a'), send('b')]
  session = 'two'
  sends.push(send('c'))
  // The checks are asynchronous, so `onSend` is called some time after `handleSend`. Its promises
  // stay pending until `finish` is run, which keeps both conversations busy.
  await vi.waitFor(() => expect(onSend).toHaveBeenCalledTimes(2))
  expect(onSend.mock.calls.map(([text]: unknown[]) => text)).toEqual(['a', 'c'])
  finish.forEach((done) => done())
  await Promise.all(sends)
})

it('keeps a draft while the user signs in, and clears it on logout', async () => {
  const onAuthRequired = vi.fn()
  const input = create({ onSend: async () => 'answered', onAuthRequired })
  authService.clearToken()
  input.inputValue.value = 'as a guest'
  expect(await input.handleSend()).toBe('refused')
  expect(onAuthRequired).toHaveBeenCalledOnce()
  expect(input.inputValue.value).toBe('as a guest')
  useAuth().logout()
  expect(input.inputValue.value).toBe('')
})

it('does not ask for consent again if the refused dialog returns the focus to the field', async () => {
  // Only the clock is faked, as the time since the refusal is measured with `Date.now()`. Promises
  // and timers go on as usual.
  vi.useFakeTimers({ toFake: ['Date'] })
  setDeviceProfile({ os: 'ios' })
  let asked = 0
  appEvents.on('showAIConsentDialog', (request) => {
    asked++
    request.consumed = true
    request.resolve(false)
  })
  const input = create({})
  await input.handleInputFocus()
  // No time has passed on the faked clock, so this focus falls within the 600 ms after the
  // refusal. The 1,000 ms added below end that period.
  await input.handleInputFocus()
  expect(asked).toBe(1)
  vi.advanceTimersByTime(1_000)
  await input.handleInputFocus() // the user's own tap
  expect(asked).toBe(2)
  vi.useRealTimers()
})

it('keeps the text in the field until all checks allow the message', async () => {
  const onSend = vi.fn<SendTurn>(async () => 'answered')
  let answer!: (may: boolean) => void
  const mayBegin = () => new Promise<boolean>((resolve) => (answer = resolve))
  const input = create({ onSend, mayBegin })
  input.inputValue.value = 'without credits'
  const sent = input.handleSend()
  // `answer` is set once `mayBegin` is called, which happens after the other checks have passed.
  await vi.waitFor(() => expect(answer).toBeDefined())
  expect([input.inputValue.value, input.isChecking.value]).toEqual(['without credits', true])
  answer(false)
  expect(await sent).toBe('refused')
  expect([input.inputValue.value, input.isChecking.value]).toEqual(['without credits', false])
  expect(onSend).not.toHaveBeenCalled()
})

it('stores a draft for the guest who wrote it, and offers it once the field is gone', () => {
  authService.clearToken()
  const input = create({})
  input.inputValue.value = 'a guest’s'
  input.keepDraft()
  // The draft is stored already, but the living field still claims it, so it isn't offered as
  // lost. Stopping the scope releases the claim.
  expect(lostWords(GUEST)).toEqual([])
  scope.stop()
  expect(lostWords(GUEST)).toMatchObject([{ text: 'a guest’s', sessionId: '' }])
  expect(lostWords(7)).toEqual([])
})
