/** Texts on the cards of the tasks centre. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { leftToRight } from '@/utils/leftToRight'
import { formatDay } from '@/utils/time'
import { isStreakBroken, type TaskCard, type TaskReward, wholeCount } from '@/utils/tasks'

/**
 * A missing can_progress counts as true. Only an explicit false blocks the button.
 */
export const isActionable = ({ status, can_progress }: TaskCard): boolean =>
  status === 'in_progress' && can_progress !== false

/**
 * This is compared with the card's code, not with its action_type.
 */
export const SHARE_TASK = 'share_effective'

/** True when the song was shared, but no friend has opened it yet. */
export const isWaitingForFriends = (card: TaskCard, isShareStored: boolean): boolean =>
  card.code === SHARE_TASK &&
  card.status === 'in_progress' &&
  !card.claimable &&
  (card.share_registration?.registered === true || isShareStored)

/**
 * A type other than credit or evidence has no amount to show and gets the general text.
 */
const rewardText = ({ reward_type, reward_amount: count }: TaskReward): string => {
  if (reward_type === 'credit') return translate('profile.tasks_center.credit_reward', { count })
  if (reward_type === 'evidence')
    return translate('profile.tasks_center.evidence_reward', { count })
  return translate('profile.tasks_center.growth_record')
}

export function rewardSummary({ rewards }: TaskCard): string {
  const all = rewards ?? []
  // Badges are named only when nothing else is given, so they are set apart before the texts are
  // built.
  const paid = all.filter(({ reward_type }) => reward_type !== 'badge')
  if (paid.length > 0) {
    // Only the first signed number of each text is wrapped. String.replace also passes the offset
    // and the whole text to its callback, so leftToRight must go on ignoring further arguments.
    return paid.map((reward) => rewardText(reward).replace(/\+\d+/, leftToRight)).join(' · ')
  }
  return translate(
    all.length > 0 ? 'profile.tasks_center.badge_reward' : 'profile.tasks_center.growth_record',
  )
}

/** Returns the kind of the reward that the summary names first. */
export function rewardKind({ rewards }: TaskCard): string {
  const all = rewards ?? []
  // If every reward is a badge, the first badge is taken. Without rewards the kind is 'none'. The
  // filter must stay the same as in rewardSummary, or the kind and the text would disagree.
  const first = all.find(({ reward_type }) => reward_type !== 'badge') ?? all[0]
  return first?.reward_type ?? 'none'
}

/** Returns the message about a claimed reward. */
export function claimedText(rewards: TaskReward[]): string {
  // Only the first credit or evidence reward is named, even if several were granted. A badge is
  // mentioned only when there is neither.
  const paid = rewards.find(({ reward_type }) => ['credit', 'evidence'].includes(reward_type))
  if (paid?.reward_type === 'evidence') {
    return translate('profile.tasks_center.received_certificate_deposit_rights', {
      value1: paid.reward_amount,
    })
  }
  if (paid)
    return translate('profile.tasks_center.received_credits', { value1: paid.reward_amount })
  const badge = rewards.find(({ reward_type }) => reward_type === 'badge')
  return badge
    ? translate('profile.tasks_center.get_badge', {
        value1: badge.badge?.title || translate('profile.badges.achievement_badge'),
      })
    : translate('profile.tasks_center.task_completed')
}

/**
 * The order of the checks is the priority. A running claim hides everything else, and a claimed or
 * unavailable status wins over claimable. Waiting for friends comes before the call to action,
 * because such a card is still in progress and would otherwise invite the user to start again.
 */
export function buttonText(card: TaskCard, isClaiming: boolean, isWaiting: boolean): string {
  const words = card.display_config ?? {}
  // The server's own words win, but an empty string falls back to the translation as well.
  const own = (text: string | undefined, key: PlainMessageKey) => text || translate(key)
  if (isClaiming) return translate('profile.badges.receiving')
  if (card.status === 'claimed') {
    return own(words.cta_done || words.cta_finished, 'profile.badge_detail.received')
  }
  if (card.status === 'unavailable') {
    return own(words.locked_text, 'profile.tasks_center.not_available_yet')
  }
  if (card.claimable) return own(words.cta_claim, 'profile.tasks_center.receive')
  if (isWaiting) return translate('profile.tasks_center.waiting_for_friends_to_click_in_2')
  if (isActionable(card)) return own(words.cta_in_progress, 'profile.tasks_center.to_complete')
  return own(words.expired_text || words.cta_finished, 'profile.tasks_center.in_progress')
}

const HOUR = 3_600_000
const USUAL_RETENTION = 12

/** `storedAt` is the time in ms of the last share that this phone has registered; 0 for none. */
export function shareHint(card: TaskCard, storedAt: number, now = Date.now()): string {
  // The hint makes sense only while the share is still pending, so other tasks and claimable
  // rewards get an empty text.
  if (card.code !== SHARE_TASK || card.status !== 'in_progress' || card.claimable) return ''
  const { waiting_hint, share_retention_hours } = card.display_config ?? {}
  const hint = waiting_hint || translate('profile.tasks_center.waiting_for_friends_to_click_in')
  const hours = share_retention_hours || USUAL_RETENTION
  // The server's time is in seconds and the phone's in milliseconds, hence the factor. The later
  // one counts, so a new share starts the hours again even before the server reports it.
  const sharedAt = Math.max(wholeCount(card.share_registration?.shared_at_unix) * 1_000, storedAt)
  // Hours are rounded down, so 25.9 becomes 25. A share time ahead of the clock would give a
  // negative number and is shown as 0.
  return sharedAt
    ? translate('profile.tasks_center.shared_hours_hours_need_to_be', {
        value1: Math.max(0, Math.floor((now - sharedAt) / HOUR)),
        value2: hint,
        value3: hours,
      })
    : translate('profile.tasks_center.retain_hours', { value1: hint, value2: hours })
}

const MOST_MILESTONES = 7

/** Returns the days that the check-in card shows: all of them up to a week, otherwise seven, evenly spread. */
export function milestones(target?: number): number[] {
  // A missing target still shows one day.
  const days = Math.max(1, wholeCount(target))
  if (days <= MOST_MILESTONES) return Array.from({ length: days }, (_, index) => index + 1)
  // Both ends are kept: for 30 days the step is 29/6, about 4.83, which gives 1, 6, 11, 16, 20, 25
  // and 30. As more than seven days remain here, the step is above 1 and no day appears twice.
  const step = (days - 1) / (MOST_MILESTONES - 1)
  return Array.from({ length: MOST_MILESTONES }, (_, index) => Math.round(1 + step * index))
}

export function gapText(card: TaskCard): string {
  const count = wholeCount(card.missed_days)
  const date = card.last_checkin_date ?? ''
  // Only a date of the form 2030-01-31 goes into the text. For anything else the message names the
  // length of the former streak instead.
  return /^\d{4}-\d{2}-\d{2}$/.test(date)
    ? translate('profile.tasks_center.checkin_gap_date', { date, count })
    : translate('profile.tasks_center.checkin_gap_streak', {
        count,
        streak: wholeCount(card.previous_streak),
      })
}

/** Returns the text of the check-in button when it can't be pressed. */
export function closedCheckInText(card: TaskCard): string {
  // Today's check-in is tested before the limit, so someone who has just used up the last
  // participation reads that today is done.
  if (card.checked_in_today) {
    return card.display_config?.cta_done || translate('profile.tasks_center.signed_in_today')
  }
  if (card.repeat_limit_reached) {
    return translate('profile.tasks_center.the_number_of_participations_this_month')
  }
  return card.next_round_at
    ? translate('profile.tasks_center.can_participate_again', {
        value1: formatDay(card.next_round_at),
      })
    : translate('profile.tasks_center.not_yet_open')
}

export function checkInText(card: TaskCard): string {
  const { cta_finished, cta_in_progress } = card.display_config ?? {}
  // Completion is tested before the broken streak, so a finished challenge never says that it
  // starts over.
  if ((card.progress ?? 0) >= (card.target ?? 0)) {
    return cta_finished || translate('profile.tasks_center.challenge_completed')
  }
  if (isStreakBroken(card)) return translate('profile.tasks_center.sign_in_today_and_will_start')
  return cta_in_progress || translate('profile.tasks_center.sign_in_today')
}

/**
 * The order of the keys is also the order of the sections on the page. Moving an entry moves its
 * section.
 */
const sections: Record<string, [title: PlainMessageKey, description: PlainMessageKey] | undefined> =
  {
    daily: ['profile.tasks_center.daily_tasks', 'profile.tasks_center.refresh_every_day'],
    newbie: [
      'profile.tasks_center.rising_star_sets_off',
      'profile.tasks_center.limited_time_benefits_for_newbies',
    ],
    weekly: ['profile.tasks_center.weekly_tasks', 'profile.tasks_center.refresh_every_monday'],
    milestone: [
      'profile.tasks_center.cumulative_milestones',
      'profile.tasks_center.continue_to_participate_and_gradually_unlock',
    ],
    commercial: [
      'profile.tasks_center.unlock_creative_privileges',
      'profile.tasks_center.rights_and_benefits',
    ],
  }
const order = Object.keys(sections)

export interface TaskSection {
  category: string
  titleKey: PlainMessageKey
  descriptionKey?: PlainMessageKey
  cards: TaskCard[]
}

/** Groups the cards by category. Unknown categories come last, in the server's order. */
export function sectionsOf(cards: TaskCard[]): TaskSection[] {
  // Known categories rank from 1 to 5. For an unknown one indexOf gives -1, the sum is 0, and the
  // fallback ranks it 6, behind all the others.
  const rank = (category: string) => order.indexOf(category) + 1 || order.length + 1
  // A Map keeps the order in which categories first appear, and the cards within a group stay in
  // the order received.
  const groups = new Map<string, TaskCard[]>()
  for (const card of cards) {
    const group = groups.get(card.category)
    if (group) group.push(card)
    else groups.set(card.category, [card])
  }
  // The sort is stable, so unknown categories, which share one rank, keep their order.
  return [...groups]
    .toSorted(([a], [b]) => rank(a) - rank(b))
    .map(([category, found]) => {
      // The fallback has a title only, so descriptionKey is undefined for unknown categories, and
      // several such sections share the same title.
      const [titleKey, descriptionKey] = sections[category] ?? ['profile.tasks_center.more_tasks']
      return { category, titleKey, descriptionKey, cards: found }
    })
}
