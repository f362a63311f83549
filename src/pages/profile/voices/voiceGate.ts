/** Finds what keeps a user from paying for a voice, and shows the prompt for it. */
import {
  membershipGateText,
  showMembershipGate,
  tierLevelLabel,
  voiceCreditGateText,
} from '@/composables/membership/membershipGate'
import { translate } from '@/locales/translate'
import { asRecord, positiveWhole, recordOf } from '@/utils/serverFields'
import type { VoiceCommerce } from './voiceAccess'
import { normalizeKey, voiceErrorBody } from './voiceErrors'

/**
 * The type below is derived from this list, so a new key has to be added here only, but
 * showVoiceGate treats each key except INSUFFICIENT_CREDIT as a matter of tiers.
 */
const gateKeys = ['NEED_VIP', 'NEED_TIER_UPGRADE', 'INSUFFICIENT_CREDIT'] as const
export type VoiceGateKey = (typeof gateKeys)[number]

export const asGateKey = (key: string): VoiceGateKey | undefined =>
  gateKeys.find((known) => known === key)

/** Returns undefined when nothing blocks the user. */
export function findVoiceGate(commerce: VoiceCommerce): VoiceGateKey | undefined {
  // The tier is checked before credit, so a user who lacks both is asked for the membership first.
  if (!commerce.hasTierAccess) {
    return commerce.currentTierLevel > 0 ? 'NEED_TIER_UPGRADE' : 'NEED_VIP'
  }
  // Spelling is unified before the lookup, so "need vip" gives NEED_VIP. An unknown reason gives
  // undefined and leaves the decision to the credit comparison.
  const blocked = commerce.canSubmit ? undefined : asGateKey(normalizeKey(commerce.blockedReason))
  return (
    blocked ?? (commerce.payableCost > commerce.availableCredit ? 'INSUFFICIENT_CREDIT' : undefined)
  )
}

/** Prefers the data in the server's refusal to `commerce`, as it is newer. */
export function showVoiceGate(key: VoiceGateKey, commerce: VoiceCommerce, error?: unknown): void {
  const body = voiceErrorBody(error)
  // The details may sit in the body's `data` or directly in the body.
  const facts = recordOf(body.data) ?? body
  const { toast_text, url, copy_id } = asRecord(facts.upgrade_action)
  if (key === 'INSUFFICIENT_CREDIT') {
    const { payableCost, nominalCost } = commerce
    // A payable cost of 0 falls through to the nominal one, so the prompt doesn't ask for 0
    // credits while a nominal cost is known.
    const credits = positiveWhole(facts.required_credit) ?? (payableCost || nominalCost)
    return showMembershipGate({
      text: toast_text || voiceCreditGateText(credits),
      url,
      entry: 'voice_manager',
      trigger: 'insufficient_credit',
      copyId: copy_id || 'voice_clone_credit_v1',
    })
  }
  // At least 1, because `requiredTierLevel` is 0 when the server didn't name a level.
  const level = Math.max(1, positiveWhole(facts.required_tier_level) ?? commerce.requiredTierLevel)
  const current = positiveWhole(facts.current_tier_level) ?? commerce.currentTierLevel
  const name =
    facts.required_tier_name || tierLevelLabel(level) || translate('membership.banner.member')
  showMembershipGate({
    text: toast_text || membershipGateText(current, name, 'voice_create'),
    url,
    entry: 'voice_manager',
    trigger: 'tier_access',
    targetTierLevel: level,
    copyId: copy_id || 'voice_create_tier_v1',
  })
}
