/** Reports to the developers that the phone refused a share, without the paths of the user's files. */
import { clientLogger } from '@/services/clientLogger'
import { describeHttpStatus, scrubResourceUrls, withoutLocalPaths } from '@/utils/logText'
import { randomText } from '@/utils/randomText'
import { asRecord, firstPresent } from '@/utils/serverFields'
import type { NativeShareRequest } from './nativeShare'

/**
 * Keeps only the host and the file extension of the cover. For "cover.PNG!thumb?w=200" the query
 * is cut off first, then the pattern skips the "!thumb" suffix, which leaves "png".
 */
function coverFacts(imageUrl: string) {
  // The constructor throws on text that is no absolute URL, such as an empty string, so
  // parsability is tested first.
  const address = URL.canParse(imageUrl) ? new URL(imageUrl) : undefined
  const isWeb = address !== undefined && /^https?:$/.test(address.protocol)
  const extension = /\.([a-z0-9]{1,10})(?:![^/]*)?$/i.exec(imageUrl.replace(/[?#].*/s, ''))
  return {
    cover_host: isWeb ? address.host : 'local_or_empty',
    cover_extension: extension?.[1]?.toLowerCase() ?? 'unknown',
  }
}

/**
 * Call this before the share starts: the start time taken here gives both the operation id and,
 * once the returned function runs, the duration.
 */
export function createShareFailureReporter(request: NativeShareRequest) {
  const startedAt = Date.now()
  const operation = `share-${startedAt.toString(36)}-${randomText()}`
  return (error: unknown): void => {
    const { code, errCode, message, errMsg, statusCode, status } = asRecord(error)
    const error_code = scrubResourceUrls(firstPresent(code, errCode, 'SHARE_FAILED'), 128)
    const error_message = withoutLocalPaths(
      scrubResourceUrls(message || errMsg || '底层未提供错误说明'),
    )
    // A missing status becomes NaN, and null becomes 0. Both fail the check below, so only whole
    // numbers from 100 to 599 are logged; the text "404" passes as 404.
    const answered = Number(firstPresent(statusCode, status))
    const http_status =
      Number.isInteger(answered) && answered >= 100 && answered <= 599 ? answered : undefined
    // Logged in the details only where it differs from `error_code`, so the same code isn't given
    // twice.
    const transport = errCode === undefined ? undefined : scrubResourceUrls(errCode, 128)
    // A valid HTTP status takes precedence over the error's own text in the summary line.
    const summary = http_status ? describeHttpStatus(http_status) : error_message
    clientLogger.error('share_failed', undefined, {
      business_module: 'share',
      business_file: request.businessFile,
      business_action: `share_${request.channel}`,
      operation_id: operation,
      log_type: 'issue',
      issue_id: `${operation}-1`,
      error_code,
      error_message,
      message: `分享失败（调用原生分享）：${summary}`,
      details: {
        entry_type: request.entryType,
        entry_id: request.entryId,
        channel: request.channel,
        failure_stage: 'native',
        ...coverFacts(request.imageUrl),
        duration_ms: Math.max(0, Date.now() - startedAt),
        transport_error_code: transport === error_code ? undefined : transport,
        http_status,
      },
    })
  }
}
