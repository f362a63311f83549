/** Result cards ask their page for the sheets of a song; only the page on top answers. */
import type { ClientSong } from '@/services/songMapper'

export interface SongFeedback {
  songId: string
  /** Keys of `feedbackReasons`. */
  reasons: string[]
  comment: string
}

declare module '@/runtime/events' {
  interface AppEvents {
    'chat:showSongMoreMenu': { song: ClientSong; initialViewMode?: 'menu' | 'edit' }
    'chat:showDownloadSheet': { song: ClientSong }
    'chat:showFeedbackSheet': SongFeedback
    'chat:feedbackSubmitted': SongFeedback
  }
}
