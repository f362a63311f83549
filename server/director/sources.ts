/** The sources of a film: its song and the chosen part, its reference, its idea. */
import type { VideoClip, VideoProject } from '@/services/videoAgentRecords'
import { findHighlightRange, parseDurationMs } from '@/utils/songClips'
import { type OwnRefusal, Refusal } from '../answers'
import type { Fields } from '../fields'
import type { Local } from '../local'
import type { Song, User } from '../world/types'
import { materialOf, ownMaterial } from './materials'
import { checkRevision, touch } from './projects'
import type { FilmRatio } from './film'
import type { Material, Project } from './records'
import { isBeingMade } from './state'
import { structureOf } from './songParts'
import { texts } from '../texts'

const BUSY: OwnRefusal = [
  'VIDEO_PROJECT_BUSY',
  texts(
    'The film is being made right now. Wait until it is there',
    '视频正在生成，请等待完成后再修改',
    'Der Film entsteht gerade. Warte, bis er da ist',
    'الفيلم قيد الإعداد الآن. انتظر حتى يجهز',
  ),
]
/**
 * clipIn throws this for a negative start, for an end at or before the start, and for an end past
 * the latest point it allows.
 */
const CLIP_INVALID: OwnRefusal = [
  'VIDEO_CLIP_INVALID',
  texts(
    'This part lies outside the song. Choose another',
    '片段超出歌曲范围，请重新选择',
    'Dieser Teil liegt außerhalb des Liedes. Wähle einen anderen',
    'هذا الجزء خارج الأغنية. اختر غيره',
  ),
]

/**
 * Both changeSources and bindMaterial run this before they write, so their changes can't land
 * while a job is queued or processing.
 */
export function checkIdle(project: Project): void {
  if (isBeingMade(project)) throw new Refusal(BUSY, { http: 409 })
}

/**
 * Undefined both when no song is chosen and when the world doesn't hold the id.
 */
export function songOfProject(local: Local, { sources }: Project): Song | undefined {
  return sources.songId === undefined ? undefined : local.world.songs.get(sources.songId)
}

export const soundOfProject = (local: Local, { sources }: Project): Material | undefined =>
  materialOf(local, sources.soundId)

export const referenceOf = (local: Local, { sources }: Project): Material | undefined =>
  materialOf(local, sources.referenceId)

/**
 * The song's length wins over that of the user's own sound. With neither known the result is 0,
 * which clipIn takes as no limit. A song of 30 seconds gives 30000.
 */
function musicMs(local: Local, project: Project): number {
  const song = songOfProject(local, project)
  return (song?.arrangement.duration ?? soundOfProject(local, project)?.seconds ?? 0) * 1000
}

/** Adds a song. The film shows its climax, unless the user chooses another part. */
export function takeSong(local: Local, project: Project, song: Song): void {
  // One instant serves both calls, so songAt is the very time for which the climax was looked up.
  const at = local.now()
  const climax = findHighlightRange(structureOf(local, song, at))
  // A new object replaces the old one instead of changing it, because changeSources holds on to
  // the old one to restore it. The user's own sound goes, since a film has either that or a song,
  // and the clip is reset because its times belonged to the earlier sound.
  project.sources = {
    ...project.sources,
    songId: song.id,
    songAt: at,
    soundId: undefined,
    audioSource: 'selected_audio',
    clip: climax
      ? { audio_scope: 'highlight', audio_start_ms: climax.start, audio_end_ms: climax.end }
      : { audio_scope: 'full' },
  }
  // Fills an empty title only, so a second song doesn't rename the film.
  project.title ||= song.title
}

/** Reads the chosen part of the sound from a request. Refuses parts outside the song. */
function clipIn(local: Local, project: Project, fields: Fields): VideoClip {
  const scope = fields.text('audio_scope', 'full') as VideoClip['audio_scope']
  // Without an end, a start sent along is ignored and only the scope is kept.
  if (!fields.has('audio_end_ms')) return { audio_scope: scope }
  const start = fields.number('audio_start_ms')
  const end = fields.number('audio_end_ms')
  // A film that keeps a video's cuts is as long as the video, even if the song is shorter.
  const reference = referenceOf(local, project)?.seconds ?? 0
  const music = musicMs(local, project)
  // With a 30 second song and a 42.5 second video, the latest end is 42500, not 30000.
  const latest = Math.max(music, Math.round(reference * 1000))
  if (start < 0 || end <= start || (music > 0 && end > latest)) {
    throw new Refusal(CLIP_INVALID, { http: 400 })
  }
  return { audio_scope: scope, audio_start_ms: start, audio_end_ms: end }
}

/**
 * Values outside these two sets are skipped by applySources without a refusal, and the earlier
 * choice stays.
 */
const modes: ReadonlySet<string> = new Set(['faithful', 'reference', 'original'])
const audioSources: ReadonlySet<string> = new Set(['reference_original', 'selected_audio'])

export function changeSources(local: Local, project: Project, user: User, fields: Fields): void {
  checkRevision(project, fields)
  checkIdle(project)
  // Keeping references is enough here, because applySources replaces the sources object and never
  // writes into it. The title is kept too, as takeSong may fill it before a bad clip is refused.
  const before = { sources: project.sources, title: project.title }
  try {
    applySources(local, project, user, fields)
  } catch (error) {
    Object.assign(project, before)
    throw error
  }
  answerRequest(project, fields.text('request_id'))
  // A brief alone leaves the plan as it is. One of these four fields is enough to have the plan
  // checked again, even if its value is the same as before.
  const wasOnlyToldMore = ['creative_mode', 'audio_source', 'source_song_id', 'audio_scope'].every(
    (name) => !fields.has(name),
  )
  if (!wasOnlyToldMore) beginAnew(project)
  touch(local, project)
}

/**
 * The song is taken first for two reasons: clipIn must measure against the new song, and the mode,
 * audio source or clip sent in the same request must win over the defaults that takeSong sets.
 */
function applySources(local: Local, project: Project, user: User, fields: Fields): void {
  if (fields.has('source_song_id')) {
    const song = local.world.songs.get(fields.number('source_song_id'))
    // An unknown song, a deleted one and one of another user all get the same 404.
    if (song?.userId !== user.id || song.deletedAt) throw new Refusal('NOT_FOUND', { http: 404 })
    takeSong(local, project, song)
  }
  const mode = fields.text('creative_mode')
  const audioSource = fields.text('audio_source')
  project.sources = {
    ...project.sources,
    ...(modes.has(mode) && { mode: mode as VideoProject['creative_mode'] }),
    ...(audioSources.has(audioSource) && {
      audioSource: audioSource as VideoProject['audio_source'],
    }),
    ...(fields.has('audio_scope') && { clip: clipIn(local, project, fields) }),
    ...(fields.has('brief') && { brief: fields.text('brief') }),
  }
}

/** Keeps the plan, but lets the director check it against the new sources. */
function beginAnew(project: Project): void {
  // Without directions there is no plan to check. Otherwise the flag makes stageOf report the
  // source selection once no job is running.
  if (project.plan.directions.length === 0) return
  project.hasNewSources = true
}

/** Marks the director's request as fulfilled. */
function answerRequest({ request }: Project, id: string, materialId?: string): void {
  // An old id or a request that is already answered changes nothing, so sending the same answer
  // twice keeps the first material.
  if (request?.id !== id || request.status !== 'waiting') return
  request.status = 'fulfilled'
  request.materialId = materialId
}

/** Gives material its role in the film. */
export function bindMaterial(local: Local, project: Project, user: User, fields: Fields): void {
  checkIdle(project)
  const material = ownMaterial(local, user, fields.text('asset_id'))
  const role = fields.text('usage_role', material.kind)
  // Set only if this material answers the current request. It ties the new part to the need that
  // the request was about.
  const needId = project.request?.id === fields.text('request_id') && project.request?.needId
  // The kind decides before the role does: a reference video becomes the reference whatever
  // usage_role says.
  if (material.kind === 'reference_video') {
    project.sources = { ...project.sources, referenceId: material.id }
    beginAnew(project)
  } else if (role === 'content_audio') {
    // The song has to go, because musicMs would otherwise prefer its length to that of the new
    // sound.
    const { songId: _song, songAt: _at, ...others } = project.sources
    const clip: VideoClip = { audio_scope: 'full' }
    project.sources = { ...others, soundId: material.id, audioSource: 'selected_audio', clip }
    beginAnew(project)
  } else if (!project.parts.some(({ materialId }) => materialId === material.id)) {
    // Reached only if the material has no part yet, so binding it again keeps the first role and
    // adds no duplicate.
    project.parts.push({ materialId: material.id, role, ...(needId && { needId }) })
  }
  answerRequest(project, fields.text('request_id'), material.id)
  touch(local, project)
}

/** The chosen part of the sound. A remake is always as long as its video. */
export function clipFieldsOf(local: Local, project: Project): VideoClip {
  const { clip, mode, audioSource } = project.sources
  const video = referenceOf(local, project)
  const { audio_start_ms: start = 0, audio_end_ms: end } = clip
  // Zero stands for "no length to match", which is the case for every film that isn't a faithful
  // remake.
  const length = video && mode === 'faithful' ? durationMsOf(video) : 0
  const isAsLong = end !== undefined && end - start === length
  if (length === 0 || audioSource !== 'selected_audio' || isAsLong) return clip
  // Keeps the chosen start if the video's length still fits behind it. For a 12 second video and a
  // 60 second song, a start of 40000 gives 40000 to 52000, while 50000 would end at 62000 and so
  // falls back to 0 to 12000.
  const from = start + length <= musicMs(local, project) ? start : 0
  return { audio_scope: 'custom', audio_start_ms: from, audio_end_ms: from + length }
}

/** The part of the song that the film plays, in ms. */
export function clipOfProject(local: Local, project: Project): { start: number; end: number } {
  const { audio_start_ms: start = 0, audio_end_ms: end } = clipFieldsOf(local, project)
  return { start, end: end ?? musicMs(local, project) }
}

export const durationMsOf = ({ seconds = 0 }: Material): number => parseDurationMs(seconds)

/** Upright, unless the film remakes a video of another shape. */
export function ratioOf(local: Local, project: Project): FilmRatio {
  const look = project.sources.mode === 'faithful' && referenceOf(local, project)?.look
  // Without a known look the film is upright. A video of 1920 by 1080 gives 16:9, and equal sides
  // give 1:1.
  if (!look || look.height > look.width) return '9:16'
  return look.width > look.height ? '16:9' : '1:1'
}
