/** A song's standing on this week's chart, read once for its page, the share player and the share texts. */
import { unwrap } from '@/services/base/unwrap'
import { mapRankingData, type SongRankingData } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { translate } from '@/locales/translate'
import { numberOf } from '@/utils/serverFields'

/** A song's place in the chart, for share texts. */
export interface ShareRanking {
  /** 1 to 100. */
  rank: number | null
  waveValue: number
  /** Null where the server doesn't tell. */
  distanceToTop100: number | null
  rank100WaveValue: number
}

export interface SongStanding {
  chart: SongRankingData
  share: ShareRanking
}

const FRESH_FOR = 30_000
const KEPT_RANKINGS = 20
/** Known places by song, as share texts can't wait for the server. */
const rankings = new Map<string, ShareRanking>()
const known = new Map<number, { askedAt: number; standing: Promise<SongStanding | null> }>()

const amountOf = (value: unknown) => Math.max(0, numberOf(value) || 0)

async function ask(songId: number): Promise<SongStanding | null> {
  const entry = unwrap(await songService.getBatchRanking([songId]))?.[songId]
  if (!entry) return null
  const distance = entry.distance_to_rank
  const distanceToTop100 = distance === undefined || distance === null ? null : amountOf(distance)
  const facts = {
    ...entry,
    type: entry.type || 'week_wave',
    typeName: entry.typeName || translate('song.player.weeks_yinli_chart'),
    wave_value: amountOf(entry.wave_value),
    distance_to_rank: distanceToTop100,
    rank_100_wave_value: amountOf(entry.rank_100_wave_value),
  }
  const chart = mapRankingData(facts)!
  const share = {
    rank: chart.rank,
    waveValue: facts.wave_value,
    distanceToTop100,
    rank100WaveValue: facts.rank_100_wave_value,
  }
  if (rankings.size >= KEPT_RANKINGS) rankings.clear()
  rankings.set(String(songId), share)
  return { chart, share }
}

export const getCachedSongRanking = (songId: string) => rankings.get(songId)

/** Resolves with null if the server has no data for the song. */
export function loadSongStanding(songId: number): Promise<SongStanding | null> {
  if (!(songId > 0)) return Promise.resolve(null)
  const before = known.get(songId)
  if (before && Date.now() - before.askedAt < FRESH_FOR) return before.standing
  const standing = ask(songId).catch((error: unknown) => {
    known.delete(songId)
    throw error
  })
  known.clear() // one song is shown at a time
  known.set(songId, { askedAt: Date.now(), standing })
  return standing
}
