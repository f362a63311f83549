/** The server's decision on which ads to show, and where. */

export interface AdAction {
  type?: 'none' | 'internal' | 'mini_program' | 'external'
  url?: string
  app_id?: string
}

export interface AdAsset {
  image_url: string
  alt?: string
  width?: number
  height?: number
  badge_text?: string
  badge_style?: string
}

/** Shared by an ad and each of its banners. */
interface AdContent {
  title?: string
  tags?: string[]
  show_ad_label?: boolean
  display_user?: { nickname?: string; avatar_url?: string }
  asset: AdAsset
  action: AdAction
}

export interface AdBanner extends AdContent {
  id: string
}

export interface AdItem extends AdContent {
  decision_id: string
  /** The decision on the ad that a banner belongs to. */
  ad_decision_id?: string
  slot_code?: string
  terminal?: string
  config_terminal?: string
  delivery_id?: string
  creative_id?: string
  banner_id?: string
  /** The position in a feed, from 1. */
  position?: number
  banners?: AdBanner[]
  /** Seconds since 1970, copied from the ad's slot. */
  valid_until?: number
}

export interface AdSlot {
  render_type: string
  items: AdItem[]
  ttl_seconds: number
  display?: {
    duration_seconds?: number
    autoplay?: boolean
    interval_ms?: number
    show_indicator?: boolean
  }
  /** Seconds since 1970: nothing of the slot is shown later. */
  valid_until: number
}
