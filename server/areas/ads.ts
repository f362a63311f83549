/** QOVA's own ads. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf } from '../fields'
import type { Song } from '../world/types'
import { personNamed } from '../world/world'
import { type Text, texts } from '../texts'

/**
 * Goes out as ttl_seconds with every slot in the answer, whatever the slot's code.
 */
const SECONDS_VALID = 60

/**
 * The asset is square, 800 by 800, and wide() replaces both numbers for its own slot. The name
 * becomes part of the file name, so 'moon' gives ad-moon.svg.
 */
const picture = (name: string) => ({
  image_url: `https://media.qova.example/banners/ad-${name}.svg`,
  width: 800,
  height: 800,
  badge_text: texts('Song week', '歌曲周', 'Liederwoche', 'أسبوع الأغنية'),
  badge_style: 'prominent',
})

const writeForMoon = texts(
  'Write one for the moon',
  '为月亮写一首',
  'Schreib eines für den Mond',
  'اكتب واحدة للقمر',
)
const wayHome = texts(
  'A song for the way home',
  '一首回家路上的歌',
  'Ein Lied für den Heimweg',
  'أغنية لطريق العودة',
)

const playerOf = (song: Song) => ({
  type: 'internal',
  url: `qova://song/player?id=${song.id}`,
  app_id: '',
})

export default area(API, (local) => {
  const routes = new Hono()

  routes.post('/ads/resolve', async (context) => {
    const fields = await bodyOf(context)
    // Ads pick their song from this list by index, in the order of the world's song map. The feed
    // reaches index 5, so at least six public songs have to exist; index 0 is not used.
    const songs = [...local.world.songs.values()].filter(({ isPublic }) => isPublic)
    const studio = personNamed(local.world, 'studio')
    // The position does two jobs: it is the ad's place in the slot and the index of the song that
    // it opens. In 'mine_banner', position 2 gives the delivery_id song-week-2 and opens songs[2].
    const ad = (slot_code: string, position: number, title: Text, name: string) => ({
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
    const banner = (id: string, title: Text, tags: string[], song: Song) => ({
      id,
      title,
      tags,
      asset: picture(id),
      action: playerOf(song),
    })
    // The card at position 1 carries its own title and picture as well as three banners, each with
    // its own song; the card at position 5 has no banners.
    const feed = () => [
      {
        ...ad('discover_feed', 1, writeForMoon, 'moon'),
        banners: [
          banner('moon', writeForMoon, ['midautumn', 'family'], songs[1]!),
          banner('road', wayHome, ['road', 'travel'], songs[2]!),
          banner(
            'tide',
            texts('What the sea kept', '大海留住的', 'Was das Meer behielt', 'ما احتفظ به البحر'),
            ['sea'],
            songs[3]!,
          ),
        ],
      },
      ad(
        'discover_feed',
        5,
        texts('Songs by the fire', '篝火旁的歌', 'Lieder am Feuer', 'أغانٍ قرب النار'),
        'tent',
      ),
    ]
    // The new size has to come after the spread, or the 800 by 800 from picture() would win. For
    // 'moon' the image is ad-moon-wide.svg at 900 by 300, while creative_id stays 'moon'.
    const wide = (item: ReturnType<typeof ad>, name: string) => ({
      ...item,
      asset: { ...picture(`${name}-wide`), width: 900, height: 300 },
    })
    const mine = () => [
      wide(ad('mine_banner', 1, writeForMoon, 'moon'), 'moon'),
      wide(ad('mine_banner', 2, wayHome, 'road'), 'road'),
    ]
    // The launch ad covers the first screen for seconds, so it is only sent by a rule (`rules.ts`).
    const codes = fields
      .list('slot_codes')
      .map(String)
      .filter((code) => code !== 'app_launch')
    // A code without a branch of its own still gets an answer: one moon banner. A code sent twice
    // ends up as one entry, because Object.fromEntries keeps one value per key.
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
              : [ad(code, 1, writeForMoon, 'moon')],
        },
      ]
    })
    return answer(context, { slots: Object.fromEntries(slots) })
  })
  return routes
})
