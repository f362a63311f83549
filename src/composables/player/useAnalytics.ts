/** The counters of a song on the server: plays, plays to the end, shares. Reporting never fails a caller. */
import { storage } from '@/runtime/storage'
import { type ApiResponse, isSuccess } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { getLogUserId } from '@/utils/logUserIds'
import { asRecord, type ServerRecord } from '@/utils/serverFields'
import { useSocialState } from '../social/useSocialState'

type OnCount = (count: number) => void
type OnError = (error: unknown) => void

/**
 * In ms. A dropped repeat does not extend the wait, which runs from the report that was let
 * through.
 */
const DEBOUNCE = 10_000

const counterDebounceTimes = new Map<string, number>()
/**
 * The last play the server has counted. It blocks repeats after the debounce has run out, until
 * another play is counted or the tracking is cleared.
 */
let lastReportedPlayKey: string | undefined

/**
 * Song 7 with play id a gives 7:a. Without an id the key is just 7, so such plays of one song look
 * the same until clearPlayTrackingState runs.
 */
const playKeyOf = (songId: number, playId?: string) =>
  playId ? `${songId}:${playId}` : `${songId}`

/**
 * Asking also claims the key: a false result has already stored the time, before the caller awaits
 * anything, so two calls in a row cannot both pass. A caller whose report fails must delete the
 * key again. Expired keys of both counters are swept out on the way.
 */
function isDebounced(key: string): boolean {
  const now = Date.now()
  for (const [known, time] of counterDebounceTimes) {
    if (now - time >= DEBOUNCE) counterDebounceTimes.delete(known)
  }
  if (counterDebounceTimes.has(key)) return true
  counterDebounceTimes.set(key, now)
  return false
}

/**
 * Turns an unsuccessful answer into an exception, with the server's own message if it has one, so
 * that the trackers handle it in the same catch as a failed request.
 */
function dataOf(answer: ApiResponse<ServerRecord>, failure: string): ServerRecord {
  if (!isSuccess(answer)) throw new Error(answer?.msg || failure)
  return answer.data ?? {}
}

async function trackPlayCount(
  songId: number,
  onSuccess?: OnCount,
  onError?: OnError,
  playId?: string,
): Promise<void> {
  // Written as a negation so that NaN is turned away too.
  if (!(songId > 0)) return console.warn('无效的歌曲ID:', songId)
  const playKey = playKeyOf(songId, playId)
  const key = `play:${playKey}`
  // The counted play is checked first, so a repeat of it leaves no new debounce entry.
  if (playKey === lastReportedPlayKey || isDebounced(key)) return
  try {
    const data = dataOf(await songService.incrementPlayCount(songId, playId), '上报播放次数失败')
    lastReportedPlayKey = playKey
    onSuccess?.(data.play_count)
  } catch (error) {
    console.error('播放次数上报失败:', error)
    counterDebounceTimes.delete(key)
    // An error thrown by onSuccess lands here as well, when the play is already marked as counted;
    // the mark has to go for a retry to be sent.
    if (lastReportedPlayKey === playKey) lastReportedPlayKey = undefined
    onError?.(error)
  }
}

/**
 * Relies on the debounce alone, so the same play can count again after ten seconds, and
 * clearPlayTrackingState does not shorten that.
 */
async function trackPlayEndCount(
  songId: number,
  onSuccess?: OnCount,
  onError?: OnError,
  playId?: string,
): Promise<void> {
  if (!(songId > 0)) return console.warn('无效的歌曲ID:', songId)
  const key = `play_end:${playKeyOf(songId, playId)}`
  if (isDebounced(key)) return
  try {
    const data = dataOf(await songService.incrementPlayEndCount(songId, playId), '上报完播次数失败')
    onSuccess?.(data.play_end_count)
  } catch (error) {
    console.error('完播次数上报失败:', error)
    counterDebounceTimes.delete(key)
    onError?.(error)
  }
}

/** Call this for a new play, so that the same song counts again. */
function clearPlayTrackingState(): void {
  for (const key of counterDebounceTimes.keys()) {
    // The colon matters: keys that begin with play_end: stay.
    if (key.startsWith('play:')) counterDebounceTimes.delete(key)
  }
  lastReportedPlayKey = undefined
}

export const shareCountChannels = [
  'friend',
  'timeline',
  'copy_link',
  'system',
  'wechat_note',
  'douyin_friend',
  'douyin_video',
] as const

/** Time in ms within which a visitor's repeated shares of a song in the same way count as one. */
const SHARE_WINDOW = 600_000
const NO_ADDRESS = new Set(['', 'unknown', '-', '127.0.0.1', '::1'])

/**
 * Covers the time between sending a share and noting it in the storage, when the log cannot yet
 * reveal a repeat.
 */
const shareCountInFlight = new Map<string, Promise<number>>()

/**
 * Signed-in users are told apart by id, guests by the address the server sees. The prefixes keep
 * the two kinds of identity from meeting in one log.
 */
async function readVisitorIdentity(): Promise<string> {
  const userId = getLogUserId()
  if (userId) return `uid:${userId}`
  const answer = await songService.getShareClientIp()
  const address = isSuccess(answer) ? String(answer.data?.client_ip ?? '').trim() : ''
  if (NO_ADDRESS.has(address)) throw new Error('无法识别分享访客 IP')
  return `ip:${address}`
}

/**
 * The log comes from storage, so a value may be no number. A time in the future, as after the
 * clock is set back, is not recent, or it could block shares for longer than the window.
 */
const isRecent = (time: unknown): time is number =>
  typeof time === 'number' && time <= Date.now() && Date.now() - time < SHARE_WINDOW

const shareCountRequestLog = (logKey: string) => asRecord(storage.get(logKey))

/**
 * Reads the log again instead of taking the one countShare saw, because a share through another
 * channel may have been noted during the request. Rewriting it also drops expired entries.
 */
function noteShare(logKey: string, requestKey: string): void {
  const recent = Object.entries(shareCountRequestLog(logKey)).filter(([, time]) => isRecent(time))
  storage.keep(logKey, { ...Object.fromEntries(recent), [requestKey]: Date.now() })
}

async function countShare(songId: number, channel: string, identity: string): Promise<number> {
  const logKey = `share_count_requests_v2:${identity}`
  const requestKey = `${songId}:${channel}`
  // Decided once, before the request. A share that is merely read is not noted later, so the
  // window runs from the counted one and repeats do not prolong it.
  const isCounted = isRecent(shareCountRequestLog(logKey)[requestKey])
  const count = isCounted
    ? await readShareCount(songId)
    : dataOf(await songService.incrementShareCount(songId, channel), '分享计数申请失败').share_count
  // Runs before anything is stored: after an unusable count, the next attempt is sent again. A
  // failed readShareCount ends here too, as undefined.
  if (typeof count !== 'number' || !Number.isFinite(count) || count < 0) {
    throw new Error('服务端未返回有效分享数')
  }
  useSocialState().updateShareCount(songId, count)
  if (!isCounted) noteShare(logKey, requestKey)
  return count
}

async function readShareCount(songId: number): Promise<unknown> {
  const answer = await songService.getBasicInfoBatch([songId])
  if (!isSuccess(answer) || !Array.isArray(answer.data)) return undefined
  return answer.data.find(({ id }) => Number(id) === songId)?.share_count
}

async function trackShareCount(
  songId: number,
  channel: string,
  onSuccess?: OnCount,
  onError?: OnError,
): Promise<void> {
  const isKnown = (shareCountChannels as readonly string[]).includes(channel)
  if (!isKnown || !Number.isSafeInteger(songId) || songId <= 0) return
  try {
    const identity = await readVisitorIdentity()
    const key = [identity, songId, channel].join(':')
    // No await stands between this lookup and the set below, so two equal shares cannot both start
    // a request. The later one waits for the same promise and passes the count to its own
    // callbacks.
    const running = shareCountInFlight.get(key)
    const share = running ?? countShare(songId, channel, identity)
    if (!running) {
      shareCountInFlight.set(key, share)
      // The empty catch belongs to this side chain only, which would otherwise raise an unhandled
      // rejection. The await below still receives the error.
      void share.catch(() => {}).finally(() => shareCountInFlight.delete(key))
    }
    onSuccess?.(await share)
  } catch (error) {
    console.error('分享计数申请失败:', error)
    onError?.(error)
  }
}

const analytics = {
  trackPlayCount,
  trackShareCount,
  trackPlayEndCount,
  clearPlayTrackingState,
}

export const useAnalytics = () => analytics
