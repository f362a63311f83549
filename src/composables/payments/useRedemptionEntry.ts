/** The link to redeem a code, on screens for which the server allows it. */
import { readonly, ref } from 'vue'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import { redemptionApi, type RedemptionScene } from '@/services/redemptionApi'
import { keepTrying } from '@/utils/keepTrying'

/** `facts` are added to its analytics events. */
export function useRedemptionEntry(
  scene: RedemptionScene,
  facts: () => Record<string, unknown> = () => ({}),
) {
  const visible = ref(false)
  const loading = ref(false)
  // Built anew for each event, so that facts() is read at the time of the event and not when the
  // screen was set up.
  const told = () => ({ source_scene: scene, ...facts() })

  // A failure leaves visible as it was and is passed on to keepTrying, while loading is reset
  // either way. The impression is tracked after each successful refresh that shows the entry.
  const refresh = keepTrying('[Redemption] the entry', async () => {
    loading.value = true
    try {
      const answer = await redemptionApi.getConfig(scene)
      // Only a literal true shows the link; a missing field keeps it hidden.
      visible.value = unwrap(answer).entry_visible === true
    } finally {
      loading.value = false
    }
    if (visible.value) logservClient.track('redemption_entry_impression', told())
  })

  function open(): void {
    logservClient.track('redemption_entry_click', told())
    void openPage(`/pages/features/redemption?source=${scene}`)
  }

  return { visible: readonly(visible), loading: readonly(loading), refresh, open }
}
