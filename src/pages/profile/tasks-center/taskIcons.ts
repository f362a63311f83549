/*
 * Picks the icon of a task's card by its action type. One kind of task is told apart by its
 * destination first, and types without an entry get a general icon.
 */
import type { Component } from 'vue'
import {
  BookmarkPlus,
  CircleCheck,
  Crown,
  Headphones,
  Heart,
  ListChecks,
  MessageCircle,
  MessageSquareHeart,
  Send,
  Share2,
  ShieldCheck,
  Sparkles,
  UserPlus,
  UsersRound,
  WandSparkles,
} from '@lucide/vue'
import type { TaskCard } from '@/utils/tasks'

/**
 * The undefined in the type makes callers handle types that have no entry.
 */
const icons: Record<string, Component | undefined> = {
  daily_login: Sparkles,
  song_play_qualified: Headphones,
  song_liked: Heart,
  comment_created: MessageCircle,
  qualified_comment_created: MessageCircle,
  social_interaction: MessageSquareHeart,
  playlist_song_added: BookmarkPlus,
  song_shared: Share2,
  share_effective: Send,
  creator_followed: UserPlus,
  song_created: WandSparkles,
  creation_streak_day: WandSparkles,
  song_published: WandSparkles,
  task_center_checkin_day: CircleCheck,
  active_day: CircleCheck,
  membership_paid: Crown,
  evidence_paid: ShieldCheck,
  invite_placeholder: UsersRound,
}

export function taskIcon({ action_type, destination }: TaskCard): Component {
  // Dwelling on a page says nothing about its subject, so the destination decides. Other dwell
  // tasks fall through to the table, which has no entry for them, and get ListChecks.
  if (action_type === 'page_dwell' && destination?.code === 'evidence') return ShieldCheck
  return icons[action_type] ?? ListChecks
}
