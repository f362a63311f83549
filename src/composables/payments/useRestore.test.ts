/*
 * Checks that a restore on an iPhone is still reported as successful when loading the membership
 * afterwards fails, with the store's answer mocked and a modal that confirms every question.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { showModal } from '@/runtime/feedback'
import * as appStore from '@/services/payments/appStore'
import { useMembershipData } from '../membership/useMembershipData'
import { useRestore } from './useRestore'

vi.mock('@/services/payments/appStore', { spy: true })
vi.mock('../membership/useMembershipData', { spy: true })
vi.mock('@/runtime/feedback', async (original) => ({
  ...(await original<object>()),
  showModal: vi.fn<typeof showModal>(async () => ({ confirmed: true, text: '' })),
}))
afterEach(() => setDeviceProfile({ os: 'android' }))

it('reports a restored plan even if the app cannot load it yet', async () => {
  setDeviceProfile({ os: 'ios' })
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.mocked(appStore.restoreAppStore).mockResolvedValue({ tier_name: 'Artist' })
  // Stands in for a network failure, which the code under test should log rather than throw.
  const refreshMembershipStatus = () => Promise.reject(new TypeError('fetch failed'))
  const data = { ...useMembershipData(), refreshMembershipStatus }
  vi.mocked(useMembershipData).mockReturnValue(data)

  await useRestore().restore()
  // The first title belongs to the question before the restore, the second to the result. A failed
  // refresh must add no third dialog.
  const titles = vi.mocked(showModal).mock.calls.map(([{ title }]) => title)
  expect(titles).toEqual(['Restore purchases', 'Restored successfully ✅'])
})
