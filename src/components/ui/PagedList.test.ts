// @vitest-environment jsdom
import { type Component, computed, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { usePagedList } from '@/composables/usePagedList'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { authService } from '@/services/authService'
import { buildApiError } from '@/services/base/apiError'
import { openPage } from '@/services/openPage'
import { writeAuthToken } from '@/utils/authToken'
import PagedList from './PagedList.vue'

// Vitest moves this call above the imports, so the component under test gets the mocked function
// as well.
vi.mock('@/services/openPage', () => ({ openPage: vi.fn() }))

it('doesn’t call a list empty until it is known who is signed in', async () => {
  resetRuntime()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // A stored token with no known user yet is the state in which the list must look busy instead of
  // empty.
  writeAuthToken('noor')
  let tell!: (user: null) => void
  // The function given to a promise runs at once, so `tell` is set as soon as the mocked method
  // has been called.
  vi.spyOn(authService, 'getCurrentUser').mockReturnValue(
    new Promise((resolve) => (tell = resolve)),
  )
  const list = usePagedList<{ id: number }>(async () => [])
  await mountPage(() => h(PagedList as Component, { list, empty: 'No works yet' }))
  expect(document.querySelector('[aria-busy]')).toBeTruthy()
  tell(null)
  await vi.waitFor(() => expect(document.body.textContent).toContain('No works yet'))
})

it.each([
  { wanted: 5, says: 'Song 5' },
  { wanted: 9, says: 'None found' },
])('searches all pages for item $wanted before it shows "$says"', async (row) => {
  resetRuntime()
  writeAuthToken('')
  // Item 5 is on the last page and item 9 on none. A request for a fourth page would throw, as
  // `pages[3]` is undefined.
  const pages = [[1, 2], [3, 4], [5]]
  const list = usePagedList(async (page) => pages[page - 1]!.map((id) => ({ id })), { pageSize: 2 })
  await list.refresh()
  // After the first page, with items 1 and 2, this filter leaves nothing in either case, although
  // more pages follow.
  const items = computed(() => list.items.value.filter(({ id }) => id === row.wanted))
  const said: string[] = []
  await mountPage(() => {
    const song = { default: ({ item }: { item: { id: number } }) => `Song ${item.id}` }
    // Only the items are replaced; loading and the end of the list still come from the original
    // list.
    return h(PagedList as Component, { list: { ...list, items }, empty: 'None found' }, song)
  })
  await vi.waitFor(() => {
    // Each attempt notes the text before it checks for the end, so `said` collects what the user
    // saw while pages were still loading.
    said.push(document.body.textContent)
    expect(list.isEnd.value).toBe(true)
  })
  // The last entry is left out because it was taken when the end had been reached, when "None
  // found" may rightly be on screen.
  expect(said.slice(0, -1).join()).not.toContain('None found')
  await vi.waitFor(() => expect(document.body.textContent).toContain(row.says))
})

it('opens the login if a retry fails because the list is for signed-in users only', async () => {
  resetRuntime()
  writeAuthToken('')
  const loadPage = vi.fn(() => Promise.reject(buildApiError({ statusCode: 401 })))
  const list = usePagedList<{ id: number }>(loadPage)
  // The first failure happens before the component is mounted, and it alone must not send the user
  // to the login.
  await list.refresh()
  await mountPage(() => h(PagedList as Component, { list, empty: 'Nobody yet' }))
  expect(openPage).not.toHaveBeenCalled()
  document.querySelector('button')!.click()
  await vi.waitFor(() => expect(openPage).toHaveBeenCalledWith('/pages/auth/login'))
  // One call comes from `refresh()` and one from the click on the button.
  expect(loadPage).toHaveBeenCalledTimes(2)
})
