/**
 * Uploads the user's files: checks a file, names it after its content, and puts it into the object store
 * with one request. Resolves with its public address. Failures appear in the log, never on the screen.
 */
import type { MediaKind } from '@/utils/selectedFile'
import { translate } from '@/locales/translate'
import { digestOf } from '@/runtime/digest'
import { wasCancelled } from '@/runtime/error'
import { getFileObject } from '@/runtime/files'
import { asRecord } from '@/utils/serverFields'
import { createUploadFailureReporter, type FailureReporter } from './upload/failureReport'
import { contentTypeOf, generateFilePath, getFileType } from './upload/fileNames'
import { validateFileSize, validateFileSizeForBusiness } from './upload/fileSizes'
import { probeMediaDuration } from './upload/mediaDuration'
import { getStoreAccess } from './upload/storeAccess'
import { createUploadAbortError, UploadError, type UploadScope } from './upload/uploadTypes'

export { UploadError, type UploadScope } from './upload/uploadTypes'

export interface UploadOptions {
  fileName?: string
  /** Content type. */
  fileType?: string
  /** Replaces the usual limit for this kind of file. */
  maxFileSizeBytes?: number
  /**
   * Looked at between the steps before the transfer, then handed to the store for the transfer
   * itself.
   */
  signal?: AbortSignal
}

interface Outgoing {
  name: string
  kind: MediaKind
  type: string
}

/**
 * Settles name, kind and content type, with the caller's options first. An avatar is an image
 * whatever its name says, and is sent as `image/jpeg` unless `fileType` is set. A path has no type
 * of its own, so "voice.ogg" is judged by its extension.
 */
function describe(
  file: string | File,
  scope: UploadScope,
  { fileName, fileType }: UploadOptions,
): Outgoing {
  const isAvatar = scope.type === 'avatar'
  const ownName = typeof file === 'string' ? file : file.name
  const name = fileName || ownName || 'file'
  const given = fileType || (isAvatar ? 'image/jpeg' : typeof file === 'string' ? '' : file.type)
  const kind = isAvatar ? 'image' : getFileType(name, given)
  return { name, kind, type: given || contentTypeOf(name, kind) }
}

/**
 * Turns a path into a `File`, because the size and the digest are taken from the content. The
 * error carries no status code, so its message may be shown to the user.
 */
async function readFile(file: string | File): Promise<File> {
  if (typeof file !== 'string') return file
  try {
    return await getFileObject(file)
  } catch (cause) {
    const error = new UploadError(translate('ui.upload.file_unreadable'), {
      code: 'APP_LOCAL_FILE_READ_FAILED',
      cause,
    })
    throw Object.assign(error, { uploadStage: 'native_read' })
  }
}

/** Errors with an HTTP status are refusals by the store. Those without one are failures of the connection. */
function asUploadError(error: unknown): unknown {
  const { statusCode, code, requestId, errMsg, errCode, reason } = asRecord(error)
  // Comes first, so that a cancelled transfer isn't taken for a refusal or a lost connection.
  if (wasCancelled(error)) return createUploadAbortError()
  if (error instanceof UploadError) return error
  if (statusCode) {
    return new UploadError((error as Error).message, { code, statusCode, requestId, errMsg })
  }
  // `errCode` isn't one of the `UploadFacts`, so it is added to the finished error.
  return Object.assign(
    new UploadError(translate('common.network_retry_hint'), {
      code: 'UPLOAD_NETWORK_FAILED',
      errMsg,
      reason,
      cause: error,
    }),
    { errCode },
  )
}

/**
 * Does the steps in order and names each stage to `report` before it begins, so that a failure can
 * be placed.
 */
async function run(
  file: string | File,
  scope: UploadScope,
  report: FailureReporter,
  onProgress: (percent: number) => void,
  options: UploadOptions,
): Promise<string> {
  const { signal, maxFileSizeBytes = 0 } = options
  const stopIfCancelled = () => {
    if (signal?.aborted) throw createUploadAbortError()
  }
  stopIfCancelled()
  const { name, kind, type } = describe(file, scope, options)
  const body = await readFile(file)
  report.fileSize(body.size)
  // Runs twice: first before anything is requested, then with the server's limit, which is known
  // only once access is granted. Its result is ignored, so only a thrown error stops the upload.
  const checkSize = (serverLimit?: number) =>
    maxFileSizeBytes > 0
      ? validateFileSizeForBusiness(body.size, kind, maxFileSizeBytes, serverLimit)
      : validateFileSize(body.size, kind, serverLimit)
  checkSize()
  await probeMediaDuration(file, kind)

  stopIfCancelled()
  report.stage('credentials')
  const [access, digest] = await Promise.all([
    getStoreAccess(scope),
    digestOf(body, typeof file === 'string' ? 'md5' : 'sha256'),
  ])
  // Waiting for the access and the digest takes time, in which the user may have cancelled.
  stopIfCancelled()
  report.stage('validation')
  checkSize(access.maxUploadSizeBytes)

  const { store, baseDir, publicBase } = access
  // The digest is cut to at most 32 characters, since SHA-256 in hex has 64 and MD5 has 32.
  const key = generateFilePath(scope, { name, kind, digest: digest.slice(0, 32) }, baseDir)
  report.stage('put')
  onProgress(0)
  try {
    await store.putObject({
      key,
      body,
      contentType: type,
      signal,
      onProgress: (fraction) => {
        // For a path, the listener hears only 0 and 100. For a `File`, a fraction of 0.256 is told
        // as 26.
        if (typeof file !== 'string') onProgress(Math.round(fraction * 100))
      },
    })
  } catch (error) {
    // Only failures of the transfer are translated; those of earlier steps reach the caller as
    // they are.
    throw asUploadError(error)
  }
  onProgress(100)
  return `${publicBase}/${key}`
}

/** Uploads a file, which may be given by its path. */
export async function uploadFile(
  file: string | File,
  scope: UploadScope,
  /** 0 to 100. */
  onProgress?: (percent: number) => void,
  options: UploadOptions = {},
): Promise<string> {
  const report = createUploadFailureReporter(scope, file, options)
  // Keeps a listener's exception from failing the upload, even at 100, when the file is already
  // stored.
  const tell = (percent: number) => {
    try {
      onProgress?.(percent)
    } catch (error) {
      console.error('[Upload] a progress listener failed', error)
    }
  }
  try {
    // Without `await`, a rejection would leave this function past the `catch` and never be
    // reported.
    return await run(file, scope, report, tell, options)
  } catch (error) {
    report.fail(error)
    throw error
  }
}
