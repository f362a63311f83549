/** Reports playback problems to the developers: each once, and again when it is over. */
import { clientLogger, type ClientLogFields } from '@/services/clientLogger'
import { type NativeErrorSnapshot, normalizeNativeErrorSnapshot } from '@/utils/nativeErrors'
import { randomText } from '@/utils/randomText'
import { classifyPlayerIssue, describeIssue, inStage } from './issueKinds'

/**
 * operationId, the song or media key, and sourceUrl together tell one issue from another. A change
 * in one of them drops the open issue without a recovery entry.
 */
export interface PlayerIssueContext {
  /** Identifies a play, whose failures belong together. */
  operationId: string
  player: string
  businessFile: string
  songId?: string
  mediaKey?: string
  sourceUrl: string
  /** Seconds. */
  position: number
  playing: boolean
}

export type FallbackResult = 'started' | 'skipped' | 'failed'

/**
 * Limits the failures logged per issue. The markers for fallbacks and reconnects sit in the same
 * set and use up places too, so the first retry takes two.
 */
const MOST_ENTRIES = 12
/**
 * Seconds of continuous playback that end an issue. The text of the recovery entry repeats this
 * number as a literal, so change both together.
 */
const RECOVERED_AFTER = 5
/**
 * A longer step between two positions, in seconds, counts as a jump and not as playback.
 */
const LONGEST_STEP = 2

const errorFields = ({ name, code, message, stack }: NativeErrorSnapshot): ClientLogFields => ({
  error_name: name || undefined,
  error_code: code,
  error_message: message,
  error_stack: stack,
})

export function createPlayerIssueReporter() {
  const reporterId = `player-${Date.now().toString(36)}-${randomText()}`
  // Counts on through every reset, so an ID is not used twice by this reporter.
  let issues = 0
  let issueKey = ''
  /** Empty while nothing is wrong. */
  let issueId = ''
  /** Events of this issue that were reported already. */
  const reported = new Set<string>()
  // The last position seen, or undefined if the next one only sets the starting point.
  let baseline: number | undefined
  let progressed = 0
  let isSeeking = false

  function clearProgress(): void {
    baseline = undefined
    progressed = 0
  }

  // Keeps issueKey, as the play itself goes on. A later failure of the same play gets a new ID and
  // may repeat entries of the closed issue.
  function closeIssue(): void {
    issueId = ''
    reported.clear()
    clearProgress()
  }

  function reset(): void {
    issueKey = ''
    isSeeking = false
    closeIssue()
  }

  // Must run before the state of an issue is read or written, or a failure would be added to the
  // issue of the previous song. With an unchanged key it does nothing.
  function bind({ operationId, songId, mediaKey, sourceUrl }: PlayerIssueContext): void {
    const key = [operationId, songId || mediaKey || '', sourceUrl].join('|')
    if (key === issueKey) return
    reset()
    issueKey = key
  }

  function baseFields({ operationId, businessFile }: PlayerIssueContext): ClientLogFields {
    // Building the fields is what opens an issue: the first call creates the ID and later calls
    // reuse it until the issue closes.
    issueId ||= `${reporterId}-${++issues}`
    return {
      business_module: 'player',
      operation_id: operationId,
      issue_id: issueId,
      business_file: businessFile,
      business_action: 'play_audio',
    }
  }

  function report(
    error: unknown,
    context: PlayerIssueContext,
    fallbackCode: string,
    isRetry: boolean,
  ): void {
    // Comes before bind, so that an aborted command leaves the open issue and its progress
    // untouched.
    if (error instanceof Error && error.name === 'AbortError') return
    bind(context)
    const failure = normalizeNativeErrorSnapshot(error, fallbackCode)
    const { code, kind, name, httpStatus, nativeCode, stage } = failure
    const { player, songId } = context
    // The message is not part of the signature, so the same code with another text is not logged
    // again. isRetry is part of it, so a retry doesn't hide the final failure with the same code.
    const signature = [player, isRetry, code, httpStatus, name, nativeCode, stage].join('|')
    if (reported.has(signature) || reported.size >= MOST_ENTRIES) return
    reported.add(signature)
    if (isRetry) reported.add('reconnect')
    clearProgress()

    const category = classifyPlayerIssue(code, kind)
    // Failures of the player itself leave out the song and its source, which are not to blame.
    const isOfPlayer = isRetry || category === 'player_environment'
    const failed = reported.has('fallback:started') ? '回退后播放仍失败' : '音频播放失败'
    const summary = [
      isOfPlayer ? '播放器初始化失败' : failed,
      inStage(stage),
      `：${describeIssue(category, failure)}`,
      !isOfPlayer && songId ? `；歌曲 ${songId}` : '',
      isRetry ? '；准备自动重连一次' : '',
    ].join('')
    const fields: ClientLogFields = {
      ...baseFields(context),
      ...errorFields(failure),
      log_type: 'issue',
      business_action: isOfPlayer ? 'initialize_player' : 'play_audio',
      details: {
        player,
        ...(!isOfPlayer && sourceDetails(context)),
        failure_stage: stage,
        http_status: httpStatus,
        native_code: nativeCode,
        request_id: failure.requestId,
        missing_class: failure.missingClass,
        content_type: category === 'source_format' ? failure.contentType : undefined,
      },
    }
    if (isRetry) clientLogger.warn('player_initialization_retry', summary, fields)
    else clientLogger.error('player_playback_failed', undefined, { ...fields, message: summary })
  }

  function reportFallback(
    result: FallbackResult,
    context: PlayerIssueContext,
    error?: unknown,
    stage?: string,
  ): void {
    bind(context)
    const marker = `fallback:${result}`
    // A skipped fallback alone is no problem and must not open an issue, while a started or failed
    // one does so through baseFields.
    if ((result === 'skipped' && !issueId) || reported.has(marker)) return
    reported.add(marker)
    clearProgress()
    const failure = error ? normalizeNativeErrorSnapshot(error, 'fallback_failed') : undefined
    const text = {
      started: 'Media3 初始化失败，开始切换兼容播放器',
      skipped: '未执行播放器回退：当前播放状态不满足回退条件',
      failed: `播放器回退失败${inStage(stage)}：${failure?.message ?? '兼容播放器不可用'}`,
    }[result]
    const fields: ClientLogFields = {
      ...baseFields(context),
      ...(failure && errorFields(failure)),
      log_type: result === 'failed' ? 'issue' : 'event',
      business_action: 'fallback_player',
      details: {
        from_player: 'android_media3',
        to_player: 'background_audio',
        fallback_result: result,
        failure_stage: stage,
      },
    }
    if (result === 'failed') {
      clientLogger.error('player_fallback_failed', undefined, { ...fields, message: text })
    } else clientLogger.info('player_fallback', text, fields)
  }

  /** Call this for every new position. An issue ends only when the sound really moves on. */
  function followProgress(context: PlayerIssueContext): void {
    bind(context)
    // Forgetting the starting point here keeps a pause or a seek from counting as playback. The
    // first position afterwards adds nothing.
    if (!issueId || !context.playing || isSeeking) return clearProgress()
    const { position, player, songId } = context
    if (!Number.isFinite(position)) return
    const step = baseline === undefined ? 0 : position - baseline
    baseline = position
    // A step backwards or a jump discards what was gathered. Positions 40 and 41.5 give 1.5
    // seconds, then 44 is a step of 2.5 and sets the sum back to 0, with 44 as the new starting
    // point.
    progressed = step < 0 || step > LONGEST_STEP ? 0 : progressed + step
    if (progressed < RECOVERED_AFTER) return
    const reconnected = reported.has('reconnect') ? 'Media3 自动重连后' : '当前播放器'
    const label = reported.has('fallback:started') ? '兼容播放器' : reconnected
    clientLogger.info('player_playback_recovered', `播放已恢复：${label}实际进度累计推进 5 秒`, {
      ...baseFields(context),
      log_type: 'recovery',
      details: { player, song_id: songId || undefined },
    })
    // Must follow the log entry, which still needs the issue's ID and markers.
    closeIssue()
  }

  return {
    /** Ignores a failure without a context, as it belongs to something that no longer plays. */
    error(error: unknown, context?: PlayerIssueContext, fallbackCode = ''): void {
      if (context) report(error, context, fallbackCode || 'unknown', false)
    },
    /** Reports a failed start that the native player repeats itself. */
    retry(error: unknown, context?: PlayerIssueContext): void {
      if (context) report(error, context, 'unknown', true)
    },
    fallback(
      result: FallbackResult,
      context?: PlayerIssueContext,
      error?: unknown,
      stage?: string,
    ): void {
      if (context) reportFallback(result, context, error, stage)
    },
    progress(context?: PlayerIssueContext): void {
      if (context) followProgress(context)
    },
    // Positions don't count from here until seeked or reset is called, even if the player reports
    // them as playing.
    seeking(): void {
      isSeeking = true
      clearProgress()
    },
    seeked(): void {
      isSeeking = false
      clearProgress()
    },
    interruptProgress: clearProgress,
    hasPendingIssue: () => issueId !== '',
    reset,
  }
}

/**
 * Media keys with other characters, or longer than 128, are left out of the log.
 */
const PLAIN_KEY = /^[\w-]{1,128}$/

function sourceDetails({ songId, mediaKey = '', sourceUrl, position }: PlayerIssueContext) {
  return {
    song_id: songId || undefined,
    media_key: PLAIN_KEY.test(mediaKey) ? mediaKey : undefined,
    source: sourceUrl || undefined,
    position_seconds: position > 0 ? position : undefined,
  }
}
