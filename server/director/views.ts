/** What the app sees of films in the making. */
import type {
  VideoAgentSession,
  VideoHistoryMessage,
  VideoInputRequest,
  VideoProject,
} from '@/services/videoAgentRecords'
import type { Local } from '../local'
import type { Song } from '../world/types'
import { audioUrl, serverTime } from '../world/views'
import { materialOf, materialRecord } from './materials'
import type { DirectorMessage, InputRequest, Material, Project } from './records'
import { structureOf } from './songParts'
import {
  durationMsOf,
  isBeingMade,
  referenceOf,
  songOfProject,
  soundOfProject,
  clipOfProject,
} from './sources'

const songAsset = (local: Local, song: Song, since: number) => ({
  asset_id: `song-${song.id}`,
  asset_kind: 'music' as const,
  name: song.title,
  status: 'ready' as const,
  profile: structureOf(local, song, since),
  file_manifest: {
    files: [
      {
        url: audioUrl(song),
        media_type: 'audio' as const,
        duration_sec: song.arrangement.duration,
      },
    ],
  },
})

/** A sound from elsewhere: nobody knows its parts. */
const soundAsset = (sound: Material) => ({
  ...materialRecord(sound),
  profile: { music_structure_status: sound.seconds === undefined ? 'processing' : 'completed' },
})

function musicFields(local: Local, project: Project) {
  const { songAt = 0, clip, audioSource } = project.sources
  const song = songOfProject(local, project)
  const sound = soundOfProject(local, project)
  const asset = song ? songAsset(local, song, songAt) : sound && soundAsset(sound)
  return {
    audio_source: audioSource,
    ...(asset && { ...clip, audio_asset: asset, audio_selection: { asset_id: asset.asset_id } }),
    ...(song && {
      source_song_id: song.id,
      source_song_snapshot: { title: song.title, duration_sec: song.arrangement.duration },
    }),
  }
}

function referenceFields(local: Local, project: Project) {
  const reference = referenceOf(local, project)
  if (!reference) return {}
  const { seconds, hasFailed } = reference
  return {
    reference_asset: materialRecord(reference),
    reference_timing: {
      status: hasFailed ? 'failed' : seconds === undefined ? 'processing' : 'ready',
      ...(seconds !== undefined && {
        duration_sec: seconds,
        duration_ms: durationMsOf(reference),
      }),
    },
  }
}

/** It belongs to the project as it stands, whatever else has changed since it was made. */
export function requestRecord(
  local: Local,
  { revision }: Project,
  request: InputRequest,
): VideoInputRequest {
  const material = materialOf(local, request.materialId)
  return {
    request_id: request.id,
    need_id: request.needId,
    name: request.name,
    asset_kind: request.kind,
    usage_role: request.role,
    status: request.status,
    required: request.isRequired,
    can_design: request.canDesign,
    project_revision: revision,
    ...(material && { asset_id: material.id, asset: materialRecord(material) }),
  }
}

export function projectRecord(local: Local, project: Project): VideoProject {
  const { sources, request, films, jobs } = project
  const { start, end } = clipOfProject(local, project)
  const film = films.at(-1)
  return {
    project_id: project.id,
    session_id: project.sessionId,
    source_session_id: sources.sessionId,
    current_revision: project.revision,
    stage: project.stage,
    status: project.status,
    creative_mode: sources.mode,
    ...musicFields(local, project),
    ...referenceFields(local, project),
    ...(end > start && { target_duration_ms: end - start }),
    brief: sources.brief,
    ...(request && { input_request: requestRecord(local, project, request) }),
    generation_jobs: jobs.map(({ id, type, status, index }) => ({
      job_id: id,
      job_type: type,
      status,
      segment_index: index,
    })),
    ...(film && { final_video: { url: filmUrl(film.key) } }),
    pending_feedback_count: project.feedback.length,
  }
}

export const filmUrl = (key: string): string =>
  `https://media.qova.example/director/films/${key}.mp4`
export const posterUrl = (key: string): string =>
  `https://media.qova.example/director/films/${key}.jpg`

export function sessionRecord(project: Project): VideoAgentSession {
  const film = project.films.at(-1)
  const poster = film && posterUrl(film.key)
  return {
    session_id: project.sessionId,
    project_id: project.id,
    title: project.title,
    is_pinned: project.isPinned,
    last_active_at: serverTime(project.activeAt),
    message_count: project.messages.length,
    status: isBeingMade(project) ? 'generating' : project.status,
    final_video: poster ? { cover_url: poster, thumb_url: poster, poster_url: poster } : null,
  }
}

export const messageRecord = (message: DirectorMessage): VideoHistoryMessage => ({
  id: message.id,
  turn_id: message.turnId,
  role: message.role,
  content: message.text,
  message_type: message.role === 'user' ? 'text' : 'result',
  payload: { ...message.extras, ...message.card },
})
