/** The offers that the server places into named spots of the app. */
import type { CampaignDestination } from '@/utils/campaignDestination'
import { apiClient } from './base/apiClient'

export type CampaignScene = 'home_popup' | 'chat_top' | 'evidence_widget' | 'membership_widget'

export interface CampaignState {
  status?: string
  /** At the moment of the answer. */
  remaining_seconds?: number
  has_started?: boolean
  expires_at?: string
}

export interface CampaignSlot {
  campaign_code?: string
  campaign_name?: string
  /** Of this user in the campaign; goes back with what they do. */
  state_id?: number | string
  target_tier_code?: string
  /** Absent: a membership offer, "year_card". */
  purpose?: string
  reward?: { evidence_quota?: number; label?: string }
  state?: CampaignState
  entry?: {
    image_mobile?: string
    /** For wide screens. */
    image_pc?: string
    accent_color?: string
    title?: string
    subtitle?: string
    cta_text?: string
  }
  /** "hard": the offer goes when its time is up. */
  countdown_mode?: string
  landing?: CampaignDestination
  /** Where older campaigns lead. */
  legacy_source?: { promoUrl?: string }
}

export interface CampaignEntries {
  slots?: Partial<Record<CampaignScene, CampaignSlot | null>>
  popup_queue?: { commercial_priority?: number }
}

/** What the server should choose from. */
export type CampaignSelection =
  | { skip_codes: string[] }
  | { after_code?: string; /** The campaign after that one. */ advance: boolean }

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
    apiClient.post<{ slot?: CampaignSlot }>(`${CAMPAIGNS}/${encodeURIComponent(code)}/touch`, {
      event_type,
      scene,
      payload,
    }),
}
