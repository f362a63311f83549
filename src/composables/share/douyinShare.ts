/** Shares a song or a video in Douyin: one at a time, and with a time limit. */
import { getPlugin } from '@/native'
import type { DouyinShareAnswer } from '@/native/qovaDouyinShare'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { toAbsolutePath } from '@/runtime/files'
import { onAppHide, onAppShow } from '@/runtime/lifecycle'
import { parseQuery } from '@/runtime/navigation'
import { buildEnv } from '@/utils/buildEnv'
import { isPrivacyAgreed } from '@/utils/privacy'
import { parseRecord } from '@/utils/serverFields'
import { detectAppPlatform, isGooglePlayBuild } from '@/utils/systemInfo'

/**
 * The plugin gets these fields as JSON, along with a request id, the mini app path and an absolute
 * video path.
 */
export interface DouyinShareRequest {
  /** A card for a chat or group, a story for the day, or a video on the user's own account. */
  scene: 'im' | 'daily' | 'publish'
  title: string
  summary: string
  /** The song's web link. */
  href: string
  imageUrl: string
  /** Only for "publish". */
  videoPath?: string
}

/**
 * "unconfirmed" means that the result isn't known: the plugin said so, the time ran out, or asking
 * it again failed.
 */
export type DouyinShareOutcome = 'success' | 'cancel' | 'unconfirmed'

/** Time in ms that the plugin has to answer after the user has returned. Then the app asks it. */
const RESUME_AFTER = 1_200
/**
 * Time in ms after which a share without an answer ends as "unconfirmed", so that it can't block
 * later ones for good.
 */
const GIVES_UP_AFTER = 180_000

/**
 * These statuses resolve the share. Any other rejects it.
 */
const outcomes = new Set(['success', 'cancel', 'unconfirmed'])
/**
 * Statuses with a message of their own. One that isn't listed gets the general failure text.
 */
const refusals: Record<string, PlainMessageKey> = {
  not_installed: 'douyin_share.not_installed',
  unsupported: 'douyin_share.unsupported',
  album_denied: 'douyin_share.album_denied',
  busy: 'douyin_share.busy',
  invalid_content: 'douyin_share.invalid_content',
}

const refusal = (key: PlainMessageKey) => new Error(translate(key))
const failed = () => refusal('douyin_share.failed')

export function isDouyinShareAvailable(): boolean {
  if (detectAppPlatform() === 'app' || isGooglePlayBuild()) return false
  // A plugin that throws counts as unavailable, so callers need no error handling.
  try {
    return getPlugin('qovaDouyinShare')?.isDouyinShareAvailableByJs() === true
  } catch {
    return false
  }
}

/**
 * Accepts whole numbers from 1 to 2^53 - 1 without leading zeros. "0012" fails the pattern, and a
 * number too large to be held exactly fails the second test.
 */
const isNumber = (text: string) => /^[1-9]\d*$/.test(text) && Number.isSafeInteger(Number(text))

/** Returns the song's page in Douyin's mini program, or undefined if the link isn't exactly that of a song. */
function miniAppUrl(href: string): string | undefined {
  // A second "?" leaves something in `rest`, which refuses the link.
  const [page, query = '', ...rest] = href.split('?')
  if (page !== `${buildEnv.H5_BASE_URL}/pages/song/share` || rest.length || query.includes('#')) {
    return undefined
  }
  // Repeated names are counted in the raw text, because the parsed object has room for one value
  // per name: "id=1&id=2" would otherwise pass with one of them.
  const names = query.split('&').map((pair) => pair.split('=', 1)[0])
  const known = ['id', 'from', 'invite_uid']
  if (known.some((name) => names.filter((other) => other === name).length > 1)) return undefined
  const { id = '', from, invite_uid } = parseQuery(query)
  const isSound =
    isNumber(id) &&
    (from === undefined || from === 'share') &&
    (invite_uid === undefined || isNumber(invite_uid))
  if (!isSound) return undefined
  // The values need no encoding, as they are digits or "share" by now. "from=share&other=1&id=7"
  // becomes "id=7&from=share".
  const pairs = Object.entries({ id, from, invite_uid }).filter(([, value]) => value !== undefined)
  return `pages/song/share?${pairs.map(([name, value]) => `${name}=${value}`).join('&')}`
}

/**
 * Turns the plugin's JSON into an outcome, or throws an error whose message is meant for the user.
 */
function readAnswer(json: string): DouyinShareOutcome {
  const answer = parseRecord(json) as DouyinShareAnswer | undefined
  if (!answer) throw failed()
  if (outcomes.has(answer.status)) return answer.status as DouyinShareOutcome
  const text = translate(refusals[answer.status] ?? 'douyin_share.failed')
  // Missing parts and zeros are left out: the stage "save" with code 5 gives "(save/5)", with code
  // 0 just "(save)".
  const detail = [answer.stage, answer.code, answer.subCode].filter(Boolean).join('/')
  throw new Error(detail ? `${text} (${detail})` : text)
}

/**
 * Shared by all callers. It is set once a request has passed every check, and lowered however the
 * share ends.
 */
let isInFlight = false
/**
 * Keeps the request ids apart if two shares start in the same millisecond.
 */
let requests = 0

/** Rejects with a message for the user. */
export async function requestDouyinShare(request: DouyinShareRequest): Promise<DouyinShareOutcome> {
  const plugin = getPlugin('qovaDouyinShare')
  if (!plugin || !isDouyinShareAvailable()) throw refusal('douyin_share.unavailable')
  if (!isPrivacyAgreed()) throw refusal('douyin_share.privacy_required')
  // Nothing is awaited between this check and setting the flag, so two calls can't both get
  // through.
  if (isInFlight) throw refusal('douyin_share.busy')
  const { scene, title, href, imageUrl, videoPath } = request
  // The slash at the end matters: without it, a longer host name that begins like the app's own
  // address would pass.
  const isOwnLink = href.toLowerCase().startsWith(`${buildEnv.H5_BASE_URL.toLowerCase()}/`)
  const miniApp = scene === 'daily' ? miniAppUrl(href) : undefined
  const isWhole =
    title.trim() !== '' &&
    isOwnLink &&
    /^https:\/\//i.test(imageUrl) &&
    (scene !== 'publish' || Boolean(videoPath)) &&
    (scene !== 'daily' || miniApp !== undefined)
  if (!isWhole) throw refusal('douyin_share.invalid_content')

  isInFlight = true
  const requestId = `qova-${Date.now()}-${++requests}`
  // Undoes the timers and listeners below, and runs in the finally block after success and failure
  // alike.
  const stops: (() => void)[] = []
  try {
    // The plugin's answer, the time limit and a failed resume compete here. The first one settles
    // the promise, and later ones have no effect.
    return await new Promise<DouyinShareOutcome>((resolve, reject) => {
      let hasLeft = false
      let resume: ReturnType<typeof setTimeout> | undefined
      const limit = setTimeout(resolve, GIVES_UP_AFTER, 'unconfirmed')
      stops.push(
        () => clearTimeout(limit),
        () => clearTimeout(resume),
        onAppHide(() => {
          hasLeft = true
          clearTimeout(resume)
        }),
        onAppShow(() => {
          // Only a return after the app was hidden counts, since the user must have left for
          // Douyin first.
          if (!hasLeft) return
          // Replaces a wait that is still running, so that one return leads to one question.
          clearTimeout(resume)
          resume = setTimeout(() => {
            try {
              // The result of this call isn't used. An answer has to come through the callback
              // below, and the time limit still runs if none does.
              plugin.resumeDouyinShareByJs(requestId)
            } catch {
              resolve('unconfirmed')
            }
          }, RESUME_AFTER)
        }),
      )
      // A video path with one of these schemes is passed on unchanged, and any other is made
      // absolute.
      const isAddress = /^(?:https|file|content):/i.test(videoPath ?? '')
      const facts = {
        ...request,
        videoPath: videoPath && !isAddress ? toAbsolutePath(videoPath) : videoPath,
        requestId,
        miniAppUrl: miniApp,
      }
      try {
        plugin.requestDouyinShareByJs(JSON.stringify(facts), (json) => {
          // The callback may run long after the promise was set up, when a throw would no longer
          // reject it. So errors from readAnswer are passed on by hand.
          try {
            resolve(readAnswer(json))
          } catch (error) {
            reject(error as Error)
          }
        })
      } catch (cause) {
        console.warn('[Douyin] the plugin failed', cause)
        reject(failed())
      }
    })
  } finally {
    stops.forEach((stop) => stop())
    isInFlight = false
    // A failed release is only logged, because an error thrown from here would replace the outcome
    // of the share.
    try {
      plugin.releaseDouyinShareByJs(requestId)
    } catch (error) {
      console.warn('[Douyin] the request was not released', error)
    }
  }
}
