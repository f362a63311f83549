/** The names of the player's failures in the developers' log. */
import { describeHttpStatus } from '@/utils/logText'
import { normalizeNativeErrorSnapshot } from '@/utils/nativeErrors'

/**
 * The category picks the wording in describeIssue, and the reporter uses it to put a failure down
 * to the player or to the song. A failure that matches no pattern becomes playback_unknown.
 */
type IssueCategory =
  | 'player_environment'
  | 'player_command'
  | 'network'
  | 'http'
  | 'resource_missing'
  | 'source_format'
  | 'decode'
  | 'playback_unknown'

const playerInitStageLabels: Record<string, string> = {
  resolve_context: '获取应用上下文',
  load_native_classes: '加载原生模块',
  create_controller: '创建控制器',
  await_controller: '连接媒体服务',
  configure_controller: '配置控制器',
  apply_pending_queue: '提交播放队列',
  activate_audio_session: '激活音频会话',
  create_fallback: '创建兼容播放器',
  start_fallback: '启动兼容播放',
}

/**
 * Gives an empty string without a stage, so callers can put it into a sentence unconditionally. A
 * stage without a label shows under its raw name: create_controller gives （创建控制器）, some_stage
 * gives （some_stage）.
 */
export const inStage = (stage?: string): string =>
  stage ? `（${playerInitStageLabels[stage] ?? stage}）` : ''

/**
 * The first pattern that matches the failure's code or kind decides. Numbers are the background player's
 * codes, the names in capitals are Android's.
 */
const categories: [IssueCategory, RegExp][] = [
  ['player_environment', /^(initialization_error|audio_session_failed|player_init_failed)$/],
  ['player_command', /^(command_rejected|empty_url|seek_failed)$/],
  ['network', /^(ERROR_CODE_IO_NETWORK_.*|10002)$/],
  ['http', /^ERROR_CODE_IO_BAD_HTTP_STATUS$/],
  ['resource_missing', /^(ERROR_CODE_IO_FILE_NOT_FOUND|10004|source_missing)$/],
  ['source_format', /^(ERROR_CODE_PARSING_.*|ERROR_CODE_IO_INVALID_HTTP_CONTENT_TYPE)$/],
  ['player_environment', /^ERROR_CODE_DECODER_(INIT|QUERY)_FAILED$/],
  ['decode', /^(ERROR_CODE_DECODING_.*|10003)$/],
]

export function classifyPlayerIssue(code: string, kind = ''): IssueCategory {
  // Each pattern is tried on the code and then on the kind before the next pattern gets its turn,
  // so the order of the list outranks the code. The code ERROR_CODE_DECODING_FAILED with the kind
  // initialization_error is therefore player_environment, not decode.
  const known = categories.find(([, pattern]) => pattern.test(code) || pattern.test(kind))
  return known?.[0] ?? 'playback_unknown'
}

/** True if the network failed: then the song itself may be fine. */
export function isNetworkFailure(error: unknown): boolean {
  const { code, kind } = normalizeNativeErrorSnapshot(error)
  return classifyPlayerIssue(code, kind) === 'network'
}

export function describeIssue(
  category: IssueCategory,
  { code, message, httpStatus }: { code: string; message: string; httpStatus?: number },
): string {
  // A known status tells more than the category, so it wins over all cases below. A status of 0
  // counts as unknown.
  if (httpStatus) return `${describeHttpStatus(httpStatus)}（HTTP ${httpStatus}）`
  if (category === 'http') return '返回异常 HTTP 响应，具体状态码未提供'
  if (code === 'media3_not_integrated') return 'Media3 原生模块检查未通过'
  if (category === 'source_format') return `音源无法解析：${message}`
  if (category === 'decode') return `音频解码失败：${message}`
  if (category === 'network') return `网络请求失败：${message}`
  return code === 'source_missing' ? '歌曲缺少音频地址' : message
}
