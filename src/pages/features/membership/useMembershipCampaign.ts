/** The offer on the membership page: its widget, and a dialog that opens by itself once a day. */
import { ref, shallowRef } from 'vue'
import {
  isCampaignShown,
  markCampaignShown,
  markCampaignVisible,
  touchCampaign,
  trackCampaignEvent,
} from '@/composables/campaign/campaignDelivery'
import type { MembershipEntryContext } from '@/composables/membership/membershipEntry'
import { onLogout, useAuth } from '@/composables/useAuth'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { type CampaignScene, campaignService, type CampaignSlot } from '@/services/campaignService'
import { keepTrying } from '@/utils/keepTrying'
import { singleFlight } from '@/utils/singleFlight'

/**
 * Both the slot requested from the server and the default scene for events.
 */
const SCENE = 'membership_widget'
type Trigger = 'auto' | 'widget_click'

export function useMembershipCampaign() {
  const { isAuthenticated } = useAuth()
  const widget = shallowRef<CampaignSlot>()
  const popup = shallowRef<CampaignSlot>()
  const isOpen = ref(false)
  /** The campaign that the user came from. */
  let pending = { code: '', scene: SCENE as CampaignScene }
  // Becomes true once the automatic dialog has been shown, suppressed or ruled out by `begin`.
  // Nothing sets it back, and `openWidget` doesn't look at it.
  let isSettled = false
  // Kept from the moment of opening, so that `close` reports the same scene and trigger as the
  // show event.
  let shown: { scene: CampaignScene; trigger: Trigger } = { scene: SCENE, trigger: 'auto' }

  // Returns true only if the server answered with a slot. Otherwise `widget`, `popup` and `isOpen`
  // stay as they were.
  const open = singleFlight(async (code: string, scene: CampaignScene, trigger: Trigger) => {
    const answer = await touchCampaign('popup_show', { campaign_code: code }, scene)
    const slot = isSuccess(answer) ? answer.data?.slot : undefined
    if (!isSuccess(answer) || !slot) return false
    // The answer may come without a membership slot, and then the widget keeps its present one.
    widget.value = answer.data.membership_slot ?? widget.value
    popup.value = slot
    shown = { scene, trigger }
    isOpen.value = true
    trackCampaignEvent('campaign_modal_show', slot, scene, { trigger })
    return true
  })

  async function popUp(): Promise<void> {
    const code = pending.code || widget.value?.campaign_code
    // Checked before the code, so a user coming from the home popup gets no second dialog even if
    // no campaign is known. Only an event records this.
    if (pending.scene === 'home_popup') {
      pending.code = ''
      isSettled = true
      const reason = { reason: 'from_home_popup' }
      return trackCampaignEvent('campaign_modal_suppressed', widget.value, SCENE, reason)
    }
    // Built before `open`, which may replace the widget and with it the code. Another campaign has
    // another key, so it can still open by itself.
    const key = `membership_auto:${code}`
    if (!code || isSettled || isCampaignShown(key)) return
    // When no dialog opened, nothing is marked or settled, and a later load may try again.
    if (!(await open(code, pending.code ? pending.scene : SCENE, 'auto'))) return
    isSettled = true
    markCampaignShown(key)
    pending.code = ''
  }

  let loads = 0
  const ask = keepTrying('[CommercialCampaign] the offer for members', async () => {
    if (!isAuthenticated()) return
    const { slots } = unwrap(await campaignService.getSlots([SCENE]))
    const slot = (widget.value = slots?.[SCENE] ?? undefined)
    // The counter gives each load its own key, such as "A1:1" and then "A1:2". The call isn't
    // awaited, so it doesn't delay the dialog.
    if (slot) void markCampaignVisible(slot, SCENE, `${slot.campaign_code}:${++loads}`)
    // Runs after the widget is set, because `popUp` falls back to the widget's code.
    await popUp()
  })
  const load = singleFlight(ask)

  // `popup` keeps its slot here, but `close` does nothing with it while `isOpen` is false.
  onLogout(() => {
    load.forget()
    widget.value = undefined
    isOpen.value = false
  })

  return {
    widget,
    popup,
    isOpen,
    load,
    // Has to run before `load` reaches `popUp`, which reads `pending` and `isSettled`.
    begin(context: MembershipEntryContext): void {
      const { entry, trigger, campaign_code = '', source_scene, auto_popup } = context
      // Users who lack credits for a song see the plans at once, without an offer on top.
      if (trigger?.endsWith('insufficient_credit')) isSettled = true
      if (entry !== 'campaign') return
      const scene = (source_scene || SCENE) as CampaignScene
      pending = { code: auto_popup === false ? '' : campaign_code, scene }
    },
    openWidget(): void {
      const { campaign_code: code } = widget.value ?? {}
      trackCampaignEvent('campaign_entry_click', widget.value, SCENE)
      if (code) void open(code, SCENE, 'widget_click')
    },
    // Only a "hard" countdown removes the widget when it ends. With any other mode the offer
    // stays.
    expire(): void {
      if (widget.value?.countdown_mode !== 'hard') return
      trackCampaignEvent('campaign_entry_expired', widget.value, SCENE)
      widget.value = undefined
    },
    // The check of `isOpen` makes a second call do nothing, so a dialog is reported as closed
    // once. Both ways of closing also send "dismiss" to the server.
    close(how: 'close' | 'cta_click'): void {
      const slot = popup.value
      if (!isOpen.value || !slot) return
      isOpen.value = false
      trackCampaignEvent(`campaign_modal_${how}`, slot, shown.scene, { trigger: shown.trigger })
      void touchCampaign('dismiss', slot, shown.scene)
    },
  }
}
