/** Builds the order for songs from a draft as its card shows it. */
import { translate } from '@/locales/translate'
import type { MusicGenerateRequest } from '@/services/agent/generationRequest'
import { buildChatExtension, lyricsPresentation } from '@/utils/chat/extension'
import {
  checkLyricsEditMode,
  LyricsEditModeValidationError,
  lyricsAsText,
} from '@/utils/chat/lyricsEditMode'
import { referenceAudioUrl } from '@/utils/chat/referenceAudio'
import type { ChatExtension, LyricsDraft } from '@/utils/chat/types'
import { positiveWhole } from '@/utils/serverFields'
import { getRemixReferenceSnapshot } from './quotedSong'
import { resolveTurnLyricsEditMode } from './turnRefusals'

/** Cover types that build on a recording. */
const AUDIO_COVERS = new Set(['upload_cover', 'overpainting', 'underpainting'])
/**
 * Both limits are inclusive and are applied before rounding: 10.4 is sent as 10, while 9.6 and
 * 360.4 are left out.
 */
const SHORTEST = 10
const LONGEST = 360

export function buildMusicGenerateRequest(
  draft: LyricsDraft,
  sessionId: string,
): MusicGenerateRequest {
  const { title, styles, tags, continuation } = draft
  const shared = { session_id: sessionId, title, styles, tags }
  // The three forms of the order are tried by priority. A melody reference wins even if the draft
  // is also a continuation, and it fixes the cover type whatever the draft says.
  if (draft.melody_reference_id) {
    return {
      ...shared,
      continuation_draft_id: continuation?.draft_id,
      melody_reference_id: draft.melody_reference_id,
      lyrics: draft.lyrics,
      cover_type: 'upload_cover',
      qova_song_id: '',
      inspiration_prompt: draft.inspiration_prompt,
      user_snapshot: draft.user_snapshot,
      song_profile: draft.song_profile,
      make_instrumental: draft.make_instrumental,
      style_negative: draft.style_negative,
      voice_id: positiveWhole(draft.voice_id),
      duration: draft.duration,
      audio_reference_preset: draft.audio_reference_preset ?? 'balanced',
    }
  }
  // The fields of a continued draft are sent nearly as they are, without the remix snapshot or the
  // mode of the session. The audio settings go along only if the continuation names a source
  // audio.
  if (continuation?.flow_version === 1) {
    return {
      ...shared,
      continuation_draft_id: continuation.draft_id,
      lyrics: draft.lyrics,
      cover_type: draft.cover_type || 'none',
      qova_song_id: String(draft.qova_song_id ?? ''),
      lyrics_edit_mode: draft.lyrics_edit_mode,
      make_instrumental: draft.make_instrumental,
      style_negative: draft.style_negative,
      voice_id: draft.voice_id,
      duration: draft.duration,
      ...(continuation.source_audio && {
        audio_url: referenceAudioUrl(draft),
        audio_reference_preset: draft.audio_reference_preset,
        weirdness_constraint: draft.weirdness_constraint,
        style_weight: draft.style_weight,
        audio_weight: draft.audio_weight,
      }),
    }
  }
  return { ...shared, ...ordinaryFields(draft, sessionId) }
}

/**
 * Builds the fields of a draft that is neither a continuation nor based on a melody reference.
 * Gaps are filled with defaults here, so the request doesn't depend on what the card left out.
 */
function ordinaryFields(draft: LyricsDraft, sessionId: string): Partial<MusicGenerateRequest> {
  const snapshot = getRemixReferenceSnapshot(sessionId)
  const ownCover = draft.cover_type?.trim() || 'none'
  // Resolved from the draft's own cover type, before the audio or the snapshot can change it
  // below.
  const mode = resolveTurnLyricsEditMode(sessionId, {
    coverType: ownCover,
    mode: draft.lyrics_edit_mode,
  })
  // `order` builds the request inside its `try`, so this ends as a failure message in the chat and
  // nothing is sent.
  if (mode.status === 'invalid') throw new LyricsEditModeValidationError(mode)
  const audio = referenceAudioUrl(draft)
  // A reference recording turns other covers into `upload_cover`. "overpainting" stays as it is,
  // being in `AUDIO_COVERS`, and "none" stays too. Without audio nothing changes.
  const leansOnAudio = audio && ownCover !== 'none' && !AUDIO_COVERS.has(ownCover)
  // The snapshot of the session outranks both the draft and the audio rule.
  const cover = snapshot?.cover_type ?? (leansOnAudio ? 'upload_cover' : ownCover)
  // The default of 0 lies below `SHORTEST`, so a draft without a duration sends no such field.
  const { duration = 0 } = draft
  // The audio fields depend on the final `cover`, not on the draft's own: a snapshot can switch
  // them on or off. Their weights use `??`, so a chosen 0 is kept and only a missing value gets
  // the default.
  return {
    lyrics: lyricsAsText(draft.lyrics),
    cover_type: cover,
    qova_song_id: snapshot?.qova_song_id ?? String(draft.qova_song_id ?? '').trim(),
    source_lyrics_revision: snapshot?.source_lyrics_revision,
    lyrics_edit_mode: mode.status === 'valid' ? mode.mode : undefined,
    inspiration_prompt: draft.inspiration_prompt ?? '',
    user_snapshot: draft.user_snapshot,
    song_profile: draft.song_profile,
    make_instrumental: draft.make_instrumental === true,
    style_negative: draft.style_negative ?? '',
    voice_id: positiveWhole(draft.voice_id),
    ...(duration >= SHORTEST && duration <= LONGEST && { duration: Math.round(duration) }),
    ...(audio &&
      cover !== 'none' && {
        audio_url: audio,
        audio_reference_preset: draft.audio_reference_preset ?? 'balanced',
        weirdness_constraint: draft.weirdness_constraint ?? 0.5,
        style_weight: draft.style_weight ?? 0.6,
        audio_weight: draft.audio_weight ?? 0.45,
      }),
  }
}

/** Describes the confirmed lyrics for the agent and for readers of the conversation. */
export function buildConfirmLyricsExtension(
  draft: LyricsDraft,
  presentationId: string,
): ChatExtension {
  // Looks only at the draft, without the session. `handleConfirmDraft` has settled or checked the
  // mode before, so a throw here means that a caller skipped that step.
  const check = checkLyricsEditMode(draft.cover_type, draft.lyrics_edit_mode)
  if (check.status === 'invalid') throw new LyricsEditModeValidationError(check)
  const mode = check.status === 'valid' ? check.mode : undefined
  // The raw mode is removed, and the payload gets it back only if it is valid. Field and payload
  // therefore always name the same mode.
  const { lyrics_edit_mode: _own, ...rest } = draft
  const hidden = { visible: false }
  // A draft without a cover names no reference audio, even if it still holds one from an earlier
  // choice.
  const audio = draft.cover_type === 'none' ? '' : referenceAudioUrl(draft)
  // Cover type, song id and mode are marked as not visible, as they serve the agent and not the
  // reader. The presentation id in the payload is what `order` compares to avoid showing a
  // confirmation twice.
  return buildChatExtension({
    source: 'draft_confirm',
    intent: 'confirm_lyrics_generate_music',
    fields: [
      {
        key: 'title',
        label: translate('ui.chat_extensions.title'),
        value: draft.title || draft.planName,
        value_type: 'text',
      },
      {
        key: 'styles',
        label: translate('song.style'),
        value: draft.styles,
        value_type: 'long_text',
      },
      {
        key: 'lyrics',
        label: translate('song.lyrics'),
        value: lyricsAsText(draft.lyrics),
        value_type: 'lyrics',
      },
      {
        key: 'cover_type',
        label: translate('ui.chat_extensions.cover_type'),
        value: draft.cover_type,
        value_type: 'enum',
        display: hidden,
      },
      {
        key: 'qova_song_id',
        label: translate('ui.chat_extensions.qova_song_id'),
        value: draft.qova_song_id,
        value_type: 'song_id',
        display: hidden,
      },
      {
        key: 'lyrics_edit_mode',
        label: translate('ui.chat_extensions.lyrics_processing_strategy'),
        value: mode,
        value_type: 'enum',
        display: hidden,
      },
      {
        key: 'audio_url',
        label: translate('chat.draft.reference_audio'),
        value: audio,
        value_type: 'audio_url',
      },
    ],
    payload: {
      message_presentation: lyricsPresentation,
      message_presentation_id: presentationId,
      draft: { ...rest, ...(mode && { lyrics_edit_mode: mode }) },
    },
  })!
}
