// @vitest-environment jsdom
import { type Component, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { usePagedList } from '@/composables/usePagedList'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { writeAuthToken } from '@/utils/authToken'
import PagedList from './PagedList.vue'

it('calls a list empty only once it is known whose it is', async () => {
  resetRuntime()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  writeAuthToken('noor')
  let tell!: (user: null) => void
  vi.spyOn(authService, 'getCurrentUser').mockReturnValue(
    new Promise((resolve) => (tell = resolve)),
  )
  const list = usePagedList<{ id: number }>(async () => [])
  await mountPage(() => h(PagedList as Component, { list, empty: 'No works yet' }))
  expect(document.querySelector('[aria-busy]')).toBeTruthy()
  tell(null)
  await vi.waitFor(() => expect(document.body.textContent).toContain('No works yet'))
})
