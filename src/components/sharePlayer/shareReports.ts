/** Analytics of the share player. Adds the page and the visitor's share experiment to every event. */
import { songKey } from '@/composables/player/playQueue'
import { authService } from '@/services/authService'
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { buildShareExperimentFields, type ShareExperimentContext } from '@/utils/shareExperiment'

/** Describes a tap on a button. `text` is for the operator's analytics, so it is mostly Chinese. */
export interface PressedButton {
  name: string
  text: string
  position: string
  action: string
  result?: string
}

export interface ShareReportSource {
  page: () => string
  song: () => ClientSong | undefined
  context: () => ShareExperimentContext | null
}

export function createShareReports({ page, song, context }: ShareReportSource) {
  function track(event: string, facts: Record<string, unknown>): void {
    logservClient.track(event, {
      page: page(),
      ...facts,
      ...buildShareExperimentFields(context()),
    })
  }

  const songFacts = () => {
    const id = songKey(song())
    return { song_id: id, object_type: 'song', object_id: id }
  }

  return {
    track,
    songFacts,
    pressed({ name, text, position, action, result = '' }: PressedButton, more = {}): void {
      track('share_page_button_click', {
        event_type: 'click',
        action,
        button_name: name,
        button_text: text,
        button_position: position,
        result,
        authenticated: authService.isAuthenticated(),
        timeline_single_page: false,
        song_name: song()?.title,
        creator_id: song()?.creator?.id,
        ...songFacts(),
        ...more,
      })
    },
  }
}

export type ShareReports = ReturnType<typeof createShareReports>
