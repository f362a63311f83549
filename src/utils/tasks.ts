/** The cards of the tasks centre, as the server sends them. */
import type { TaskDestination } from './taskReturnContext'

export interface TaskReward {
  /** "credit", "evidence", "badge"; anything else is a growth record. */
  reward_type: string
  reward_amount: number
  badge?: { title?: string } | null
}

export interface TaskCard {
  code: string
  display_key?: string
  round?: number
  card_role?: string
  task_version?: number | null
  audience_type?: string
  title: string
  description?: string
  category: string
  action_type: string
  status: 'in_progress' | 'completed' | 'claimed' | 'unavailable'
  claimable?: boolean
  /** False if the user can't do anything for the task now. Missing means true. */
  can_progress?: boolean
  /** In seconds for "page_dwell", like `target`. */
  progress?: number
  target?: number
  /** 0 to 100 */
  progress_percent?: number
  /** "attributed" if the server has to be told when the user starts the task. */
  progress_mode?: string
  rewards?: TaskReward[]
  destination?: TaskDestination | null
  display_config?: {
    hero_enabled?: boolean
    hero_title?: string
    hero_subtitle?: string
    cta_claim?: string
    cta_done?: string
    cta_finished?: string
    cta_in_progress?: string
    locked_text?: string
    expired_text?: string
    waiting_hint?: string
    share_retention_hours?: number
  } | null
  share_registration?: { registered?: boolean; shared_at_unix?: number } | null
  pending_reward_count?: number
  repeat_limit_reached?: boolean
  next_round_at?: string | null
  checked_in_today?: boolean
  streak_broken?: boolean
  previous_streak?: number
  missed_days?: number
  last_checkin_date?: string
}

export interface TaskExperiment {
  experiment_id?: number | null
  experiment_key?: string
  experiment_variant?: string
  experiment_group?: string
  account_age_day?: number | null
}
export interface TaskAudience {
  membership_state?: string
  account_age_day?: number | null
}

export interface TaskCenterData {
  /** The centre is hidden only if this is false. */
  visible?: boolean
  visibility_reason?: string
  experiment?: TaskExperiment | null
  audience_context?: TaskAudience | null
  tasks?: TaskCard[]
}

export const CHECK_IN_ACTION = 'task_center_checkin_day'

/** Identifies a card. A task may have several, for its rounds or roles. */
export function taskCardKey({ display_key, code, round, card_role }: Partial<TaskCard>): string {
  const key = display_key?.trim()
  return (
    key || `${code || 'unknown'}:round:${Math.max(1, Number(round) || 1)}:${card_role || 'task'}`
  )
}

export function wholeCount(value: unknown): number {
  const number = Number(value)
  return Number.isFinite(number) && number > 0 ? Math.floor(number) : 0
}

/** True if the user checked in on several days in a row, but has missed at least one since. */
export const isStreakBroken = (card?: TaskCard): boolean =>
  card?.action_type === CHECK_IN_ACTION &&
  card.streak_broken === true &&
  wholeCount(card.previous_streak) > 0 &&
  wholeCount(card.missed_days) > 0

export interface TaskScope {
  experiment?: TaskExperiment | null
  audience?: TaskAudience | null
}

/** Common fields of all events about tasks. */
export function buildTaskAnalyticsContext({ experiment, audience }: TaskScope, card?: TaskCard) {
  return {
    experiment_id: experiment?.experiment_id ?? null,
    experiment_key: experiment?.experiment_key || '',
    experiment_variant: experiment?.experiment_variant || 'not_enrolled',
    experiment_group: experiment?.experiment_group || '',
    audience_type: card?.audience_type || '',
    membership_state: audience?.membership_state || '',
    account_age_day: audience?.account_age_day ?? experiment?.account_age_day ?? null,
    task_code: card?.code || '',
    task_version: card?.task_version ?? null,
    task_round: card?.round ?? null,
    task_card_role: card?.card_role || 'task',
    category: card?.category || '',
    action_type: card?.action_type || '',
  }
}
