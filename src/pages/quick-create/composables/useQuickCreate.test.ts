// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { configService } from '@/services/configService'
import { useQuickCreate } from './useQuickCreate'

beforeEach(() => {
  resetRuntime()
  authService.saveToken('signed in')
  vi.spyOn(authService, 'getCurrentUser').mockResolvedValue({ id: 7 } as never)
  vi.spyOn(configService, 'getGlobalConfig').mockRejectedValue(new Error('offline'))
})
afterEach(resetRuntime)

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

it('brings back a request without an answer, and leaves the words of the other mode alone', async () => {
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
