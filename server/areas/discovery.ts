/** Browsing: categories, tags, and songs that QOVA promotes. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { queryOf } from '../fields'
import { userOf } from '../local'
import { sendSongs, songsFor, sorted } from '../songsInLists'
import type { Song } from '../world/types'
import { songWithScene } from '../world/world'
import { type Text, texts } from '../texts'

/** The category with every public song. */
const EVERYTHING = 'new'

/**
 * Pairs of a tag and its label, in the order the app receives them. The app sends the tag back to
 * the category route, where hasTag compares it with lower-case text, so tags here have to be in
 * lower case.
 */
const categories = [
  [EVERYTHING, texts('New', '最新', 'Neu', 'جديد')],
  ['folk', texts('Folk', '民谣', 'Folk', 'فولك')],
  ['lofi', texts('Lo-fi', 'Lo-fi', 'Lo-Fi', 'لو-فاي')],
  ['bossa', texts('Bossa nova', '巴萨诺瓦', 'Bossa Nova', 'بوسا نوفا')],
  ['indie', texts('Indie', '独立', 'Indie', 'إندي')],
  ['ballad', texts('Ballads', '抒情', 'Balladen', 'بالاد')],
  ['city', texts('City pop', '城市流行', 'City-Pop', 'سيتي بوب')],
  ['house', texts('House', '浩室', 'House', 'هاوس')],
  ['instrumental', texts('No words', '纯音乐', 'Ohne Worte', 'بلا كلمات')],
] as const

/**
 * Matches a tag against the song's style and its own tags. One leading # and the case of the
 * wanted tag are ignored, so "#Folk" finds the style "folk". The style itself is compared as it
 * stands, while the song's tags are put in lower case first.
 */
function hasTag(song: Song, tag: string): boolean {
  const wanted = tag.replace(/^#/, '').toLowerCase()
  if (wanted === EVERYTHING || song.style === wanted) return true
  return song.tags.some((own) => own.toLowerCase() === wanted)
}

export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/discovery/categories', (context) =>
    answer(
      context,
      categories.map(([tag, label]) => ({ id: `tag_${tag}`, tag, label })),
    ),
  )

  // Both addresses share one handler, so browsing a category and searching for a tag give the same
  // songs for the same query.
  for (const path of ['/discovery/category', '/search/tag']) {
    routes.get(path, (context) => {
      const query = queryOf(context)
      const tag = query.text('tag')
      // Private songs are left out even for their owner. Without a tag, every public song among
      // those for this user stays in.
      const found = songsFor(local, userOf(local, context)).filter(
        (song) => song.isPublic && (!tag || hasTag(song, tag)),
      )
      // The default order is by plays. By date, it would look the same as "new".
      const sort = query.text('sort') === 'default' ? 'plays' : query.text('sort')
      return sendSongs(local, context, sorted(found, sort))
    })
  }

  // Runs on each request, so the second card shows the title and cover that its song has at that
  // moment.
  const promotions = () => {
    const song = songWithScene(local.world, 'lighthouse')
    // Fills in what the cards have in common; likes are fixed at zero and not counted from the
    // song.
    const card = (
      id: string,
      title: Text | string,
      coverUrl: string,
      promoUrl: string,
      tags: (Text | string)[],
    ) => ({
      id,
      title,
      coverUrl,
      promoUrl,
      isPromo: true,
      isLiked: false,
      tags,
      user: { name: 'QOVA', avatarUrl: '' },
      likes: 0,
    })
    return [
      card(
        'chart-week',
        texts(
          'This week’s chart is open',
          '本周榜单已开启',
          'Die Charts der Woche sind eröffnet',
          'قائمة هذا الأسبوع مفتوحة',
        ),
        'https://media.qova.example/banners/chart-week.svg',
        '/pages/rank/rank?source=discovery',
        ['chart', 'weekly'],
      ),
      card('song-of-the-day', song.title, song.coverUrl, `/pages/song/detail?id=${song.id}`, [
        texts('song of the day', '今日之歌', 'Lied des Tages', 'أغنية اليوم'),
      ]),
    ]
  }
  routes.get('/promotions/active', (context) => answer(context, promotions()))
  return routes
})
