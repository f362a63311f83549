/** Purposes, contents and failures of uploads. */
import { translate } from '@/locales/translate'
import { type FailureReason, RuntimeError } from '@/runtime/error'
import type { MediaKind } from '@/utils/selectedFile'

export interface UploadScope {
  type: 'creation' | 'chat_attachment' | 'avatar' | 'songgen' | 'voice' | 'feedback' | 'video_asset'
  /** Only for chat attachments and video assets. */
  attachmentType?: MediaKind
}

export interface UploadFacts {
  code?: string | number
  /** The transport's raw words, such as "request:fail timeout". */
  errMsg?: string
  reason?: FailureReason
  statusCode?: number
  requestId?: string
  fileSizeBytes?: number
  /** "5MB" */
  fileSizeLimit?: string
  cause?: unknown
}

/** Its message may be shown to the user, unless the store itself has refused the file. */
export class UploadError extends RuntimeError {
  declare statusCode?: number
  declare requestId?: string
  declare fileSizeBytes?: number
  declare fileSizeLimit?: string

  constructor(message: string, { errMsg, code, reason, cause, ...facts }: UploadFacts = {}) {
    super(errMsg ?? message, { code, reason, cause, name: 'UploadError' })
    this.message = message
    Object.assign(this, facts)
  }

  get isForUser(): boolean {
    return this.statusCode === undefined
  }
}

export const createUploadAbortError = (): RuntimeError =>
  Object.assign(
    new RuntimeError('upload:fail abort', {
      name: 'AbortError',
      code: 'UPLOAD_ABORTED',
      cancelled: true,
    }),
    { message: translate('ui.upload.cancelled') },
  )
