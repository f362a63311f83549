/** Reports once that a shared song was heard for half a minute, not counting pauses. */
import { onScopeDispose, watch } from 'vue'
import { songKey } from '@/composables/player/playQueue'
import { isSongShareable } from '@/composables/share/useShareExperimentContext'
import type { ClientSong } from '@/services/songMapper'
import type { ShareExperimentContext } from '@/utils/shareExperiment'
import type { ShareReports } from './shareReports'

const ENOUGH = 30_000

export interface ListeningSource {
  song: () => ClientSong | undefined
  isPlaying: () => boolean
  context: () => ShareExperimentContext | null
  reports: ShareReports
}

export function useListeningMark({ song, isPlaying, context, reports }: ListeningSource): void {
  // The song and share being timed. It outlives a spell without a shareable song, so returning to
  // the same one continues its time.
  let key = ''
  let reportedKey = ''
  let listened = 0
  let since = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  // Adds the time since the last start to the total. `since` is 0 while nothing runs, so calling
  // this twice doesn't count a stretch twice.
  function pause(): void {
    clearTimeout(timer)
    if (since) listened += Date.now() - since
    since = 0
  }
  onScopeDispose(pause)

  function finish(): void {
    pause()
    reportedKey = key
    reports.track('share_listen_30s', { action: 'listen_30_seconds', ...reports.songFacts() })
  }

  // The share and its variant are part of the key, so the same song opened through another share
  // is timed and reported anew.
  const currentKey = () => {
    const share = context()
    if (!share || !isSongShareable(song())) return ''
    return `${share.rootShareId ?? 'root'}:${share.variant}:${songKey(song())}`
  }

  watch(
    [currentKey, isPlaying],
    ([next, plays]) => {
      pause()
      if (!next) return
      if (next !== key) listened = 0
      key = next
      if (!plays || key === reportedKey) return
      since = Date.now()
      // Waits only for the rest: after 20 seconds of listening and a pause, the timer is set to 10
      // seconds.
      timer = setTimeout(finish, Math.max(0, ENOUGH - listened))
    },
    { immediate: true },
  )
}
