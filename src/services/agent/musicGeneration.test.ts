import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setLocalePreference } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'
import { request } from '@/runtime/http'
import { storage } from '@/runtime/storage'
import { apiClient } from '../base/apiClient'
import { directGenerateMusic } from './musicGeneration'

vi.mock('@/runtime/http', async (load) => ({
  ...(await load<typeof import('@/runtime/http')>()),
  request: vi.fn(),
}))

const answer = (statusCode: number, data: unknown) =>
  vi.mocked(request).mockResolvedValue({ statusCode, headers: new Headers(), data })

let allowance: Record<string, unknown>

beforeEach(() => {
  storage.set('auth_token', 'secret')
  setLocalePreference('en')
  vi.mocked(request).mockReset()
  allowance = { allowed: true }
  vi.spyOn(apiClient, 'post').mockImplementation(async () => ({
    status: 20000,
    data: allowance as any,
  }))
})

describe('songs from a draft', () => {
  it('are not made a second time', async () => {
    const draft = { generation_task_id: 5, document: {} }
    vi.spyOn(apiClient, 'get').mockResolvedValue({ status: 0, data: draft })
    const sent = directGenerateMusic({ session_id: 's', continuation_draft_id: 'd' })
    expect(await sent).toEqual({ success: true, task_id: 5, status: 'pending' })
    expect(request).not.toHaveBeenCalled()
  })

  it('are requested without a lyrics mode unless they remake a song', async () => {
    answer(200, { success: true, task_id: 1 })
    await directGenerateMusic({ session_id: 's', lyrics_edit_mode: 'rewrite' })
    const { body } = vi.mocked(request).mock.calls[0]![0]
    expect(body).toMatchObject({ cover_type: 'none', make_instrumental: false, client_type: 'app' })
    expect(body).toHaveProperty('lyrics_edit_mode', undefined)
  })

  it.each([
    { reason: 'Join', upgrade_action: { type: 'membership' }, error: { isBusinessAction: true } },
    { reason: '', upgrade_action: undefined, error: { isDegradation: true } },
  ])('aren’t requested if a first check refuses: "$reason"', async ({ error, ...refusal }) => {
    allowance = { allowed: false, ...refusal }
    const message = refusal.reason || 'Couldn’t make the song. Please try again.'
    await expect(directGenerateMusic({ session_id: 's' })).rejects.toMatchObject({
      message,
      ...error,
    })
    expect(request).not.toHaveBeenCalled()
  })
})

it.each([
  { body: 'Busy', message: 'Busy', errorKey: '' },
  { body: { detail: 'No such voice' }, message: 'No such voice', errorKey: '' },
  {
    body: { error: 'Credits', detail: { error_key: 'INSUFFICIENT_CREDIT', upgrade_action: 1 } },
    message: 'Credits',
    errorKey: 'INSUFFICIENT_CREDIT',
    upgradeAction: 1,
  },
])('a refusal has the message "$message" and the key "$errorKey"', async ({ body, ...error }) => {
  answer(402, body)
  const sent = directGenerateMusic({ session_id: 's', creation_entry: 'quick_create' })
  await expect(sent).rejects.toMatchObject({ status: 402, data: body, ...error })
  expect(apiClient.post).not.toHaveBeenCalled()
})

it('a lost connection leads to a message for the user', async () => {
  vi.mocked(request).mockRejectedValue(new RuntimeError('request:fail timeout'))
  await expect(directGenerateMusic({ session_id: 's' })).rejects.toMatchObject({
    message: 'Check your connection and try again.',
    errMsg: 'request:fail timeout',
  })
})
