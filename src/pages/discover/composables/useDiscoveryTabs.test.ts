/*
 * Runs the tabs of Discover against stubbed services and checks which songs the open tab shows.
 * Each stubbed list answers with one telling id: 10 for recommended songs, 30 for a category, and
 * the current owner for liked songs. The ids on show therefore tell which request filled the list.
 * The tests change the tab, the token or teen mode and then wait for the list to settle; as token
 * and teen mode are shared state, they are set again before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { minorModeState } from '@/composables/useMinorMode'
import { resolveAdSlots } from '@/services/ads/adSlots'
import { promotionService } from '@/services/promotionService'
import { socialService } from '@/services/socialService'
import { songService } from '@/services/songService'
import { writeAuthToken } from '@/utils/authToken'
import { pendingTab } from '@/utils/pendingTab'
import { useDiscoveryTabs } from './useDiscoveryTabs'

vi.mock('@/services/ads/adSlots', () => ({ resolveAdSlots: vi.fn(async () => ({})) }))

/**
 * Builds a successful answer whose songs have nothing but an id. The numbers come out of the
 * mapping as text, so page(10) is shown as '10'.
 */
const page = (...ids: number[]) => ({
  status: 20000,
  data: { list: ids.map((id) => ({ id })), pagination: { page: 1, total: 0, total_pages: 1 } },
})
/**
 * Decides the id of the liked song. Raising it changes the next answer only, so a list that still
 * shows the old id has not been reloaded.
 */
let owner = 1

beforeEach(() => {
  writeAuthToken('first')
  minorModeState.value = { enabled: false }
  owner = 1
  vi.spyOn(songService, 'getList').mockImplementation(async () => page(10))
  vi.spyOn(songService, 'getLikedSongs').mockImplementation(async () => page(owner))
  vi.spyOn(songService, 'getCategorySongs').mockImplementation(async () => page(30))
  vi.spyOn(songService, 'getDiscoveryCategories').mockResolvedValue({
    status: 20000,
    data: [{ id: 'tag_folk', label: 'Folk', tag: 'folk' }],
  })
  vi.spyOn(promotionService, 'getActivePromotions').mockResolvedValue([])
  vi.spyOn(socialService, 'getLikeStatus').mockResolvedValue({
    status: 20000,
    data: { like_status: [] },
  })
})

/**
 * The composable keeps the current effect scope for its lists, so it has to run inside one. The
 * function shown looks up the list at each call, as another tab means another list.
 */
function start(category = '') {
  const tabs = effectScope().run(() => useDiscoveryTabs(() => category))!
  return { ...tabs, shown: () => tabs.list.value.items.value.map(({ id }) => id) }
}

it('clears the liked songs when another user signs in', async () => {
  const { activeTab, shown, needsLogin } = start()
  activeTab.value = 'liked'
  await vi.waitFor(() => expect(shown()).toEqual(['1']))
  owner = 2
  writeAuthToken('second')
  // Checked without waiting, as the songs of the former user must vanish in the same turn in which
  // the token changes.
  expect(shown()).toEqual([])
  await vi.waitFor(() => expect(shown()).toEqual(['2']))
  writeAuthToken('')
  expect([shown(), needsLogin.value]).toEqual([[], true])
})

it('refreshes the liked songs at the next visit, and shows the old list until then', async () => {
  const { activeTab, shown } = start()
  activeTab.value = 'liked'
  await vi.waitFor(() => expect(shown()).toEqual(['1']))
  activeTab.value = 'recommend'
  await vi.waitFor(() => expect(shown()).toEqual(['10']))
  owner = 2
  activeTab.value = 'liked'
  // One tick is enough for the refresh to start but not for its answer to arrive, so the song of
  // the former visit must still be there.
  await nextTick()
  expect(shown()).toEqual(['1'])
  await vi.waitFor(() => expect(shown()).toEqual(['2']))
})

it('opens the category that a link names once the categories have loaded', async () => {
  const { activeTab, shown } = start('Folk')
  await vi.waitFor(() => expect(activeTab.value).toBe('tag_folk'))
  await vi.waitFor(() => expect(shown()).toEqual(['30']))
})

it('starts with the tab that was chosen before the page opened, but not with liked songs for a guest', () => {
  pendingTab.keep('liked')
  expect(start().activeTab.value).toBe('liked')
  writeAuthToken('')
  expect(start().activeTab.value).toBe('recommend')
  expect(pendingTab.read()).toBe('liked')
  // Uses up the kept tab, which would otherwise still be pending when the next test starts.
  pendingTab.take(() => true)
})

it('switches to the recommended songs, without ads, when teen mode is turned on', async () => {
  const { activeTab, shown } = start()
  await vi.waitFor(() => expect(shown()).toEqual(['10']))
  activeTab.value = 'liked'
  // Forgets the call of the first load, so that the last check sees only calls made after this
  // point.
  vi.mocked(resolveAdSlots).mockClear()
  minorModeState.value = { enabled: true }
  await vi.waitFor(() => expect([activeTab.value, ...shown()]).toEqual(['recommend', '10']))
  expect(songService.getList).toHaveBeenLastCalledWith(expect.objectContaining({ minor_mode: 1 }))
  expect(resolveAdSlots).not.toHaveBeenCalled()
})
