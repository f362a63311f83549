/** Functions that remove secrets, addresses and paths from texts for logs. */

const bearerTokenPattern = /(Bearer)\s+[\w.~+/=-]+/gi
const sensitiveQueryParamPattern =
  /([?&](?:token|open_token|access_token|authorization|signature|sign|secret|key|(?:x-cos-)?security-token)=)[^&#\s]*/gi
const RESOURCE_URL = /(?:https?|file|content):\/\/[^\s<>"']*/gi

export function redactLogText(value: unknown, maxLength = 2048): string {
  const text = String(value ?? '')
    .replace(bearerTokenPattern, '$1 [REDACTED]')
    .replace(sensitiveQueryParamPattern, '$1[REDACTED]')
  return text.length > maxLength ? `${text.slice(0, maxLength)}...[truncated]` : text
}

/** Removes all addresses from messages of players and uploads, because some of them give access to a file. */
export function scrubResourceUrls(value: unknown, maxLength = 1024): string {
  return String(value ?? '')
    .replace(RESOURCE_URL, '[resource]')
    .slice(0, maxLength)
}

const LOCAL_PATH =
  /\/(?:storage|data|private|var)\/[^\s<>"']*|\b_(?:doc|tmp|downloads|documents)\/[^\s<>"']*/gi

/** Removes paths of the user's own files. */
export const withoutLocalPaths = (text: string): string => text.replace(LOCAL_PATH, '[local_file]')

const statusTexts: Record<number, string> = {
  401: '认证未通过',
  403: '访问被拒绝',
  404: '资源不存在',
  429: '请求被限流',
}

/** Describes a status for readers of the logs, not for users. */
export function describeHttpStatus(status: number): string {
  return statusTexts[status] ?? (status >= 500 ? '上游服务异常' : '返回异常 HTTP 响应')
}
