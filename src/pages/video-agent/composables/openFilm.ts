/** Finds or creates the film for which the page was opened. */
import { unwrap } from '@/services/base/unwrap'
import {
  createVideoProject,
  getVideoAgentProject,
  getVideoAgentSession,
} from '@/services/videoAgent'
import type { VideoProject } from '@/services/videoAgentRecords'
import { numberOf } from '@/utils/serverFields'

export type FilmQuery = Partial<
  Record<'create' | 'sessionId' | 'projectId' | 'sourceSongId' | 'sourceSessionId', string>
>

/** Use the same opener for a retry, so that it finds the film of an earlier try. */
export function createFilmOpener(query: FilmQuery) {
  let wanted = query
  let ownSession = newSession()

  async function begin(session_id: string): Promise<VideoProject> {
    const { sourceSongId, sourceSessionId } = wanted
    const songId = numberOf(sourceSongId) ?? 0
    return unwrap(
      await createVideoProject({
        session_id,
        ...(sourceSessionId && { source_session_id: sourceSessionId }),
        ...(songId > 0 && { source_song_id: songId }),
      }),
    )
  }

  return {
    async findFilm(): Promise<VideoProject> {
      const { create, sessionId, projectId } = wanted
      if (create === '1') return begin(sessionId || ownSession)
      if (projectId) return unwrap(await getVideoAgentProject(projectId))
      if (!sessionId) return begin(ownSession)
      const { project_id = '' } = unwrap(await getVideoAgentSession(sessionId))
      return unwrap(await getVideoAgentProject(project_id))
    },
    /** Makes the next `findFilm` create a new film. */
    forget(): void {
      wanted = {}
      ownSession = newSession()
    },
  }
}

const newSession = () => `video-${crypto.randomUUID()}`
