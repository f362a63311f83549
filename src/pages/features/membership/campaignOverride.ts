/** Applies a running campaign's changes to the texts of its plan. */
import { baseCodeOf } from '@/composables/membership/plans'
import type { MembershipPlan } from '@/composables/membership/useMembershipData'
import type { CampaignSlot } from '@/services/campaignService'

/** "Proof of creation", the benefit that is meant when the server names none. */
const USUAL_MATCH = '存证'

/**
 * A match made of spaces alone also counts as missing, as an empty one would be found in every
 * text.
 */
const matchOf = ({ member_benefit_override: override }: CampaignSlot) =>
  override?.match?.trim() || USUAL_MATCH

/**
 * Compares base codes, so a campaign for 'legend_single' also changes the plan 'legend'. Only the
 * first benefit that contains the match is replaced.
 */
export function applyBenefitOverride(plan: MembershipPlan, campaign?: CampaignSlot): string[] {
  const benefits: string[] = plan.benefits ?? []
  const text = campaign?.member_benefit_override?.text?.trim()
  const target = baseCodeOf(campaign?.target_tier_code)
  if (!campaign || !text || !target || baseCodeOf(plan.baseCode) !== target) return benefits
  const place = benefits.findIndex((benefit) => String(benefit).includes(matchOf(campaign)))
  // The method with returns a copy, so the plan keeps its own text for the time when no campaign
  // applies.
  return place < 0 ? benefits : benefits.with(place, text)
}

interface ComparisonRow {
  label?: string
  values?: Record<string, string>
}

export function applyComparisonOverride<Row extends ComparisonRow>(
  rows: Row[],
  campaign?: CampaignSlot,
): Row[] {
  const { comparison_text: text, tiers = [] } = campaign?.member_benefit_override ?? {}
  if (!campaign || !text || tiers.length === 0) return rows
  return rows.map((row) => {
    const { label = '', values } = row
    if (!values || !label.includes(matchOf(campaign))) return row
    // Changes only tiers for which the row already has a value, so a campaign can't add cells.
    // Rows without such a tier are passed on as the same objects.
    const changed = tiers.filter((tier) => tier in values).map((tier) => [tier, text])
    return changed.length ? { ...row, values: { ...values, ...Object.fromEntries(changed) } } : row
  })
}
