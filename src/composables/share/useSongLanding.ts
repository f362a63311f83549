/** A friend's song shown instead of a page, with its sender and the statistics of the visit. */
import { logservClient } from '@/services/logserv'
import type { ClientSong } from '@/services/songMapper'
import { songKey } from '../player/playQueue'
import { type ShareExperience, useShareExperimentContext } from './useShareExperimentContext'

/** @param page the page's name in analytics */
export function useSongLanding(
  page: string,
  experience: ShareExperience = useShareExperimentContext(),
) {
  const { initializeInbound, ensureRootContext, logContext, reportingChannel } = experience
  let settled: Promise<unknown> = Promise.resolve()

  const track = (event: string, facts: object = {}) =>
    logservClient.track(event, { page, ...facts, ...logContext.value })

  return {
    experience,
    track,
    /** Resolves once the server has answered or can't be reached. The song plays meanwhile. */
    arrive: (query: Record<string, string>): Promise<unknown> =>
      (settled = initializeInbound(query).then(ensureRootContext)),
    /**
     * Call this when the song has loaded, which is often before the server has answered. Visitors who have
     * left by then still count.
     */
    async welcome(song: ClientSong, facts: object = {}): Promise<void> {
      await settled
      experience.persistLandingAttribution(song)
      track('share_landing_view', {
        action: 'share_landing_view',
        song_id: songKey(song),
        song_name: song.title,
        creator_id: song.creator?.id,
        share_entry_channel: reportingChannel.value,
        ...facts,
      })
    },
  }
}

export type SongLanding = ReturnType<typeof useSongLanding>
