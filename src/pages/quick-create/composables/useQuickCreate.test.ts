// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { storage } from '@/runtime/storage'
import { apiService } from '@/services/agent/apiService'
import { authService } from '@/services/authService'
import { configService } from '@/services/configService'
import { useQuickCreate } from './useQuickCreate'

// Each test starts with a token but without a loaded user: user 7 is known only once
// getCurrentUser resolves. The configuration can't be loaded.
beforeEach(() => {
  resetRuntime()
  authService.saveToken('signed in')
  vi.spyOn(authService, 'getCurrentUser').mockResolvedValue({ id: 7 } as never)
  vi.spyOn(configService, 'getGlobalConfig').mockRejectedValue(new Error('offline'))
})
afterEach(resetRuntime)

/**
 * Mounts a page that renders nothing, because the composable registers hooks for showing and
 * hiding a page. The tests still have to wait for whatever depends on the user.
 */
async function open() {
  let creation!: ReturnType<typeof useQuickCreate>
  await mountPage({
    setup() {
      creation = useQuickCreate()
      return () => null
    },
  })
  return creation
}

it('restores the text of an unanswered request, and keeps the texts of the other mode', async () => {
  // Title, lyrics and style are only in the draft, since a request in inspiration mode has them
  // empty. The description is in both, and the one of the request must win.
  storage.set('quick-create-draft:7', {
    mode: 'inspiration',
    description: 'old',
    title: 'Tide',
    lyrics: 'Low tide',
    styleText: 'folk',
  })
  storage.set('quick-create-pending:7', {
    session_id: 'a',
    creation_request_id: 'b',
    creation_mode: 'inspiration',
    gpt_description_prompt: 'The sea',
    title: '',
    lyrics: '',
    styles: '',
  })
  const { form, isPending } = await open()
  await vi.waitFor(() => expect(isPending.value).toBe(true))
  expect(form).toMatchObject({
    description: 'The sea',
    title: 'Tide',
    lyrics: 'Low tide',
    styleText: 'folk',
  })
})

// A description of only spaces counts as empty, so the guest's draft moves to the account and its
// own entry goes. Otherwise it stays under user 0.
it.each([
  { what: 'empty', own: { description: ' ' }, shown: 'As a guest', left: undefined },
  { what: 'not empty', own: { description: 'Mine' }, shown: 'Mine', left: 'As a guest' },
])(
  'shows "$shown" after a guest signs in to an account whose own draft is $what',
  async ({ own, shown, left }) => {
    storage.set('quick-create-draft:0', { description: 'As a guest' })
    storage.set('quick-create-draft:7', own)
    const { form } = await open()
    await vi.waitFor(() => expect(form.description).toBe(shown))
    expect(storage.get<{ description: string }>('quick-create-draft:0')?.description).toBe(left)
  },
)

it('keeps the form when the session expires, and doesn’t store it as a guest’s', async () => {
  const { form, submit, isPending } = await open()
  // Typed while the user is still unknown. The text must survive the arrival of user 7 and be
  // stored under that id.
  form.description = 'Written before anybody knew who it was'
  await vi.waitFor(() =>
    expect(storage.get('quick-create-draft:7')).toMatchObject({ description: form.description }),
  )
  // Nothing was pending before this 401, so the request counts as refused and is dropped.
  const ended = Object.assign(new Error('Log in again'), { statusCode: 401 })
  vi.spyOn(apiService, 'directGenerateMusic').mockRejectedValue(ended)
  vi.spyOn(console, 'warn').mockReturnValue()
  await submit()
  expect([authService.isAuthenticated(), isPending.value]).toEqual([false, false])
  expect(form.description).toMatch(/^Written/)
  expect(storage.get('quick-create-draft:0')).toBeUndefined()
})

it('sends an unanswered request again with the same id, even after the session has expired', async () => {
  const { form, submit, isPending, receipt } = await open()
  form.description = 'The sea'
  await vi.waitFor(() => expect(storage.get('quick-create-draft:7')).toBeDefined())
  const order = vi.spyOn(apiService, 'directGenerateMusic')
  vi.spyOn(console, 'warn').mockReturnValue()
  // The first error has no status code, so the outcome is unknown and the request becomes pending.
  // The 401 that follows would drop a first attempt, but here it must leave the earlier one
  // pending.
  for (const statusCode of [undefined, 401]) {
    order.mockRejectedValueOnce(Object.assign(new Error('no songs'), { statusCode }))
    await submit()
    expect(isPending.value).toBe(true)
  }
  authService.saveToken('signed in again')
  order.mockResolvedValueOnce({ success: true, task_id: 5 } as never)
  await submit()
  expect([isPending.value, receipt.value?.taskId]).toEqual([false, 5])
  // Three calls were made. A set of their ids with one member proves that no retry built a new
  // request.
  expect(new Set(order.mock.calls.map(([request]) => request.creation_request_id)).size).toBe(1)
})
