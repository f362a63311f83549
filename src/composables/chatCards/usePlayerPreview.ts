/** Plays a reference, a source song or a melody in the song player, where it replaces the queue. */
import { mapSong } from '@/services/songMapper'
import { parseClockToSeconds } from '@/utils/time'
import { usePlayer } from '../player/usePlayer'

export interface PreviewTrack {
  id: string
  title: string
  audioUrl: string
  coverUrl: string
  /** "15" or "03:10" */
  duration: string
  /** The server's id, for songs that it knows. */
  backendId?: number
}

export function usePlayerPreview() {
  const player = usePlayer()

  // A track with a server id is matched by that id alone, so a changed address doesn't matter. A
  // track without one is matched by address, and only to a song that has no server id either.
  function isPreviewActive(track: PreviewTrack): boolean {
    const song = player.currentSong.value
    if (!track.audioUrl || !song) return false
    return track.backendId
      ? song.backendId === track.backendId
      : !song.backendId && song.audioUrl === track.audioUrl
  }

  // Prefers the length that the player reports, once it is positive and finite. Until then, and
  // for a track that isn't in the player, the track's own text counts.
  function previewDuration(track: PreviewTrack): number {
    const heard = isPreviewActive(track) ? player.duration.value : 0
    return heard > 0 && Number.isFinite(heard) ? heard : parseClockToSeconds(track.duration)
  }

  // A NaN or missing time becomes 0 here, so callers can compare the result directly.
  const previewPosition = (track: PreviewTrack) =>
    isPreviewActive(track) ? Math.max(0, player.currentTime.value || 0) : 0

  function seekPreview(track: PreviewTrack, seconds: number): void {
    const duration = previewDuration(track)
    // Without the first check, a card could move a song that belongs to another card.
    if (!isPreviewActive(track) || !Number.isFinite(seconds) || duration <= 0) return
    player.seekTo(Math.min(duration, Math.max(0, seconds)))
  }

  function preview(track: PreviewTrack): void {
    if (!track.audioUrl) return
    if (isPreviewActive(track)) {
      const duration = previewDuration(track)
      const isOver = duration > 0 && previewPosition(track) >= duration
      // A track that has ended is rewound before the toggle, or it would resume at its end. One
      // paused at 8 of 15 seconds goes on from there.
      if (!player.isPlaying.value && isOver) player.seekTo(0)
      player.togglePlay()
      return
    }
    const song = mapSong({
      id: track.backendId ?? track.id,
      title: track.title,
      audio_url: track.audioUrl,
      cover_url: track.coverUrl,
      duration: track.duration,
    })
    player.handlePlaySong(song, true, { source: 'mine', queuePolicy: 'standalone' })
    player.setIsPlayerExpanded(false)
  }

  return {
    preview,
    seekPreview,
    isPreviewActive,
    // The player's flag describes whichever song it holds, so it counts only for the matching
    // track.
    isPreviewPlaying: (track: PreviewTrack) => isPreviewActive(track) && player.isPlaying.value,
    isPreviewLoading: (track: PreviewTrack) => isPreviewActive(track) && player.isWaiting.value,
    previewPosition,
    previewDuration,
  }
}
