import { ref } from 'vue'
import { onPageLoad } from '@/runtime/lifecycle'
import { navigateBackOrHome } from '@/runtime/navigation'
import { validateCampaignDestination } from '@/utils/campaignDestination'

/** Returns the address that the page is to show. If that isn't allowed, closes the page. */
export function useCampaignUrl(type: 'external' | 'image') {
  const address = ref('')
  onPageLoad(({ url = '' }) => {
    try {
      const plain = /^https?:/i.test(url) ? url : decodeURIComponent(url)
      address.value = validateCampaignDestination({ type, url: plain }).url
    } catch (error) {
      console.warn('[Campaign] the page has no address', error)
      void navigateBackOrHome()
    }
  })
  return address
}
