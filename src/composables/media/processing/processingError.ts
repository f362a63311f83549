/** A failure while preparing a file. Its message is for the user. */
import { translate } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'

/**
 * Maps each failure code to the locale key of its message. ProcessingCode is derived from these
 * keys, so a new code needs an entry here before it can be thrown.
 */
const texts = {
  FFMPEG_UNAVAILABLE: 'ui.chat_input.the_current_platform_does_not_support_2',
  OUTPUT_TOO_LARGE: 'ui.upload.file_too_large',
  PROCESSING_FAILED: 'ui.chat_input.video_processing_failed_please_try_again',
  CANCELED: 'ui.upload.cancelled',
  AUDIO_TRACK_MISSING: 'ui.chat_input.no_available_sounds_detected',
  AUDIO_OUTPUT_TOO_LARGE: 'ui.upload.file_too_large',
  STORAGE_FULL: 'song_extra.video_status.not_enough_storage_free_up_some_space',
} as const

export type ProcessingCode = keyof typeof texts

export class VideoUploadProcessingError extends RuntimeError {
  constructor(
    override readonly code: ProcessingCode,
    stage: 'video' | 'audio' = 'video',
  ) {
    // Only CANCELED sets the flag that separates a user's own stop from a real failure.
    super(`processing:fail ${code}`, {
      name: 'VideoUploadProcessingError',
      code,
      cancelled: code === 'CANCELED',
    })
    const isSound = stage === 'audio'
    // Replaces the technical text passed to super. Sound has its own wording for two codes; with
    // 'audio', STORAGE_FULL still falls through to `texts[code]`.
    this.message = translate(
      isSound && code === 'PROCESSING_FAILED'
        ? 'ui.chat_input.audio_processing_failed_please_try_again'
        : isSound && code === 'FFMPEG_UNAVAILABLE'
          ? 'ui.chat_input.the_current_platform_does_not_support'
          : texts[code],
    )
  }
}
