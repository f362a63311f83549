/** The global configuration, the state of the service, and the caller's address. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { phoneRegions } from '../phones'
import { tiers } from '../world/membership'

/**
 * Levels count from 1 and tiers from 0, so level 1 takes its name from tiers[0] and level 3 from
 * tiers[2]. A level without a tier would throw as soon as this module loads. A cost of 0 still
 * leaves require_vip set.
 */
const feature = (credit_cost: number, min_tier_level: number) => ({
  enabled: true,
  require_vip: true,
  credit_cost,
  min_tier_level,
  min_tier_name: tiers[min_tier_level - 1]!.name,
})

/**
 * One shared object, sent as it is to every caller, so a change to it at run time would show in
 * all later answers. Some numbers depend on each other and are kept in step by hand: 15 creations
 * at 20 credits make the total_credit of 300, and at 2 songs each the 30 creatable_songs.
 */
export const globalConfig = {
  hideBottomNav: 0,
  sms_phone_regions: phoneRegions,
  vip_features: {
    mp3_download: feature(0, 1),
    wav_download: feature(0, 1),
    midi_download: feature(50, 1),
    stem_two: feature(50, 1),
    stem_full: feature(200, 3),
    music_transcription: feature(300, 3),
    custom_voice: {
      ...feature(50, 1),
      member_free: false,
      generation_extra_credit_cost: 10,
      source_song_max_age_hours: 6,
      beta_badge_enabled: true,
      beta_badge_text: 'Beta',
      beta_badge_tone: 'brand',
    },
  },
  disable_social_features: false,
  wechat_note_share: { enabled: true, min_sdk: '3.16.1' },
  wechat_song_share_experiment: {
    enabled: true,
    shadow_mode: false,
    control_percent: 0,
    assigned_variant: 'create_nudge',
    assignment_unit_id: 'unit_local_1',
    invite_login_modal_delay_ms: 60_000,
  },
  invite_registration_rewards: {
    credit_per_creation: 20,
    songs_per_creation: 2,
    registration_reward_credit: 50,
    daily_task_reward_credit: 50,
    invitee_reward_credit: 200,
    inviter_reward_credit: 200,
    total_credit: 300,
    creations_count: 15,
    creatable_songs: 30,
  },
  voice_input: { enabled: true, transport: 'realtime_websocket_v2' },
  minor_mode_runtime: {
    enabled: true,
    android_app_enabled: true,
    ios_app_enabled: false,
    mp_enabled: false,
  },
  lyrics_editor_enabled: true,
  manual_aigc_cover_enabled: true,
  manual_aigc_cover_platforms: { ios_app: true, android_app: true },
  app_webview_auth: {
    enabled: true,
    sites: [{ origin: 'https://www.qova.example', adapter: 'qova-h5-v1' }],
  },
}

/**
 * Takes no local, since each answer is a constant: it depends on neither the user nor the world,
 * and guests get it as well.
 */
export default area(API, () => {
  const routes = new Hono()
  routes.get('/config/global', (context) => answer(context, globalConfig))
  routes.get('/config/service-degradation', (context) =>
    answer(context, { degraded: false, level: 0, title: '', content: '' }),
  )
  routes.get('/config/chat-song-download-entry', (context) =>
    answer(context, { enabled: true, show_action_labels: true }),
  )
  // An address reserved for documentation: the app refuses to count shares from a loopback address.
  routes.get('/config/client-ip', (context) => answer(context, { client_ip: '203.0.113.7' }))
  return routes
})
