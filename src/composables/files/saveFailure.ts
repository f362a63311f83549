/** Messages for the reasons why a file could not be saved. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { PublicFileResult } from '@/native/qovaFileExport'
import { RuntimeError } from '@/runtime/error'

const texts: Record<string, PlainMessageKey> = {
  NO_SPACE: 'song_extra.video_status.not_enough_storage_free_up_some_space',
  STORAGE_PERMISSION_REQUIRED: 'ui.android_public_file.storage_permission_is_required_to_save',
  TIMEOUT: 'ui.android_public_file.download_timeout',
  NETWORK_ERROR: 'common.network_retry_hint',
}

export type SaveFailureCode =
  | 'NO_SPACE'
  | 'STORAGE_PERMISSION_REQUIRED'
  | 'TIMEOUT'
  | 'NETWORK_ERROR'
  | 'PUBLIC_SAVE_FAILED'
  | (string & {})

/** Its message may be shown to the user. Use `code` to decide what else to do. */
export class FileSaveError extends Error {
  constructor(
    readonly code: SaveFailureCode,
    message: string,
    readonly result?: PublicFileResult,
    cause?: unknown,
  ) {
    super(message, { cause })
    this.name = 'FileSaveError'
  }
}

export function saveFailureCode(error: unknown): SaveFailureCode {
  if (error instanceof FileSaveError) return error.code
  if (!(error instanceof RuntimeError)) return 'PUBLIC_SAVE_FAILED'
  if (error.reason === 'noSpace') return 'NO_SPACE'
  return typeof error.code === 'string' ? error.code : 'PUBLIC_SAVE_FAILED'
}

/** Returns the text for a known reason, else the caller's own text. */
export const saveFailureText = (code: SaveFailureCode, otherwise: PlainMessageKey): string =>
  translate(texts[code] ?? otherwise)
