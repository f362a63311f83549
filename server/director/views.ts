/** Film projects as the app sees them. */
import type {
  VideoAgentSession,
  VideoHistoryMessage,
  VideoProject,
} from '@/services/videoAgentRecords'
import type { Local } from '../local'
import type { Song } from '../world/types'
import { audioUrl, serverTime } from '../world/views'
import { filmUrl, posterUrl } from './addresses'
import { assetPlans, cardRecord, jobRecords } from './cards'
import { materialRecord } from './materials'
import { musicOf } from './music'
import type { DirectorMessage, Material, Project } from './records'
import { requestRecord } from './requests'
import { structureOf } from './songParts'
import {
  clipFieldsOf,
  durationMsOf,
  ratioOf,
  referenceOf,
  songOfProject,
  soundOfProject,
} from './sources'
import { isBeingMade, stageOf, statusOf } from './state'

/**
 * `since` only affects the profile. The file's duration is that of the whole song, wherever the
 * clip starts.
 */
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

/** An uploaded sound, whose parts aren't known. */
const soundAsset = (sound: Material) => ({
  ...materialRecord(sound),
  profile: { music_structure_status: sound.seconds === undefined ? 'processing' : 'completed' },
})

/**
 * A song takes precedence over an uploaded sound. With neither, only `audio_source` remains,
 * because spreading undefined adds no fields. The `source_song` fields appear for songs alone, so
 * an uploaded sound has an asset and a selection but no snapshot.
 */
function musicFields(local: Local, project: Project) {
  const { songAt = 0, audioSource } = project.sources
  const song = songOfProject(local, project)
  const sound = soundOfProject(local, project)
  const asset = song ? songAsset(local, song, songAt) : sound && soundAsset(sound)
  return {
    audio_source: audioSource,
    ...(asset && {
      ...clipFieldsOf(local, project),
      audio_asset: asset,
      audio_selection: { asset_id: asset.asset_id },
    }),
    ...(song && {
      source_song_id: song.id,
      source_song_snapshot: { title: song.title, duration_sec: song.arrangement.duration },
    }),
  }
}

/**
 * Without a reference both fields are absent, not null. Failure is tested before the length, since
 * a failed video without a length would otherwise stay at `processing`. A length of 12 seconds
 * without a failure gives `ready` and `duration_sec: 12`.
 */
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

/** The plan so far, with the field names that the app expects. */
function planRecord(project: Project) {
  // `filming` holds more than shots, so the shots are picked by type, while the assembly job is
  // taken to be the last entry. Jobs must therefore keep that order. An empty list gives no shots
  // and an undefined `assembly_job_id`.
  const { plan, filming } = project
  // `nameZh` receives the design's name as it is; nothing is translated here.
  const needs = plan.designs.map(({ id, name, kind }) => ({
    needId: id,
    nameZh: name,
    assetKind: kind,
  }))
  const shots = filming.filter(({ type }) => type === 'video')
  return {
    ...(plan.directions.length > 0 && { creative: { selectedId: plan.chosen?.id } }),
    production: { assetNeeds: needs },
    asset_plans: assetPlans(project),
    generation: {
      jobs: shots.map(({ id }) => ({ job_id: id })),
      assembly_job_id: filming.at(-1)?.id,
    },
  }
}

/**
 * Optional parts are left out until they exist, so the app must test for their presence. The
 * length is rounded to whole milliseconds: 12.3456 seconds become 12346. Drawing jobs come before
 * filming jobs in `generation_jobs`.
 */
export function projectRecord(local: Local, project: Project): VideoProject {
  const { sources, request, films, drawing, filming } = project
  const music = musicOf(local, project)
  // New films are expected at the end of the list, so after a further version `final_video` points
  // to the latest one.
  const film = films.at(-1)
  return {
    project_id: project.id,
    session_id: project.sessionId,
    source_session_id: sources.sessionId,
    current_revision: project.revision,
    stage: stageOf(project),
    status: statusOf(project),
    creative_mode: sources.mode,
    ...musicFields(local, project),
    ...referenceFields(local, project),
    ...(music && { target_duration_ms: Math.round(music.seconds * 1000) }),
    brief: sources.brief,
    ...(request && { input_request: requestRecord(local, project, request) }),
    ratio: ratioOf(local, project),
    director_plan: planRecord(project),
    generation_jobs: jobRecords([...drawing, ...filming]),
    ...(film && { final_video: { url: filmUrl(film.key) } }),
    pending_feedback_count: project.feedback.length,
  }
}

/**
 * Unlike `projectRecord`, this reports `generating` while the film is being made, whatever
 * `statusOf` says, and gives null for `final_video` when there is no film. One poster fills all
 * three image fields.
 */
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
    status: isBeingMade(project) ? 'generating' : statusOf(project),
    final_video: poster ? { cover_url: poster, thumb_url: poster, poster_url: poster } : null,
  }
}

/**
 * The card's fields are spread after the extras and win if a name occurs in both. They are built
 * from the project's present state, so an old message can show newer data. Here the card travels
 * in `payload` and `content` is the bare text, whereas a turn's `said` combines both.
 */
export const messageRecord = (
  local: Local,
  project: Project,
  message: DirectorMessage,
): VideoHistoryMessage => ({
  id: message.id,
  turn_id: message.turnId,
  role: message.role,
  content: message.text,
  message_type: message.role === 'user' ? 'text' : 'result',
  payload: { ...message.extras, ...(message.card && cardRecord(local, project, message.card)) },
})
