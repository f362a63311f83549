/** Prepares a picked picture as the reference for a drawn cover. The server reads JPEG, PNG and WebP. */
import { translate } from '@/locales/translate'
import { RuntimeError } from '@/runtime/error'
import { extensionOf, getFileSize, typeOfName } from '@/runtime/files'
import { convertToJpeg, getImageInfo } from '@/runtime/media'
import { randomText } from '@/utils/randomText'
import { UploadError } from './upload/uploadTypes'

const MB = 1024 * 1024

export interface ReferenceImage {
  filePath: string
  fileName: string
  fileType: string
  size: number
}

type ImageType = 'jpg' | 'jpeg' | 'png' | 'webp'

/** Takes an extension or a content type. */
export function normalizeImageType(value = ''): ImageType | undefined {
  // " IMAGE/JPEG " becomes "jpeg", which is kept apart from "jpg" here. "image/svg+xml" leaves
  // "svg+xml" and gives undefined.
  const name = value
    .trim()
    .toLowerCase()
    .replace(/^image\//, '')
  return /^(jpe?g|png|webp)$/.test(name) ? (name as ImageType) : undefined
}

/**
 * Rounds to whole megabytes but never below 1, so a limit of 300 KB isn't shown as 0.
 */
export const megabytes = (bytes: number) => Math.max(1, Math.round(bytes / MB))

export const tooLargeText = (limit: number) =>
  translate('song_extra.ai_cover.the_reference_image_cannot_exceed_mb', {
    value1: megabytes(limit),
  })

async function asJpeg(path: string): Promise<string> {
  // The time and the random text keep two conversions from writing to the same file.
  const target = `_doc/ai-cover-reference-${Date.now()}-${randomText()}.jpg`
  try {
    return await convertToJpeg({ src: path, target, quality: 90, overwrite: true })
  } catch (cause) {
    // Tells a device that can't convert at all from a conversion that went wrong, as the user
    // reads a different text for each.
    const isMissing = cause instanceof RuntimeError && cause.reason === 'unavailable'
    const text = isMissing
      ? translate('song_extra.ai_cover.image_conversion_unsupported')
      : translate('song_extra.ai_cover.image_conversion_failed')
    throw new UploadError(text, { cause })
  }
}

/** Rejects with an `UploadError`, whose message may be shown. */
export async function prepareAiCoverReferenceImage(
  path: string,
  sizeLimit: number,
): Promise<ReferenceImage> {
  const info = await getImageInfo(path).catch((cause: unknown) => {
    const text = translate('song_extra.ai_cover.reference_image_unreadable')
    throw new UploadError(text, { cause })
  })
  let filePath = info.path || path
  // The type read from the picture counts first; the ending of the path is asked only if that type
  // isn't one of the accepted ones.
  let type = normalizeImageType(info.type) ?? normalizeImageType(extensionOf(filePath))
  // A HEIC picture, for example, gets here. From now on the path is that of the new JPEG.
  if (!type) {
    filePath = await asJpeg(filePath)
    type = 'jpg'
  }
  // Measured after the conversion, since the limit applies to the file that is handed on. A file
  // of exactly the limit passes.
  const size = Math.max(0, await getFileSize(filePath))
  if (size > sizeLimit) throw new UploadError(tooLargeText(sizeLimit), { fileSizeBytes: size })
  // The content type is derived from this name, so the name must have its final ending first.
  const fileName = `ai_cover_reference_${Date.now()}.${type === 'jpeg' ? 'jpg' : type}`
  return { filePath, fileName, fileType: typeOfName(fileName), size }
}
