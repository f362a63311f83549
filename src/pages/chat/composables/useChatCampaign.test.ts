/*
 * Checks that an offer which arrives while the page is inactive stays hidden and appears on the
 * return. A fake service steps through two codes, and the composable runs in an effect scope whose
 * stop ends its watchers.
 */
import { effectScope, ref } from 'vue'
import { afterEach, expect, it, vi } from 'vitest'
import { useAuth } from '@/composables/useAuth'
import { campaignService } from '@/services/campaignService'
import { useChatCampaign } from './useChatCampaign'

const page = effectScope()
afterEach(() => page.stop())

it('keeps an offer for the next visit if it arrives after the user has left the page', async () => {
  const codes = ['year', 'lanterns']
  const ask = vi.spyOn(campaignService, 'getEntries')
  ask.mockImplementation(async (_scenes, { chat_top } = {}) => {
    const { after_code, advance } = chat_top as { after_code?: string; advance?: boolean }
    // Advancing from 'year' gives index 0 + 1, 'lanterns'; without advance it stays 'year'. Seeing
    // 'year' at the end therefore shows that no offer was skipped.
    const campaign_code = codes[codes.indexOf(after_code ?? 'year') + (advance ? 1 : 0)]
    return { status: 20000, data: { slots: { chat_top: { campaign_code } } } } as never
  })
  useAuth().currentUser.value = { id: 7 } as never
  const isActive = ref(true)
  const { slot } = page.run(() => useChatCampaign(() => isActive.value))!
  isActive.value = false
  await vi.waitFor(() => expect(ask).toHaveResolved())
  expect(slot.value).toBeUndefined()
  isActive.value = true
  await vi.waitFor(() => expect(slot.value?.campaign_code).toBe('year'))
})
