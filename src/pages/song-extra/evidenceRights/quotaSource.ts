/*
 * Maps the source type stored with some credits to the key of a translated label. The lookup falls
 * back to a general label, so an unknown type still gets a text.
 */
import type { PlainMessageKey } from '@/locales/translate'

/**
 * Both subscription types share one label, so the user sees no difference between them.
 */
const sources: Record<string, PlainMessageKey> = {
  admin_gift: 'song_extra.evidence_rights.source_admin',
  app_welcome_gift: 'song_extra.evidence_rights.source_welcome',
  campaign_bonus: 'song_extra.evidence_rights.source_campaign',
  purchase: 'song_extra.evidence_rights.source_purchase',
  redemption: 'song_extra.evidence_rights.source_redemption',
  subscription_backfill: 'song_extra.evidence_rights.source_membership',
  subscription_monthly: 'song_extra.evidence_rights.source_membership',
  task_reward: 'song_extra.evidence_rights.source_task',
}

/** Returns the key of the text that names a source of credits. */
export const evidenceQuotaSourceKey = (sourceType: string): PlainMessageKey =>
  sources[sourceType] ?? 'song_extra.evidence_rights.source_other'
