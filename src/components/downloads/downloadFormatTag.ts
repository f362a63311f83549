import { tierLevelLabel } from '@/composables/membership/membershipGate'
import { translate } from '@/locales/translate'
import type { VipFeature } from '@/services/configService'

/**
 * Returns the badge beside MP3 or WAV, which says what a download in this format requires. Its `tone` is for
 * `StatusBadge`.
 */
export function downloadFormatTag(
  format: 'mp3' | 'wav',
  context: {
    mp3Download: VipFeature
    wavDownload: VipFeature
    isVip: boolean
    /** True if the song has a proof of creation. */
    hasEvidenceRecord: boolean
    /** True if the page asks for a proof before downloads that are for members only. */
    shouldPromptEvidence: boolean
  },
): { text: string; tone: 'brand' | 'gold' | 'plain' } {
  const rule = format === 'wav' ? context.wavDownload : context.mp3Download
  if (context.hasEvidenceRecord) {
    return { text: translate('song.download.proof_registered'), tone: 'brand' }
  }
  if (!rule.require_vip) return { text: translate('song.download.free_for_now'), tone: 'plain' }
  if (context.shouldPromptEvidence && !context.isVip) {
    return { text: translate('song.download.proof_required'), tone: 'brand' }
  }
  return { text: tierLevelLabel(rule.min_tier_level) || 'VIP', tone: 'gold' }
}
