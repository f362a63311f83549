/** The conditions for downloads: a membership of some tier, and credits. */
import {
  type MembershipGateScene,
  membershipGateText,
  showMembershipGate,
  tierLevelLabel,
} from '@/composables/membership/membershipGate'
import { mayAct } from '@/composables/renewSession'
import { useMembershipData } from '@/composables/membership/useMembershipData'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { VipFeature } from '@/services/configService'
import { asRecord, positiveWhole, recordOf } from '@/utils/serverFields'

/** The page on which the user wants to download. */
export type DownloadEntry = 'song_download' | 'song_open_download'

const { membershipInfo, refreshMembershipStatus } = useMembershipData()

export const isMember = (): boolean => membershipInfo.state === 'active'

/**
 * Resolves false if the membership can't be loaded. Guests, and users whose session has ended, are sent to
 * the login.
 */
export async function refreshMembership(): Promise<boolean> {
  const known = await refreshMembershipStatus(true).catch((error: unknown) => {
    console.warn('[QovaDownload] the membership is not known', error)
  })
  if (!mayAct()) return false
  if (known) return true
  showToast(translate('song.actions.network_abnormality_try_again_later'))
  return false
}

/** Refreshes in the background. A failure keeps the known membership. */
export const renewMembership = (): Promise<unknown> => refreshMembershipStatus(true).catch(() => {})

export function requiredTierLevel({ min_tier_level, require_vip }: VipFeature): number {
  const level = Number(min_tier_level)
  if (Number.isFinite(level) && level >= 0) return Math.floor(level)
  return require_vip ? 1 : 0
}

/** Returns the badge of a feature that needs a membership. */
export function tierTag(feature: VipFeature): { text: string; tone: 'gold' } | undefined {
  const text = tierLevelLabel(requiredTierLevel(feature))
  return text ? { text, tone: 'gold' } : undefined
}

/** Reads the tier from the refusal, as it may be higher than in the configuration. */
function tierLevelIn(error: unknown): number | undefined {
  const body = recordOf(asRecord(error).data) ?? asRecord(error)
  const inner = recordOf(body.data) ?? recordOf(body.detail) ?? body
  return positiveWhole(inner.required_tier_level)
}

export function showTierGate(
  feature: VipFeature,
  scene: MembershipGateScene,
  error?: unknown,
  entry: DownloadEntry = 'song_download',
): void {
  const level = tierLevelIn(error) ?? (requiredTierLevel(feature) || 1)
  const tier = tierLevelLabel(level)
  const current = membershipInfo.tierLevel
  const key = current > 0 ? 'song.download.upgrade_required' : 'song.download.subscribe_required'
  showMembershipGate({
    text:
      entry === 'song_download'
        ? translate(key, { tier })
        : membershipGateText(current, tier, scene),
    entry,
    trigger: 'tier_access',
    targetTierLevel: level,
    copyId: `${scene}_tier_v1`,
  })
}

/** Shown to users without any membership. */
export const showVipGate = (scene: MembershipGateScene): void =>
  showMembershipGate({
    text: translate('song.download.subscribe_required', { tier: 'VIP' }),
    entry: 'song_download',
    trigger: 'membership_access',
    copyId: `${scene}_tier_v1`,
  })

export const showCreditGate = (count: number): void =>
  showMembershipGate({
    text: translate('song.download.insufficient_credits', { count }),
    entry: 'song_download',
    trigger: 'insufficient_credit',
    copyId: 'generation_credit_known_v1',
  })

/** Resolves true if the user may order the feature. Otherwise offers the missing membership or credits. */
export async function mayOrder(feature: VipFeature, scene: MembershipGateScene): Promise<boolean> {
  if (!(await refreshMembership())) return false
  const cost = Number(feature.credit_cost) || 0
  if (membershipInfo.tierLevel < requiredTierLevel(feature)) showTierGate(feature, scene)
  else if (membershipInfo.points < cost) showCreditGate(cost)
  else return true
  return false
}
