/** The one dialog that says a feature needs a membership or credits, and leads to where they are sold. */
import { useConfig } from '@/composables/useConfig'
import { commaOf } from '@/locales/joinRuns'
import { currentLocale, type PlainMessageKey, translate } from '@/locales/translate'
import { showChoiceDialog, showModal, showToast } from '@/runtime/feedback'
import { getTopPage } from '@/runtime/navigation'
import { isSuccess } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { openPage } from '@/services/openPage'
import { taskService } from '@/services/taskService'
import { countOf, positiveWhole } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import type { UpgradeAction } from '@/utils/upgradeAction'
import { withinTime } from '@/utils/withinTime'
import {
  appendMembershipContext,
  membershipPagePath,
  normalizeMembershipEntryContext,
  saveMembershipEntryContext,
} from './membershipEntry'

/**
 * Each key is a scene and its value the message that ends the prompt for it. The satisfies clause
 * checks the values as message keys but keeps the exact names of the keys, so MembershipGateScene
 * stays a closed set of names instead of any string.
 */
export const membershipGateCopy = {
  attachment: 'ui.membership_gate_copy.qova_will_accompany_you_to_continue',
  voice_create: 'ui.membership_gate_copy.qova_will_immediately_start_replicating_this',
  voice_generate: 'ui.membership_gate_copy.qova_will_continue_to_create_with',
  download_mp3: 'ui.membership_gate_copy.qova_gives_you_the_finished_mp3',
  download_wav: 'ui.membership_gate_copy.qova_gives_you_the_lossless_master',
  stem_two: 'ui.membership_gate_copy.qova_helps_you_separate_the_vocals',
  stem_full: 'ui.membership_gate_copy.qova_helps_you_remove_every_track',
  full_video: 'ui.membership_gate_copy.qova_will_accompany_you_to_make',
  fallback: 'ui.membership_gate_copy.qova_will_do_it_immediately',
} as const satisfies Record<string, PlainMessageKey>

export type MembershipGateScene = keyof typeof membershipGateCopy

/**
 * Joins two halves with the comma of the current language: what to buy, then what follows for the
 * scene. Level 0 with the name Gold takes the subscribe message, level 1 the upgrade message. A
 * name that is missing or only spaces is replaced by a translated default.
 */
export function membershipGateText(
  currentTierLevel: number,
  tierName: string | null | undefined,
  scene: MembershipGateScene,
): string {
  const value1 = tierName?.trim() || translate('membership.banner.member')
  const prefix =
    currentTierLevel > 0
      ? translate('nav.page.upgrade_to', { value1 })
      : translate('nav.page.subscribe_to', { value1 })
  return prefix + commaOf(currentLocale()) + translate(membershipGateCopy[scene])
}

function textForCredits(
  amount: unknown,
  key:
    | 'ui.membership_gate_copy.this_time_credits_are_needed_to'
    | 'ui.membership_gate_copy.reproducing_this_sound_requires_credits_which',
): string {
  const credits = Number(amount)
  // Anything but a positive finite number selects the message without an amount: undefined becomes
  // NaN and null becomes 0. A fraction is cut, so '12.7' shows 12.
  return Number.isFinite(credits) && credits > 0
    ? translate(key, { value1: Math.floor(credits) })
    : translate('ui.membership_gate_copy.this_is_the_last_step_give')
}

export const creditGateText = (amount?: unknown): string =>
  textForCredits(amount, 'ui.membership_gate_copy.this_time_credits_are_needed_to')

export const voiceCreditGateText = (amount?: unknown): string =>
  textForCredits(amount, 'ui.membership_gate_copy.reproducing_this_sound_requires_credits_which')

/** Returns the name of a tier, as far as the server's rules name it; empty without a membership. */
export function tierLevelLabel(level: unknown): string {
  const tier = positiveWhole(level)
  if (!tier) return ''
  const rules = Object.values(useConfig().globalConfig.value.vip_features ?? {})
  // A rule needs both this exact level and a name, so a nameless rule doesn't hide a later one
  // that has a name. Without a match, level 3 and above get the annual label, levels 1 and 2 get
  // VIP.
  const named = rules.find((rule) => rule.min_tier_level === tier && rule.min_tier_name)
  if (named) return named.min_tier_name!
  return tier >= 3 ? translate('song.download.annual_vip') : 'VIP'
}

/**
 * The path's first character is cut off before comparing, as a route is written without the
 * leading slash. Without a top page the answer is false.
 */
export const isOnMembershipPage = (): boolean => getTopPage()?.route === membershipPagePath.slice(1)

export const showGateToast = (text: string): void => showToast(text, { duration: 4000 })

export interface MembershipGateOptions {
  text?: string
  trigger?: string
  /** The page to open instead of the membership page. */
  url?: string
  /** The kind of place that asks, such as "chat". Without a valid one, confirming opens nothing. */
  entry?: string
  targetTierLevel?: number
  /** Names the text in analytics. */
  copyId?: string
}

/**
 * Matches the word in simplified and traditional Chinese and in English. For a text in another
 * language, only the trigger can tell that credits are short.
 */
const ABOUT_CREDITS = /积分|積分|credit/i
/** Time limit in ms, as the user is waiting. */
const REWARDS_WITHIN = 1500

/** Returns the credits that the user can claim for finished tasks. */
async function earnedCredits(): Promise<number> {
  // The prompt waits for this lookup. A rejection becomes undefined here, so trouble with the
  // tasks doesn't keep the prompt from appearing.
  const answer = await withinTime(taskService.getCenter(), REWARDS_WITHIN).catch(() => undefined)
  if (!isSuccess(answer) || answer.data?.visible === false) return 0
  const ready = (answer.data?.tasks ?? []).filter(({ claimable }) => claimable)
  const rewards = ready.flatMap((task) => task.rewards ?? [])
  // Rewards of other types count as 0: one claimable task with 10 credits and 3 of something else,
  // and another with 5 credits, give 15.
  const amounts = rewards.map((one) =>
    one.reward_type === 'credit' ? countOf(one.reward_amount) : 0,
  )
  return amounts.reduce((sum, amount) => sum + amount, 0)
}

/** Offers to claim these credits instead of buying some. Returns false if the user would rather buy. */
async function claimInstead(text: string, credits: number): Promise<boolean> {
  const hint = translate('ui.membership_gate_copy.finished_tasks_hold_credits', { value1: credits })
  const choice = await showChoiceDialog({
    title: translate('common.tip'),
    message: `${text}\n\n${hint}`,
    buttons: [
      translate('profile.tasks_center.receive_rewards'),
      translate('features.campaign_activity_modal.go_to_activate'),
    ],
  })
  if (choice === 0) await openPage('/pages/profile/tasks-center')
  // Only index 1, the second button, means buying. The first has just opened the tasks page, and
  // any other result also gives true, so the caller opens nothing more.
  return choice !== 1
}

export function showMembershipGate(options: MembershipGateOptions = {}): void {
  const text =
    options.text || translate('ui.membership_gate_copy.the_surplus_grain_has_bottomed_out')
  // On the membership page a toast is enough, as the prompt would lead to where the user already
  // is. Elsewhere the prompt isn't awaited, so callers don't learn what the user chose.
  if (isOnMembershipPage()) showGateToast(text)
  else void ask(text, options)
}

/** Shows one prompt at a time: two taps may both be refused, and a second prompt would cover the opened page. */
const ask = singleFlight(async (text: string, options: MembershipGateOptions): Promise<void> => {
  // Either sign is enough: a trigger with this ending, whatever the text says, or a text that
  // mentions credits. This decides whether the tasks are looked up at all and which label the
  // confirm button gets.
  const isAboutCredits =
    options.trigger?.endsWith('insufficient_credit') || ABOUT_CREDITS.test(text)
  const earned = isAboutCredits ? await earnedCredits() : 0
  if (earned > 0) {
    if (!(await claimInstead(text, earned))) await openTarget(options)
    // Without this return, the ordinary prompt would follow the choice just made.
    return
  }
  const { confirmed } = await showModal({
    title: translate('common.tip'),
    content: text,
    confirmText: isAboutCredits
      ? translate('growth.app_welcome_gift_banner.go_and_get_it')
      : translate('features.campaign_activity_modal.go_to_activate'),
    cancelText: translate('common.cancel'),
  })
  // The page is checked again because the lookup and the dialog take time, in which the user may
  // have reached the membership page another way.
  if (confirmed && !isOnMembershipPage()) await openTarget(options)
})

async function openTarget(options: MembershipGateOptions): Promise<void> {
  const { entry, trigger, copyId = '', targetTierLevel = 0 } = options
  const context = normalizeMembershipEntryContext({ entry, trigger })
  if (!context) return
  let url = options.url || membershipPagePath
  if (targetTierLevel > 0) {
    // Keeps a query that the address already has: for level 3, a URL ending in ?a=1 gets
    // &target_tier_level=3, and one without a query gets ?target_tier_level=3.
    url += `${url.includes('?') ? '&' : '?'}target_tier_level=${targetTierLevel}`
  }
  url = appendMembershipContext(url, context)
  // The context is stored before the page opens, so it is already there when that page starts.
  saveMembershipEntryContext(context)
  logservClient.track('membership_gate_triggered', { ...context, copy_id: copyId })

  await openPage(url).catch(() => {})
}

export function openMembershipGate(options: {
  action?: UpgradeAction
  text?: string
  entry?: string
  trigger?: string
  /** Shows only the message, without opening the membership page. */
  skipRedirect?: boolean
}): void {
  const { action, entry, trigger, skipRedirect } = options
  // A text from the server's action wins over the caller's, and an empty string counts as missing
  // in both.
  const text =
    action?.toast_text ||
    options.text ||
    translate('ui.membership_gate_copy.the_surplus_grain_has_bottomed_out')
  if (skipRedirect) showGateToast(text)
  else showMembershipGate({ text, url: action?.url, entry, trigger, copyId: action?.copy_id })
}
