/** The weekly chart, its rules, and where a song stands on it. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { bodyOf, queryOf } from '../fields'
import { userOf } from '../local'
import { chart, standingOf } from '../world/ranking'
import { hasBlocked } from '../world/views'
import { texts } from '../texts'

/**
 * The same rules in English, Chinese, German and Arabic, in the order in which texts takes them.
 * Amounts and conditions are repeated in each version, so a change has to be made four times. The
 * text is for display: the routes below take no number from it.
 */
const chartRules = texts(
  `## How the chart works

### What counts

Likes, full plays, comments and shares of **one week** make a song’s waves.

### When it starts anew

Every Monday at midnight (UTC+8). Only public songs take part.

## Rewards

### TOP 1

**1000 credits** and the first page of Discover for a week.

### TOP 2

**600 credits** and a year of being asked about it.

### TOP 3

**300 credits**.

### TOP 4-10

**100 credits** each.

## Fair play

1. **Bought waves** Plays and likes by machines are taken off, and so is the song.
2. **Other people’s songs** A song that isn’t its author’s own leaves the chart.
3. **Second thoughts** A song that is deleted or made private keeps its place, and loses its reward.

QOVA decides in cases of doubt, and says why.`,
  `## 榜单规则

### 计算方式

**一周内**的点赞、完整播放、评论和分享，都会成为歌曲的音粒。

### 更新时间

每周一零点（UTC+8）重新开始，仅公开歌曲参与。

## 奖励

### TOP 1

**1000 积分**，并在发现页首页展示一周。

### TOP 2

**600 积分**，以及被追问一整年的待遇。

### TOP 3

**300 积分**。

### TOP 4-10

各 **100 积分**。

## 违规与声明

1. **刷量** 机器产生的播放和点赞会被扣除，歌曲也会下榜。
2. **他人作品** 非作者本人的歌曲将退出榜单。
3. **改变主意** 删除或设为私密的歌曲保留名次，但失去奖励。

如有争议，由 QOVA 裁定并说明理由。`,
  `## So funktionieren die Charts

### Was zählt

Likes, ganz gehörte Lieder, Kommentare und geteilte Links **einer Woche** machen die Wellen eines Liedes.

### Wann es neu losgeht

Jeden Montag um Mitternacht (UTC+8). Nur öffentliche Lieder nehmen teil.

## Belohnungen

### TOP 1

**1000 Credits** und eine Woche auf der ersten Seite von Entdecken.

### TOP 2

**600 Credits** und ein Jahr lang Fragen dazu.

### TOP 3

**300 Credits**.

### TOP 4-10

Je **100 Credits**.

## Fair bleiben

1. **Gekaufte Wellen** Wiedergaben und Likes von Maschinen werden abgezogen, und das Lied fliegt raus.
2. **Fremde Lieder** Was nicht von dir ist, verlässt die Charts.
3. **Doch anders überlegt** Ein gelöschtes oder privates Lied behält seinen Platz und verliert die Belohnung.

Im Zweifel entscheidet QOVA und sagt, warum.`,
  `## كيف تعمل القائمة

### ما الذي يُحتسب

الإعجابات والاستماع الكامل والتعليقات والمشاركات خلال **أسبوع واحد** تصنع موجات الأغنية.

### متى تبدأ من جديد

كل يوم اثنين عند منتصف الليل (UTC+8). تشارك الأغاني العامة فقط.

## المكافآت

### TOP 1

**1000 من الأرصدة** والصفحة الأولى من «اكتشف» لمدة أسبوع.

### TOP 2

**600 من الأرصدة** وسنة من الأسئلة عنها.

### TOP 3

**300 من الأرصدة**.

### TOP 4-10

**100 من الأرصدة** لكل منها.

## اللعب النظيف

1. **موجات مشتراة** يُخصم الاستماع والإعجاب الآلي، وتُزال الأغنية.
2. **أغاني الآخرين** الأغنية التي ليست لصاحبها تغادر القائمة.
3. **تراجع** الأغنية المحذوفة أو الخاصة تحتفظ بمكانها وتفقد مكافأتها.

عند الشك تقرر QOVA وتوضح السبب.`,
)

/**
 * These routes read the world and change nothing in it. The ranks come from chart and standingOf;
 * the code here compares two weeks, hides blocked authors and cuts out the page asked for.
 */
export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/songs/ranking/week', (context) => {
    const query = queryOf(context)
    // Counts weeks backwards: a greater offset is an earlier week, which is why week + 1 below
    // stands for the week before.
    const week = query.number('week_offset')
    const viewer = userOf(local, context)
    // Songs are taken out after the ranking, so the others keep their ranks: if the viewer blocked
    // the author at rank 2, the list reads 1, 3, 4. The total counts what is left after this
    // filter.
    const places = chart(local.world, week).filter(({ song }) => !hasBlocked(viewer, song.userId))
    // Uses the song objects themselves as keys, so a lookup succeeds only if both calls to chart
    // hand out the same objects. Blocks aren't applied here, and needn't be, since only songs left
    // in places are looked up.
    const before = new Map(chart(local.world, week + 1).map(({ song, rank }) => [song, rank]))
    const offset = query.number('offset')
    // The page is cut after the filter, so hidden songs don't shorten it. An offset past the end
    // gives an empty ranking with the total unchanged.
    return answer(context, {
      ranking: places.slice(offset, offset + query.number('limit', 100)).map((place) => {
        // Null means the song wasn't on the chart the week before.
        const lastRank = before.get(place.song) ?? null
        // A better place has a smaller number, hence last minus current: from 5 to 2 gives 3, 'up'
        // by 3; from 2 to 5 gives -3, 'down' by 3. A newcomer gets 0 and so 'same', and can be
        // told from an unmoved song by its last_week_rank of null.
        const rise = lastRank === null ? 0 : lastRank - place.rank
        return {
          song_id: place.song.id,
          wave_value: place.heat,
          rank: place.rank,
          trend: rise > 0 ? 'up' : rise < 0 ? 'down' : 'same',
          trend_value: Math.abs(rise),
          last_week_rank: lastRank,
        }
      }),
      total: places.length,
      week_offset: week,
    })
  })

  // The date is a constant. It has to be changed by hand together with chartRules.
  routes.get('/songs/ranking/config', (context) =>
    answer(context, { rules: { content: chartRules, updated_at: '2026-01-05 00:00:00' } }),
  )

  routes.post('/songs/batch-ranking', async (context) => {
    const fields = await bodyOf(context)
    const week = fields.number('week_offset')
    // Unknown songs and songs that aren't public yield an empty list, which flatMap removes, so
    // the answer can hold fewer songs than were asked for and gives no reason.
    const entries = fields.ids('song_ids').flatMap((id) => {
      const song = local.world.songs.get(id)
      return song?.isPublic ? [[id, standingOf(local.world, song, week)]] : []
    })
    // Keyed by song id, so an id sent twice ends up as one entry.
    return answer(context, Object.fromEntries(entries))
  })
  return routes
})
