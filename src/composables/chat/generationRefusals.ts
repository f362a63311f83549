/** Checks credits and memberships before songs are ordered, and shows the server's refusals. */
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { isSuccess } from '@/services/base/unwrap'
import { userVoicesApi } from '@/services/userVoicesApi'
import type { LyricsDraft } from '@/utils/chat/types'
import { asRecord, firstPresent, numberOf, positiveWhole, recordOf } from '@/utils/serverFields'
import { isMembershipAction, type UpgradeAction } from '@/utils/upgradeAction'
import {
  creditGateText,
  membershipGateText,
  showMembershipGate,
  tierLevelLabel,
} from '../membership/membershipGate'
import { draftCost } from '../chatCards/draftCost'
import { useAuth } from '../useAuth'
import { useConfig } from '../useConfig'
import { useMembershipData } from '../membership/useMembershipData'

/**
 * Empty text and null count as 0, while a missing, unreadable or negative value gives the
 * standard. With a standard of 3, null gives 0, but undefined and -1 give 3.
 */
function amount(value: unknown, standard: number): number {
  const number = value === '' || value === null ? 0 : numberOf(value)
  return number !== undefined && number >= 0 ? number : standard
}

/**
 * Loads the current price and the user's credits. The returned check passes, or tells the user what is
 * missing.
 */
export async function askFunds(draft: LyricsDraft): Promise<() => boolean> {
  const hasVoice = positiveWhole(draft.voice_id) !== undefined
  // The global config is loaded afresh alongside the credits, because `draftCost` is worked out
  // only when the returned check runs and should then see the current price.
  const [tellCredits] = await Promise.all([
    hasVoice ? askCreditsForVoice() : askCredits(),
    useConfig().fetchGlobalConfig(true),
  ])
  return () => {
    const cost = draftCost(hasVoice)
    const available = tellCredits()
    // Undefined means that the user has been told the reason already, so no second prompt may
    // follow.
    if (available === undefined) return false
    // An exact match is enough: 10 credits pay for a cost of 10.
    if (available >= cost) return true
    showMembershipGate({
      text: creditGateText(cost),
      entry: 'chat',
      trigger: 'draft_insufficient_credit',
      copyId: 'generation_credit_known_v1',
    })
    return false
  }
}

/** Returns the credits. If no songs can be ordered, it tells the user why and returns undefined. */
type TellCredits = () => number | undefined

async function askCredits(): Promise<TellCredits> {
  const user = await useAuth().loadUser(true)
  // The message waits inside the returned function. The caller may still find another reason to
  // stop, and then this one isn't shown.
  return () => {
    if (!user) showToast(translate('chat.composer.unable_check_credits_try_again_later'))
    return user ? amount(user.credit, 0) : undefined
  }
}

async function askCreditsForVoice(): Promise<TellCredits> {
  // Started before the membership is awaited, so both load together. The `catch` is attached at
  // once, since a rejection during that wait would otherwise go unhandled. A failure becomes an
  // undefined answer.
  const options = userVoicesApi.options().catch(() => undefined)
  try {
    await useMembershipData().refreshMembershipStatus(true)
  } catch {
    // `void` turns the call into undefined, which `askFunds` reads as "already told". An unknown
    // membership thus stops the order.
    return () => void showToast(translate('settings.privacy.membership_check_failed'))
  }
  const answer = await options
  return () => creditsForVoice(answer)
}

/** Returns the credits, or undefined after telling the user that their own voice needs a higher membership. */
function creditsForVoice(
  answer: Awaited<ReturnType<typeof userVoicesApi.options>> | undefined,
): number | undefined {
  const { membershipInfo } = useMembershipData()
  // A status of 0 counts as an answer too. Any other unsuccessful reply gives no `commerce`, and
  // the configured rule is used in its place.
  const isAnswered = answer && (isSuccess(answer) || (answer as { status: number }).status === 0)
  const commerce = isAnswered ? recordOf(asRecord(answer.data).commerce) : undefined
  const rule = useConfig().vipFeatures.value.customVoice
  // The server's level comes first, then the configured minimum. If neither exists, `require_vip`
  // decides between 1 and 0.
  const required = amount(
    commerce?.required_tier_level ?? rule.min_tier_level,
    rule.require_vip ? 1 : 0,
  )
  // A clear yes or no from the server settles it. Otherwise levels are compared: a required level
  // of 2 with a membership of level 1 leads to the prompt. If the options request failed, the
  // levels aren't compared and the order may go on.
  const hasAccess =
    typeof commerce?.has_tier_access === 'boolean'
      ? commerce.has_tier_access
      : !answer || required <= 0 || membershipInfo.tierLevel >= required
  if (hasAccess) return amount(membershipInfo.points, 0)
  showMembershipGate({
    text: membershipGateText(
      membershipInfo.tierLevel,
      tierLevelLabel(required) || 'VIP',
      'voice_generate',
    ),
    entry: 'chat',
    trigger: 'draft_voice_access',
    targetTierLevel: required,
    copyId: 'voice_generate_tier_v1',
  })
  return undefined
}

/**
 * Written in the form that `showPaywall` gives to the values it finds. A new entry also needs a
 * text id in `standardCopy` there.
 */
const PAYWALLS = [
  'NEED_VIP',
  'NEED_TIER_UPGRADE',
  'INSUFFICIENT_CREDIT',
  'DAILY_GENERATION_QUOTA_EXHAUSTED',
] as const

/** Returns the parts of an answer or an error that may contain a refusal. */
function placesIn(subject: unknown) {
  // The body is the `data` of the subject, or that of its `response`, or the subject itself.
  // `inner` falls back to the body in the same way, so flat answers and nested errors can be
  // searched alike.
  const top = asRecord(subject)
  const body = recordOf(top.data) ?? recordOf(asRecord(top.response).data) ?? top
  return { top, body, detail: asRecord(body.detail), inner: recordOf(body.data) ?? body }
}

/**
 * Opens the paywall that an answer or an error asks for, or returns false if it asks for none. `from` names
 * the form in analytics.
 */
export function showPaywall(subject: unknown, from?: string): boolean {
  const { top, body, detail, inner } = placesIn(subject)
  const named = [top, body, inner, detail].flatMap((place) => [
    place.errorKey,
    place.error_key,
    place.error_code,
    place.status,
  ])
  // Spelling is evened out before an exact comparison: "need vip" becomes NEED_VIP, and
  // "daily-generation-quota-exhausted" matches as well. A status such as "pending" matches
  // nothing, so accepted orders pass. Codes are looked at before the looser `error` texts, and the
  // first match wins.
  const key = [...named, top.error, body.error, inner.error]
    .map((value) =>
      String(value ?? '')
        .trim()
        .toUpperCase()
        .replaceAll(/[\s-]+/g, '_'),
    )
    .map((value) => PAYWALLS.find((known) => known === value))
    .find(Boolean)

  const first = (name: string) => firstPresent(top[name], body[name], inner[name])
  const action = asRecord(
    first('upgradeAction') ?? first('upgrade_action'),
  ) as Partial<UpgradeAction>
  // A membership offer is enough by itself, so a reason that isn't in the list still opens the
  // prompt.
  if (!key && !isMembershipAction(action)) return false

  const { membershipInfo } = useMembershipData()
  const rule = useConfig().vipFeatures.value.customVoice
  const required = amount(first('required_tier_level') ?? rule.min_tier_level, 3)
  const tierName = String(first('required_tier_name') || tierLevelLabel(required))
  const current = amount(inner.current_tier_level ?? membershipInfo.tierLevel, 0)
  const isAboutTier = key === 'NEED_VIP' || key === 'NEED_TIER_UPGRADE'
  const isDaily = key === 'DAILY_GENERATION_QUOTA_EXHAUSTED'

  // Starts with the text about tiers, which also serves unknown reasons. Missing credits or a
  // used-up quota replace it.
  let text = membershipGateText(current, tierName, 'voice_generate')
  if (key === 'INSUFFICIENT_CREDIT') text = creditGateText(amount(first('required_credit'), 0))
  if (isDaily) text = translate('chat.creation.daily_limit_reached')
  const standardCopy =
    key &&
    {
      NEED_VIP: 'voice_generate_tier_v1',
      NEED_TIER_UPGRADE: 'voice_generate_tier_v1',
      INSUFFICIENT_CREDIT: 'generation_credit_known_v1',
      DAILY_GENERATION_QUOTA_EXHAUSTED: 'chat_daily_generation_v1',
    }[key]
  // The server's own text and copy id have priority over the standard ones. A target level is
  // given only for tier refusals, where 0 is a real value and is passed on.
  showMembershipGate({
    text: action.toast_text || text,
    url: action.url,
    entry: 'chat',
    trigger: from ?? (isDaily ? 'daily_generation_quota_exhausted' : 'custom_voice_access'),
    targetTierLevel: isAboutTier ? required : undefined,
    copyId: action.copy_id ?? standardCopy,
  })
  return true
}
