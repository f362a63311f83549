/** Texts about the place of the user's songs on the chart. */
import { computed } from 'vue'
import { translate } from '@/locales/translate'
import type { ClientSong, SongRankingData } from '@/services/songMapper'
import { formatTenThousands } from '@/utils/songCardText'
import { formatMoment } from '@/utils/time'

const TOP = 10

const finite = (value: unknown): number | undefined => {
  const number = value === null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(number) ? number : undefined
}

const wavesText = (waves: number) => formatTenThousands(waves, 'grouped')

/** Returns one short line; empty for private songs and those that aren't on the chart. */
export function chartText(ranking: SongRankingData | undefined, isPublic: boolean): string {
  if (!ranking || !isPublic) return ''
  const { rank } = ranking
  const waves = finite(ranking.wave_value) ?? 0
  if (rank && rank <= TOP) {
    const place = `${translate('profile.work.yinli_chart')} · ${translate('profile.work.rank_position', { value1: rank })}`
    return waves > 0
      ? `${place} · ♪ ${translate('profile.work.yinli_score_compact', { value1: wavesText(waves) })}`
      : place
  }
  if (waves > 0) return `♪ ${translate('profile.work.yinli_score', { value1: wavesText(waves) })}`
  const isKnown =
    rank !== null ||
    ranking.type === 'week_wave' ||
    [ranking.distance_to_rank, ranking.rank_100_wave_value].some(
      (value) => finite(value) !== undefined,
    )
  return isKnown ? translate('profile.work.yinli_chart') : ''
}

const joined = (...facts: unknown[]) => facts.filter(Boolean).join(' · ')
const versionOf = ({ generationVersion: version }: ClientSong) => version && `#${version}`

/** "#2 · folk · guitar" */
export const kindText = (song: ClientSong): string =>
  joined(versionOf(song), ...(song.recommendTags ?? []).slice(0, 3))

function differenceText(song: ClientSong, namesakes: ClientSong[]): string {
  const kind = kindText(song)
  const isAlone = namesakes.every((one) => one === song || kindText(one) !== kind)
  return isAlone ? kind : joined(versionOf(song), formatMoment(song.createdAt))
}

/**
 * Returns a function that tells a work apart from others with its title: by its kind, or by its time if they are of the
 * same kind. It returns nothing if no other work has the title.
 */
export function useDifferences(works: () => ClientSong[]): (song: ClientSong) => string {
  const byTitle = computed(() => {
    const groups = new Map<string, ClientSong[]>()
    for (const song of works()) groups.set(song.title, [...(groups.get(song.title) ?? []), song])
    return groups
  })
  return (song) => {
    const namesakes = byTitle.value.get(song.title) ?? []
    return namesakes.length > 1 ? differenceText(song, namesakes) : ''
  }
}

/** Returns an honour such as "Golden chart", in the server's words. The weekly chart is in `chartText`. */
export const standingText = (ranking?: SongRankingData): string =>
  ranking?.type && ranking.type !== 'week_wave' ? ranking.displayText : ''
