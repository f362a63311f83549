/** Messages for the server's reasons to refuse a video. */
import {
  membershipGateText,
  showMembershipGate,
  tierLevelLabel,
} from '@/composables/membership/membershipGate'
import type { PlainMessageKey } from '@/locales/translate'
import type { VideoCardOptions } from '@/services/songVideos'

/**
 * The keys are the server's error keys. Several share a message where the user has to do the same
 * thing. Keys not listed get the general message of `videoRefusalText`.
 */
const texts: Record<string, PlainMessageKey> = {
  VIDEO_TASK_IN_PROGRESS: 'song_extra.video_gen.other_task_running',
  NEED_VIP: 'song_extra.video_gen.membership_update_required',
  NEED_TIER_UPGRADE: 'song_extra.video_gen.membership_update_required',
  VIDEO_FULL_OWNER_ONLY: 'song_extra.video_gen.full_video_author_only',
  VIDEO_FULL_TOO_LONG: 'song_extra.video_gen.the_song_is_long_please_select',
  VIDEO_CLIP_TOO_LONG: 'song_extra.video_gen.clip_selection_invalid',
  VIDEO_RANGE_INVALID: 'song_extra.video_gen.clip_selection_invalid',
  VIDEO_FEATURE_DISABLED: 'song_extra.video_gen.maintenance',
}

export const videoRefusalText = (errorKey: string): PlainMessageKey =>
  texts[errorKey] ?? 'song_extra.video_gen.generation_incomplete'

/**
 * Both keys also share one message in `texts`. A new membership key has to be added in both
 * places.
 */
export const needsMembership = (errorKey: string): boolean =>
  errorKey === 'NEED_VIP' || errorKey === 'NEED_TIER_UPGRADE'

/**
 * Kept apart from `texts` because the same key can need other words here: VIDEO_FEATURE_DISABLED
 * speaks of maintenance there, but of the complete song video here.
 */
const closedTexts: Record<string, PlainMessageKey> = {
  VIDEO_FEATURE_DISABLED: 'song_extra.video_gen.the_complete_song_video_is_not',
  FEATURE_DISABLED: 'song_extra.video_gen.the_complete_song_video_is_not',
  VIDEO_FULL_TOO_LONG: 'song_extra.video_gen.the_song_is_long_please_select',
  VIDEO_FULL_OWNER_ONLY: 'song_extra.video_gen.complete_songs_can_only_be_generated',
}

/** Returns the reason why the whole song can't be chosen. */
export const fullVideoClosedText = (reason: string): PlainMessageKey =>
  closedTexts[reason] ?? 'song_extra.video_gen.the_complete_song_video_cannot_be'

export function showFullVideoGate(options: VideoCardOptions | undefined): void {
  // Without options or their `full` part, the gate assumes level 0 and asks for level 1. The
  // required level is used for both the label and the target, so the text and the offered tier
  // agree.
  const { currentTierLevel = 0, requiredTierLevel = 1 } = options?.full ?? {}
  showMembershipGate({
    text: membershipGateText(currentTierLevel, tierLevelLabel(requiredTierLevel), 'full_video'),
    entry: 'video_generation',
    trigger: 'full_video_access',
    targetTierLevel: requiredTierLevel,
    copyId: 'full_video_tier_v1',
  })
}
