/** The house's own ads. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'

const SECONDS_VALID = 60

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/ads/resolve', async (context) => {
    const fields = await bodyOf(context)
    const song = [...local.world.songs.values()].find(({ cover }) => cover.scene === 'lanterns')
    // The launch ad covers the first screen for seconds, so it only comes when a rule asks for it.
    const codes = fields
      .list('slot_codes')
      .map(String)
      .filter((code) => song && code !== 'app_launch')
    const slots = codes.map((code) => [
      code,
      {
        render_type: code === 'discover_feed' ? 'feed_card' : 'banner',
        ttl_seconds: SECONDS_VALID,
        display: { duration_seconds: 5, autoplay: true, interval_ms: 4000, show_indicator: true },
        items: [
          {
            decision_id: `${code}-${local.now()}`,
            slot_code: code,
            terminal: 'app',
            config_terminal: 'app',
            delivery_id: 'song-week',
            creative_id: 'moon',
            banner_id: '',
            position: 5,
            title: 'Write one for the moon',
            tags: ['midautumn', 'family'],
            show_ad_label: true,
            display_user: {
              nickname: 'QOVA Studio',
              avatar_url: local.world.users.get(song!.userId)?.avatarUrl,
            },
            asset: {
              image_url: song!.coverUrl,
              alt: 'Two lanterns in the evening',
              width: 800,
              height: 800,
              badge_text: 'Song week',
              badge_style: 'prominent',
            },
            action: { type: 'internal', url: `qova://song/player?id=${song!.id}`, app_id: '' },
          },
        ],
      },
    ])
    return answer(context, { slots: Object.fromEntries(slots) })
  })
  return routes
})
