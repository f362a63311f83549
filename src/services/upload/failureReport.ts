/**
 * Writes one log entry for a failed upload, without local paths and file names. Its texts are for
 * developers.
 */
import { extensionOf } from '@/runtime/files'
import { describeHttpStatus, scrubResourceUrls, withoutLocalPaths } from '@/utils/logText'
import { asRecord, firstPresent } from '@/utils/serverFields'
import { clientLogger } from '../clientLogger'
import { logservClient } from '../logserv'
import type { UploadScope } from './uploadTypes'

/**
 * The stages are derived from these keys, so a new stage needs a label first. The two reading
 * stages share a label, but are tracked as different events.
 */
const uploadStageLabels = {
  validation: '文件校验',
  credentials: '获取上传凭证',
  sign_url: '生成上传地址',
  local_read: '读取本地文件',
  native_read: '读取本地文件',
  put: '上传文件',
}
export type UploadStage = keyof typeof uploadStageLabels

/**
 * The keys must equal the error's code exactly. A text found here goes before the description of
 * the HTTP status.
 */
const cosErrorTexts: Record<string, string> = {
  SignatureDoesNotMatch: 'COS 签名不匹配',
  AccessDenied: 'COS 拒绝访问',
  RequestTimeTooSkewed: '请求时间与服务端偏差过大',
  'Request has expired': '上传签名已过期',
  NoSuchBucket: '目标存储桶不存在',
  EntityTooLarge: '文件超过服务端大小限制',
}

/** Event names by stage; all other stages are "upload_file_error". */
const trackedAs: Partial<Record<UploadStage, string>> = {
  credentials: 'cos_init_error',
  native_read: 'app_file_read_error',
  put: 'app_cos_put_error',
}

/** Returns the kind of a file's path, never the path itself. */
function pathCategoryOf(file: string | File): string {
  if (typeof file !== 'string') return 'file_object'
  if (file.startsWith('content://')) return 'content_uri'
  if (file.startsWith('file://')) return 'file_uri'
  // The folder name must be whole: "_doc/a.mp3" is app_virtual, while "_docs/a.mp3" falls through
  // to "other".
  if (/^_(?:doc|tmp|documents|downloads)(?:\/|$)/i.test(file)) return 'app_virtual'
  return file.startsWith('/') ? 'absolute' : 'other'
}

/**
 * Made for one upload. The caller names each stage as it begins, and a failure is put down to the
 * last one named unless the error carries its own `uploadStage`.
 */
export interface FailureReporter {
  stage(name: UploadStage): void
  fileSize(bytes: number): void
  /** Reports only the first failure. Ignores cancelled uploads. */
  fail(error: unknown): void
}

export function createUploadFailureReporter(
  scope: UploadScope,
  file: string | File,
  options: { fileName?: string } = {},
): FailureReporter {
  const started = Date.now()
  // The random part keeps apart uploads that start in the same millisecond. The issue id is built
  // from this one.
  const operation = `upload-${started.toString(36)}-${Math.random().toString(36).slice(2)}`
  const path = typeof file === 'string' ? file : ''
  // Without a given name the whole path stands in, so the extension can still be found and the
  // text removed from messages.
  const fileName = options.fileName || path || (file as File).name || ''
  let stage: UploadStage = 'validation'
  let size = typeof file === 'string' ? undefined : file.size
  let isReported = false

  // The path goes before the name: a path often contains the name, and would no longer match once
  // that was replaced. The checks for "" matter too, as replaceAll with an empty text would turn
  // "ab" into "[file]a[file]b[file]".
  function withoutNames(text: unknown): string {
    let cleaned = withoutLocalPaths(scrubResourceUrls(text))
    if (path) cleaned = cleaned.replaceAll(path, '[local_file]')
    return fileName ? cleaned.replaceAll(fileName, '[file]') : cleaned
  }

  function report(error: unknown): void {
    const failure = asRecord(error)
    // An error without a cause is its own cause, so the texts below are looked up in the innermost
    // error first and then in its wrapper.
    const cause = asRecord(failure.cause ?? error)
    const failedAt: UploadStage = failure.uploadStage ?? stage
    const status = Number(firstPresent(failure.statusCode, failure.status))
    // 0 stands for no usable status: "403" gives 403, but a missing value, 0 or 700 gives 0, and
    // the line then has no HTTP part.
    const httpStatus = Number.isInteger(status) && status >= 100 && status <= 599 ? status : 0
    const code = String(firstPresent(failure.code, failure.errCode) ?? 'UPLOAD_FAILED')
    const said = firstPresent(cause.message, cause.errMsg, failure.message, failure.errMsg)
    const message = withoutNames(said ?? '底层未提供错误说明')
    const transportCode = firstPresent(cause.errCode, failure.errCode)
    const isReading = failedAt === 'local_read' || failedAt === 'native_read'
    const isRejected = failedAt === 'validation'

    // From the most exact text to the least: AccessDenied with status 403 while putting gives
    // "文件上传失败（上传文件）：COS 拒绝访问，HTTP 403".
    const summary = cosErrorTexts[code] ?? (httpStatus ? describeHttpStatus(httpStatus) : message)
    const opening = isRejected ? '上传已拦截' : '文件上传失败'
    const line =
      `${opening}（${uploadStageLabels[failedAt]}）：${summary}` +
      (httpStatus ? `，HTTP ${httpStatus}` : '')
    // Shared by both kinds of log entry below. The plain name "Error" is left out because it tells
    // nothing, and the transport code appears only if it differs from `error_code`, compared as
    // text.
    const entry = {
      business_module: 'upload',
      operation_id: operation,
      issue_id: `${operation}-failed`,
      business_file: 'src/services/uploadService',
      business_action: 'upload_file',
      error_code: code,
      error_name: cause.name === 'Error' ? undefined : cause.name,
      error_message: message,
      details: {
        upload_scope: scope.type,
        failure_stage: failedAt,
        file_extension: extensionOf(fileName.replace(/[?#].*/s, '')) || undefined,
        file_size_bytes: failure.fileSizeBytes ?? size,
        duration_ms: Math.max(0, Date.now() - started),
        http_status: httpStatus || undefined,
        request_id: failure.requestId ? scrubResourceUrls(failure.requestId, 128) : undefined,
        path_category: isReading ? pathCategoryOf(file) : undefined,
        transport_error_code:
          transportCode && String(transportCode) !== code ? transportCode : undefined,
      },
    }
    // A `File` refused while being put has an event of its own, which also carries the status as
    // `http_status` instead of `status_code`.
    const isObjectRefused = failedAt === 'put' && typeof file !== 'string'
    const event = isObjectRefused ? 'cos_upload_error' : trackedAs[failedAt]
    logservClient.track(event ?? 'upload_file_error', {
      error_message: message,
      error_code: code,
      [isObjectRefused ? 'http_status' : 'status_code']: entry.details.http_status,
      request_id: entry.details.request_id,
      failure_stage: failedAt,
      path_category: pathCategoryOf(file),
      scope,
    })
    // A file stopped by validation is an expected outcome, so it is logged as an event and not as
    // an issue.
    if (isRejected) {
      clientLogger.info('file_upload_rejected', line, { ...entry, log_type: 'event' })
    } else {
      clientLogger.error('file_upload_failed', undefined, {
        ...entry,
        log_type: 'issue',
        message: line,
      })
    }
  }

  return {
    stage: (name) => void (stage = name),
    fileSize: (bytes) => void (size = bytes),
    fail(error) {
      // Returns before the flag is set, so a cancelled upload doesn't use up the single report.
      if (isReported || asRecord(error).name === 'AbortError') return
      // Set before reporting, so that a report that breaks off halfway isn't repeated.
      isReported = true
      try {
        report(error)
      } catch (fault) {
        // A fault while reporting stays here; thrown on, it would reach the caller in the middle
        // of handling the upload's own error.
        console.warn('[Upload] a failure was not reported', fault)
      }
    },
  }
}
