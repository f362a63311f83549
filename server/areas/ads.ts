/** The house's own ads. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import type { Song } from '../world/types'
import { personNamed } from '../world/world'

const SECONDS_VALID = 60

const picture = (name: string) => ({
  image_url: `https://media.qova.example/banners/ad-${name}.svg`,
  width: 800,
  height: 800,
  badge_text: 'Song week',
  badge_style: 'prominent',
})

const playerOf = (song: Song) => ({
  type: 'internal',
  url: `qova://song/player?id=${song.id}`,
  app_id: '',
})

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/ads/resolve', async (context) => {
    const fields = await bodyOf(context)
    const songs = [...local.world.songs.values()].filter(({ isPublic }) => isPublic)
    const studio = personNamed(local.world, 'studio')
    const ad = (slot_code: string, position: number, title: string, name: string) => ({
      decision_id: `${slot_code}-${position}-${local.now()}`,
      slot_code,
      terminal: 'app',
      config_terminal: 'app',
      delivery_id: `song-week-${position}`,
      creative_id: name,
      banner_id: '',
      position,
      title,
      tags: ['midautumn', 'family'],
      show_ad_label: true,
      display_user: { nickname: 'QOVA Studio', avatar_url: studio.avatarUrl },
      asset: picture(name),
      action: playerOf(songs[position]!),
    })
    const banner = (id: string, title: string, tags: string[], song: Song) => ({
      id,
      title,
      tags,
      asset: picture(id),
      action: playerOf(song),
    })
    const feed = () => [
      {
        ...ad('discover_feed', 1, 'Write one for the moon', 'moon'),
        banners: [
          banner('moon', 'Write one for the moon', ['midautumn', 'family'], songs[1]!),
          banner('road', 'A song for the way home', ['road', 'travel'], songs[2]!),
          banner('tide', 'What the sea kept', ['sea'], songs[3]!),
        ],
      },
      ad('discover_feed', 5, 'Songs by the fire', 'tent'),
    ]
    const wide = (item: ReturnType<typeof ad>, name: string) => ({
      ...item,
      asset: { ...picture(`${name}-wide`), width: 900, height: 300 },
    })
    const mine = () => [
      wide(ad('mine_banner', 1, 'Write one for the moon', 'moon'), 'moon'),
      wide(ad('mine_banner', 2, 'A song for the way home', 'road'), 'road'),
    ]
    // The launch ad covers the first screen for seconds, so it only comes when a rule asks for it.
    const codes = fields
      .list('slot_codes')
      .map(String)
      .filter((code) => code !== 'app_launch')
    const slots = codes.map((code) => {
      const isFeed = code === 'discover_feed'
      return [
        code,
        {
          render_type: isFeed ? 'feed_card' : 'banner',
          ttl_seconds: SECONDS_VALID,
          display: { duration_seconds: 5, autoplay: true, interval_ms: 4000, show_indicator: true },
          items: isFeed
            ? feed()
            : code === 'mine_banner'
              ? mine()
              : [ad(code, 1, 'Write one for the moon', 'moon')],
        },
      ]
    })
    return answer(context, { slots: Object.fromEntries(slots) })
  })
  return routes
})
