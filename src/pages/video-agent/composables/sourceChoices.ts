/** Saves the choices of the start screen (song, part and way to make the film), and starts the director. */
import { translate } from '@/locales/translate'
import type { ClientSong } from '@/services/songMapper'
import type { VideoClip, VideoProject } from '@/services/videoAgentRecords'
import { asRecord, countOf } from '@/utils/serverFields'
import {
  findHighlightRange,
  findVerseChorusRange,
  isAudioScopeApplied,
  parseDurationMs,
  type SongClip,
} from '@/utils/songClips'
import type { VideoAction } from '../records'
import type { DirectorState } from './directorState'
import type { DirectorTurns } from './directorTurns'
import type { useFilmSound } from './filmSound'
import type { ProjectChanges, ProjectEditor } from './projectChanges'

type Mode = NonNullable<VideoProject['creative_mode']>
type Scope = NonNullable<VideoClip['audio_scope']>

/**
 * Chooses the part of a song. For a remake it is as long as the reference, and starts at the highlight if
 * that fits.
 */
export function clipForSong(song: ClientSong, project: VideoProject) {
  const highlight = findHighlightRange(song)
  const length = countOf(project.reference_timing?.duration_ms)
  // Without a known reference length even a remake is treated like other films. The scope 'full'
  // comes with a null clip, so no times are saved for it.
  if (project.creative_mode !== 'faithful' || length <= 0) {
    return { scope: highlight ? 'highlight' : 'full', clip: highlight } as const
  }
  const { start } = highlight ?? { start: 0 }
  // With a reference of 12 s and a highlight at 30 s, a song of 60 s gives 30 to 42 s. A song of
  // 40 s is too short for that and gives 0 to 12 s.
  const from = parseDurationMs(song.duration) >= start + length ? start : 0
  return { scope: 'custom', clip: { start: from, end: from + length } } as const
}

/**
 * Without a clip the result has no time fields at all, so spreading it adds nothing to the
 * changes.
 */
const clipFields = (clip?: SongClip | null) =>
  clip ? { audio_start_ms: clip.start, audio_end_ms: clip.end } : {}

/** Returns the id of the director's request if it asks for music, so that the change answers it. */
function musicRequest({ input_request: request }: VideoProject): ProjectChanges {
  // The pattern must match the whole kind, so a longer word that merely contains "music" is not
  // taken for a music request.
  const isAsked = request?.status === 'waiting' && /^(?:music|audio)$/.test(request.asset_kind)
  return isAsked ? { request_id: request.request_id } : {}
}

function firstWords(isFaithful: boolean, directions: boolean): string {
  if (!directions) return translate('video_agent.director.follow_previous_request')
  return isFaithful
    ? translate('video_agent.director.preserve_action_audio')
    : translate('video_agent.director.visual_directions')
}

export function createSourceChoices(
  { project, editingSource, isSelecting, isUploading, isFree }: DirectorState,
  { select, selectionError, saveProjectChange }: ProjectEditor,
  { selectedSong, stopAudio }: ReturnType<typeof useFilmSound>,
  { sendTurn }: DirectorTurns,
) {
  async function chooseMode(creative_mode: Mode): Promise<void> {
    const open = project.value
    if (!open) return
    // A sound that the film already has is kept. Otherwise a chosen song comes first, then the
    // reference's own sound for a remake; in other modes the sound stays undefined.
    const hasMusic = open.audio_selection || open.source_song_id
    const standard = creative_mode === 'faithful' ? 'reference_original' : undefined
    const audio_source = open.audio_source ?? (hasMusic ? 'selected_audio' : standard)
    await select(() => saveProjectChange({ creative_mode, audio_source }))
  }

  async function chooseOriginalAudio(): Promise<void> {
    if (!project.value) return
    stopAudio()
    await select(() =>
      saveProjectChange({ creative_mode: 'faithful', audio_source: 'reference_original' }),
    )
  }

  async function selectSong(song: ClientSong): Promise<void> {
    const open = project.value
    if (!open || isUploading.value) return
    stopAudio()
    // The clip is worked out from the film as it was when the user chose, before any waiting
    // starts.
    const { scope, clip } = clipForSong(song, open)
    await select(async () => {
      await saveProjectChange({
        source_song_id: Number(song.id),
        ...musicRequest(open),
        audio_source: 'selected_audio',
        audio_scope: scope,
        ...clipFields(clip),
      })
      // Comes after the awaited save, so if that rejects, the page keeps showing the former song.
      selectedSong.value = song
    })
  }

  function findClip(scope: Scope, { audio_asset }: VideoProject): SongClip | null {
    const profile = asRecord(audio_asset?.profile)
    // The profile is spread last, so its fields win over those of the selected song. A null song
    // simply adds nothing.
    if (scope === 'highlight') return findHighlightRange({ ...selectedSong.value, ...profile })
    // The remaining scopes, 'full' and 'custom', have no times to look up. A custom part therefore
    // needs its clip from the caller.
    return scope === 'verse_chorus' ? findVerseChorusRange(profile.music_structure) : null
  }

  async function setAudioScope(scope: Scope, given?: SongClip | null): Promise<void> {
    const open = project.value
    if (!open || isSelecting.value) return
    const clip = given ?? findClip(scope, open)
    // The full song is the only scope that may go without times.
    const isUnknown = scope !== 'full' && !clip
    // If the film already has the scope but its times can't be found, it counts as applied.
    // Choosing it again then does nothing instead of showing an error.
    const isApplied =
      isAudioScopeApplied(open, scope, clip) || (isUnknown && open.audio_scope === scope)
    const isAsked = open.input_request?.status === 'waiting'
    // An explicit clip or a waiting request of any kind gets past this line even if the part is
    // unchanged. `musicRequest` then adds the request's id only if music was asked for.
    if (!given && !isAsked && open.audio_source === 'selected_audio' && isApplied) return
    if (isUnknown) {
      selectionError.value = translate('video_agent.director.clip_result_unavailable')
      return
    }
    stopAudio()
    await select(() =>
      saveProjectChange({
        audio_scope: scope,
        audio_source: 'selected_audio',
        ...musicRequest(open),
        ...clipFields(clip),
      }),
    )
  }

  /** With `directions` the director starts with proposals. */
  async function beginCreation(text = '', directions = false): Promise<void> {
    if (!isFree.value) return
    const brief = text.trim()
    const isNew = brief !== '' && brief !== project.value!.brief
    // If the new text could not be saved, the director does not start, as it would work from the
    // old one.
    if (isNew && !(await select(() => saveProjectChange({ brief })))) return
    if (!project.value) return // the film was closed meanwhile, e.g. by a logout
    stopAudio()
    editingSource.value = null

    // Read only after the save above, because a command is valid for one revision of the project
    // and saving may have raised it.
    const { input_request, current_revision, creative_mode, director_plan } = project.value
    // `command` can replace the default intent, as 'complete_input' does below, but not the
    // revision, which is set last.
    const action = (action_id: string, label: string, command: object): VideoAction => ({
      action_id,
      label,
      intent: 'confirm_current',
      payload: {},
      video_action: { intent: 'resume_current', ...command, project_revision: current_revision },
    })
    // A fulfilled request is completed first, whatever the mode, and ends the method here.
    if (input_request?.status === 'fulfilled') {
      const { request_id } = input_request
      const words = brief || translate('video_agent.director.use_this_reference')
      const complete = { intent: 'complete_input', request_id }
      return sendTurn(words, action('complete-selection', translate('common.continue'), complete))
    }
    // Asking for directions has an effect on the command only once the plan has a creative part.
    // Until then an original film still sends 'resume_current'; other modes send a plain message
    // without a command.
    const hasDirections = directions && asRecord(director_plan).creative
    const resumes = creative_mode === 'original' && !hasDirections
    await sendTurn(
      brief || firstWords(creative_mode === 'faithful', directions),
      resumes
        ? action('start-creation', translate('video_agent.director.review_plan'), {})
        : undefined,
    )
  }

  return { chooseMode, chooseOriginalAudio, selectSong, setAudioScope, beginCreation }
}
