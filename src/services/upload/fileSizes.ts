/** Size limits for files: when picked, when uploaded, and on screens with their own limit. */
import type { MediaKind } from '@/utils/selectedFile'
import { translate } from '@/locales/translate'
import { attachmentSizeLimits } from '@/utils/attachmentLimits'
import { UploadError } from './uploadTypes'

/** The limit when the server names none. */
export const defaultMaxUploadBytes = 20 * 1024 * 1024

export interface SizeCheck {
  ok: boolean
  /** Text such as "5MB", like `actual`. */
  limit: string
  actual: string
}

const units = ['B', 'KB', 'MB', 'GB']

export function formatFileSize(bytes = 0): string {
  if (!(bytes > 0)) return '0B'
  const step = Math.min(Math.floor(Math.log2(bytes) / 10), units.length - 1)
  return `${Math.round(bytes / 1024 ** step)}${units[step]}`
}

/** Accepts files of unknown size, which is given as 0. */
const check = (size: number, limit: number): SizeCheck => ({
  ok: !(size > limit),
  limit: formatFileSize(limit),
  actual: formatFileSize(size),
})

/** A given limit takes the place of the kind's own. */
export const checkPickedFileSize = (size: number, kind: MediaKind, limit = 0): SizeCheck =>
  check(size, limit > 0 ? limit : attachmentSizeLimits[kind])

/** A given limit can only be stricter than the kind's own. */
export const checkUploadSize = (size: number, kind: MediaKind, limit = 0): SizeCheck =>
  check(size, Math.min(attachmentSizeLimits[kind], limit > 0 ? limit : Infinity))

export const uploadSizeMessage = (kind: MediaKind, { limit, actual }: SizeCheck): string =>
  translate(`ui.upload.${kind}_size_limit_actual`, { limit, actual })

export function validateFileSize(size: number, kind: MediaKind, limit?: number): void {
  const checked = checkUploadSize(size, kind, limit)
  if (checked.ok) return
  throw new UploadError(uploadSizeMessage(kind, checked), {
    code: 'UPLOAD_FILE_TOO_LARGE',
    fileSizeBytes: size,
    fileSizeLimit: checked.limit,
  })
}

/** Checks the limit of a screen instead of that for the kind. */
export function validateFileSizeForBusiness(
  size: number,
  kind: MediaKind,
  callerLimit: number,
  serverLimit = Infinity,
): void {
  const checked = check(size, Math.min(callerLimit, serverLimit))
  if (!checked.ok) throw new UploadError(uploadSizeMessage(kind, checked), { fileSizeBytes: size })
}
