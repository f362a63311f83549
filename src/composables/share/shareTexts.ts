/** Texts of a shared song: its card's title, and its place in the chart. */
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import type { ShareRanking } from '../works/songStanding'

const TITLE_LENGTH = 16
const NAME_LENGTH = 10

/** Shortens by characters, so that no emoji is cut in half. */
function shorten(text: string, length: number): string {
  // Spreading splits by code points, whereas `text.length` counts "🎵" as two units and a plain
  // slice could halve it.
  const characters = [...text]
  // The ellipsis comes on top of the limit, so a shortened title has 17 characters.
  return characters.length > length ? `${characters.slice(0, length).join('')}…` : text
}

/**
 * Missing ranks need no check of their own: undefined becomes NaN and null becomes 0, and both
 * fall outside 1 to 100.
 */
const isRanked = (rank?: number | null): rank is number => Number(rank) >= 1 && Number(rank) <= 100

export function buildSongShareTitle(song: ClientSong, ranking?: ShareRanking | null): string {
  // `||` rather than `??`, so that an empty nickname also gets the general word.
  const value1 = shorten(song.creator?.nickname || translate('common.musician'), NAME_LENGTH)
  const title = song.title || translate('ui.wechat_share_experiment.this_song')
  const value2 = shorten(title, TITLE_LENGTH)
  return isRanked(ranking?.rank)
    ? translate('ui.wechat_share_experiment.musician_released_no_on_this_week', {
        value1,
        value2,
        value3: ranking.rank,
      })
    : translate('ui.wechat_share_experiment.musician_released_his_personal_work_qova', {
        value1,
        value2,
      })
}

/**
 * The first match decides: a rank from 1 to 100, then a known distance, then a positive wave
 * value. The last three states share one title.
 */
export function buildChartRankShareText(ranking?: ShareRanking | null) {
  if (isRanked(ranking?.rank)) {
    const title = translate('ui.wechat_share_experiment.no_on_this_week_s_sheaf', {
      value1: ranking.rank,
    })
    return { state: 'ranked', title } as const
  }
  const title = translate('profile.badges.not_on_the_list')
  const distance = ranking?.distanceToTop100
  // A distance of 0 still counts as known, so a plain truth test would be wrong here.
  if (distance !== undefined && distance !== null) {
    return { state: 'distance_available', title } as const
  }
  return { state: Number(ranking?.waveValue) > 0 ? 'wave_only' : 'no_ranking_data', title } as const
}
