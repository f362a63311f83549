/** Options of the quick creation page: styles to choose, and recordings to use as a reference. */
import { Hono } from 'hono'
import { sounds } from '../agent/sounds'
import { answer } from '../answers'
import { API, area } from '../area'
import { pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import { mediaItemsOf } from '../mediaItems'
import { audioUrl, songsOf } from '../world/views'

/**
 * Builds one choice of the page. The prompt is the English label in lower case, so "Acoustic
 * guitar" gives "acoustic guitar".
 */
const option = (id: string, label_en: string, label_zh: string) => ({
  id,
  label_en,
  label_zh,
  prompt_en: label_en.toLowerCase(),
})

/**
 * Each sound becomes a style with its key as the id and the third word of each language's list as
 * the label. A sound with fewer than three English words would fail here while the module loads,
 * because the missing label has no toLowerCase.
 */
const styleOptions = Object.entries(sounds).map(([name, { words }]) =>
  option(name, words.en[2]!, words.zh[2]!),
)
const moods = [
  option('warm', 'Warm', '温暖'),
  option('bright', 'Bright', '明亮'),
  option('tender', 'Tender', '温柔'),
  option('wistful', 'Wistful', '惆怅'),
  option('calm', 'Calm', '平静'),
  option('loud', 'Loud', '热烈'),
]
const instruments = [
  option('acoustic-guitar', 'Acoustic guitar', '木吉他'),
  option('piano', 'Piano', '钢琴'),
  option('strings', 'Strings', '弦乐'),
  option('synth', 'Synth', '合成器'),
  option('brushes', 'Soft brushes', '轻柔鼓刷'),
]

export default area(API, (local) => {
  const routes = new Hono()
  routes.get('/creation/styles', (context) =>
    answer(context, {
      categories: [
        { id: 'genre', label_en: 'Genre', label_zh: '风格', options: styleOptions },
        { id: 'mood', label_en: 'Mood', label_zh: '情绪', options: moods },
        { id: 'instrument', label_en: 'Instruments', label_zh: '乐器', options: instruments },
      ],
    }),
  )
  routes.get('/creation/audio', (context) => {
    const user = requireUser(local, context)
    const query = queryOf(context)
    const search = query.text('search').toLowerCase()
    // Any kind other than "media" lists the user's songs. Both branches yield kind, id, name, url
    // and duration, so the search and the paging below work on either; only songs add a cover.
    const own =
      query.text('kind') === 'media'
        ? mediaItemsOf(local, user.id)
            .filter(({ type }) => type === 'audio')
            .map(({ id, name, url, duration }) => ({ kind: 'media', id, name, url, duration }))
        : songsOf(local.world, user).map((song) => ({
            kind: 'song',
            id: song.id,
            name: song.title,
            url: audioUrl(song),
            cover_url: song.coverUrl,
            duration: song.arrangement.duration,
          }))
    // An empty search keeps every item, because each string includes the empty one. Filtering
    // comes before paging, so the page count covers the matches only.
    const found = own.filter(({ name }) => name.toLowerCase().includes(search))
    const { list, pagination } = pageOf(found, query)
    // Page 2 of 3 has more and page 3 of 3 has not. With no matches, a total of 0 pages also gives
    // false.
    const has_more = pagination.page < pagination.total_pages
    return answer(context, { items: list, has_more })
  })
  return routes
})
