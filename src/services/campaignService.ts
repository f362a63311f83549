/** The offers that the server places into named spots of the app. */
import type { CampaignDestination } from '@/utils/campaignDestination'
import { apiClient } from './base/apiClient'

export type CampaignScene = 'home_popup' | 'chat_top' | 'evidence_widget' | 'membership_widget'

export interface CampaignState {
  status?: string
  /** The time left when the answer was sent. */
  remaining_seconds?: number
  has_started?: boolean
  expires_at?: string
}

/** Looks of an entry, or of the dialog behind it. */
export interface CampaignLook {
  image_mobile?: string
  /** For wide screens. */
  image_pc?: string
  /** "#7567ff" */
  accent_color?: string
  title?: string
  subtitle?: string
  cta_text?: string
}

export interface CampaignSlot {
  campaign_code?: string
  campaign_name?: string
  /** Identifies what the server has stored about this user and the campaign. Sent back with each event. */
  state_id?: number | string
  target_tier_code?: string
  /** "year_card" if missing: an offer of a membership. */
  purpose?: string
  reward?: { evidence_quota?: number; label?: string }
  state?: CampaignState
  entry?: CampaignLook
  /** The dialog on the membership page. */
  modal?: CampaignLook & { bullets?: string[]; close_text?: string }
  /** Changes that the offer makes to the texts of its plan. */
  member_benefit_override?: {
    /** Replaces the benefit that contains `match`. */
    text?: string
    match?: string
    /** Replaces the text for `tiers` in the comparison of plans. */
    comparison_text?: string
    tiers?: string[]
  }
  /** "hard": the offer goes when its time is up. */
  countdown_mode?: string
  landing?: CampaignDestination
  /** The destination of older campaigns. */
  legacy_source?: { promoUrl?: string }
}

export interface CampaignEntries {
  slots?: Partial<Record<CampaignScene, CampaignSlot | null>>
  popup_queue?: { commercial_priority?: number }
}

/** Limits the campaigns from which the server chooses. */
export type CampaignSelection =
  | { skip_codes: string[] }
  | { after_code?: string; /** Asks for the campaign after `after_code`. */ advance: boolean }

export type CampaignTouch = 'impression' | 'click' | 'dismiss' | 'popup_show'

const CAMPAIGNS = '/serv/api/v1/commercial-campaigns'

export const campaignService = {
  getEntries: (
    scenes: CampaignScene[],
    selection: Partial<Record<CampaignScene, CampaignSelection>>,
  ) =>
    apiClient.get<CampaignEntries>(`${CAMPAIGNS}/entries`, {
      scenes: scenes.join(','),
      selection: JSON.stringify(selection),
    }),

  getSlots: (scenes: CampaignScene[]) =>
    apiClient.get<CampaignEntries>(`${CAMPAIGNS}/slots`, { scenes: scenes.join(',') }),

  touch: (code: string, event_type: CampaignTouch, scene: CampaignScene, payload: object = {}) =>
    apiClient.post<{ slot?: CampaignSlot; membership_slot?: CampaignSlot }>(
      `${CAMPAIGNS}/${encodeURIComponent(code)}/touch`,
      {
        event_type,
        scene,
        payload,
      },
    ),
}
