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

const page = (...ids: number[]) => ({
  status: 20000,
  data: { list: ids.map((id) => ({ id })), pagination: { page: 1, total: 0, total_pages: 1 } },
})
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

function start(category = '') {
  const tabs = effectScope().run(() => useDiscoveryTabs(() => category))!
  return { ...tabs, shown: () => tabs.list.value.items.value.map(({ id }) => id) }
}

it('shows the next user nothing that the one before liked', async () => {
  const { activeTab, shown, needsLogin } = start()
  activeTab.value = 'liked'
  await vi.waitFor(() => expect(shown()).toEqual(['1']))
  owner = 2
  writeAuthToken('second')
  expect(shown()).toEqual([])
  await vi.waitFor(() => expect(shown()).toEqual(['2']))
  writeAuthToken('')
  expect([shown(), needsLogin.value]).toEqual([[], true])
})

it('shows what was liked meanwhile at the next visit, in place of the list as it was', async () => {
  const { activeTab, shown } = start()
  activeTab.value = 'liked'
  await vi.waitFor(() => expect(shown()).toEqual(['1']))
  activeTab.value = 'recommend'
  await vi.waitFor(() => expect(shown()).toEqual(['10']))
  owner = 2
  activeTab.value = 'liked'
  await nextTick()
  expect(shown()).toEqual(['1'])
  await vi.waitFor(() => expect(shown()).toEqual(['2']))
})

it('opens the category that a link names, once the categories are there', async () => {
  const { activeTab, shown } = start('Folk')
  await vi.waitFor(() => expect(activeTab.value).toBe('tag_folk'))
  await vi.waitFor(() => expect(shown()).toEqual(['30']))
})

it('begins with the tab that was chosen before, as far as it can be shown', () => {
  pendingTab.keep('liked')
  expect(start().activeTab.value).toBe('liked')
  writeAuthToken('')
  expect(start().activeTab.value).toBe('recommend')
  expect(pendingTab.read()).toBe('liked')
  pendingTab.take(() => true)
})

it('asks for no offers for young users, whatever tab was open', async () => {
  const { activeTab, shown } = start()
  await vi.waitFor(() => expect(shown()).toEqual(['10']))
  activeTab.value = 'liked'
  vi.mocked(resolveAdSlots).mockClear()
  minorModeState.value = { enabled: true }
  await vi.waitFor(() => expect([activeTab.value, ...shown()]).toEqual(['recommend', '10']))
  expect(songService.getList).toHaveBeenLastCalledWith(expect.objectContaining({ minor_mode: 1 }))
  expect(resolveAdSlots).not.toHaveBeenCalled()
})
