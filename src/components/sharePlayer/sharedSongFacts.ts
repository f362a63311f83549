/** Loads a shared song's place on the chart and its counts, and reports to analytics what the listener sees. */
import { shallowRef, watch } from 'vue'
import { songKey, songNumber } from '@/composables/player/playQueue'
import { buildChartRankShareText } from '@/composables/share/shareTexts'
import { isSongShareable } from '@/composables/share/useShareExperimentContext'
import { loadSongStanding, type ShareRanking } from '@/composables/works/songStanding'
import { useSocialState } from '@/composables/social/useSocialState'
import { authService } from '@/services/authService'
import type { ClientSong } from '@/services/songMapper'
import { keepTrying } from '@/utils/keepTrying'
import { latestOnly } from '@/utils/latestOnly'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import type { ShareReports } from './shareReports'

interface FactsSource {
  song: () => ClientSong | undefined
  context: () => ShareExperimentContext | null
  reports: ShareReports
}

export function useShareRanking({ song, reports }: FactsSource) {
  const ranking = shallowRef<ShareRanking | null>(null)
  /** False until the server has told whether the song is on the chart. */
  const isRankingKnown = shallowRef(false)
  const begin = latestOnly()
  const load = keepTrying('[SharePlayer] the place on the chart', async (id: number) => {
    const isLatest = begin()
    ranking.value = null
    isRankingKnown.value = false
    const standing = id ? await loadSongStanding(id) : null
    if (!id || !isLatest()) return
    ranking.value = standing?.share ?? null
    isRankingKnown.value = true
    reports.track('share_ranking_panel_impression', {
      action: 'ranking_panel_impression',
      rank: ranking.value?.rank,
      wave_value: ranking.value?.waveValue ?? 0,
      distance_to_top_100: ranking.value?.distanceToTop100,
      ranking_state: buildChartRankShareText(ranking.value).state,
      ...reports.songFacts(),
    })
  })
  watch(() => songNumber(song()), load, { immediate: true })
  return { ranking, isRankingKnown }
}

/** Requests the counts, and whether the user likes the song: for every new song, and again after a login. */
export function useFreshCounts(song: () => ClientSong | undefined): void {
  const { refreshCounts, fetchLikeStatuses } = useSocialState()
  watch(
    [() => songNumber(song()), authService.isAuthenticated],
    ([id]) => {
      if (!id) return
      void refreshCounts([id])
      void fetchLikeStatuses([id], true)
    },
    { immediate: true },
  )
}

/** Reports that a shared song was opened, as soon as the song and its share experiment are known. */
export function useLandingImpression({ song, context, reports }: FactsSource): void {
  watch(
    () => {
      const share = context()
      return share && isSongShareable(song()) ? `${share.variant}:${songKey(song())}` : ''
    },
    (key) => {
      const landed = song()
      if (!key || !landed) return
      reports.track('share_experiment_landing_impression', {
        event_type: 'impression',
        action: 'share_experience_impression',
        song_name: landed.title,
        creator_id: landed.creator?.id,
        allow_remix: landed.allowRemix !== false,
        ...reports.songFacts(),
      })
    },
    { immediate: true },
  )
}
