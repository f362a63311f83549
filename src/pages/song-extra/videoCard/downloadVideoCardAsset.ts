/** Downloads the files for a card. It waits for a slow connection, but not for a dead one. */
import { type FailureReason, RuntimeError } from '@/runtime/error'
import { extensionOf } from '@/runtime/files'
import { download } from '@/runtime/http/download'
import type { CardRender } from './cardRender'

/**
 * Used when a link shows no usable extension; the keys are also the kinds of files that can be
 * downloaded.
 */
const standardExtensions = { cover: 'jpg', logo: 'png', audio: 'mp3' }

export type AssetKind = keyof typeof standardExtensions

const CONNECT_MS = 30_000
/** Time limit for phones that report no progress. */
const DIRECT_MS = 180_000
const STALL_MS = 90_000
const UNSIZED_MS = 900_000
const SHORTEST_MS = 300_000
const LONGEST_MS = 1_800_000
/** The slowest connection, in bytes per second, that is waited for. */
const SLOWEST = 16_384

/**
 * At the slowest speed 10 MiB take 640 s, which is the limit. 1 MiB would take 64 s and gets 300
 * s; 100 MiB would take 6400 s and get 1800 s. An unknown size gets 900 s.
 */
const assetTimeLimit = (totalBytes: number): number =>
  totalBytes > 0
    ? Math.max(SHORTEST_MS, Math.min(LONGEST_MS, (totalBytes / SLOWEST) * 1000))
    : UNSIZED_MS

function extensionFor(kind: AssetKind, url: string): string {
  // The query and fragment are cut off first, so that a dot in them isn't taken for an extension.
  const written = extensionOf(url.split(/[?#]/, 1)[0]!)
  return /^[a-z\d]{2,5}$/.test(written) ? written : standardExtensions[kind]
}

/** Ends a download that takes too long or makes no progress. */
function watchDownload(giveUp: (reason: string) => void) {
  const startedAt = Date.now()
  let stall: ReturnType<typeof setTimeout> | undefined
  // Runs from the start, while the stall timer waits for the first progress, as some phones report
  // none.
  let overall = setTimeout(giveUp, UNSIZED_MS, '下载超时')
  let announced = 0
  return {
    progress(total: number): void {
      clearTimeout(stall)
      stall = setTimeout(giveUp, STALL_MS, '下载长时间无进度')
      // The limit depends only on the size, so it is set again only when the size changes.
      if (total === announced) return
      announced = total
      clearTimeout(overall)
      // Counted from the start of the download: time already used is not given back.
      overall = setTimeout(giveUp, startedAt + assetTimeLimit(total) - Date.now(), '下载超时')
    },
    end(): void {
      clearTimeout(stall)
      clearTimeout(overall)
    },
  }
}

export class CardAssetError extends Error {
  constructor(
    message: string,
    readonly reason: FailureReason = 'network',
    cause?: unknown,
  ) {
    super(message, { cause })
  }
}

/** `onProgress` gets the loaded share, from 0 to 1. */
export async function downloadVideoCardAsset(
  render: CardRender,
  kind: AssetKind,
  url: string,
  onProgress?: (share: number) => void,
): Promise<string> {
  if (!url) throw new Error(`${kind} 资源不存在`)
  const failed = (words: string, cause?: RuntimeError) =>
    new CardAssetError(`${kind} ${words}`, cause?.reason, cause)
  // Registered before the download, so a partial file is also deleted when the render ends.
  const target = render.temporaryFile(kind, extensionFor(kind, url))
  // Joins two reasons to stop: the render's cancellation, which passes no text, and a time limit,
  // which passes its message as the reason.
  const ended = new AbortController()
  const cancel = () => ended.abort()
  render.signal.addEventListener('abort', cancel)
  const watch = watchDownload((reason) => ended.abort(reason))
  let announced = 0
  try {
    const { statusCode, size } = await download({
      url,
      target,
      timeoutMs: render.isAndroid ? 0 : DIRECT_MS,
      connectTimeoutMs: CONNECT_MS,
      signal: ended.signal,
      onProgress({ received, total }) {
        announced = total
        watch.progress(total)
        onProgress?.(total > 0 ? Math.min(1, received / total) : 0.05)
      },
    })
    if (statusCode < 200 || statusCode > 299) throw failed(`下载失败: ${statusCode}`)
    // Catches a connection that ended early: the file must not be empty or smaller than the last
    // announced size.
    if (!size || size < announced) throw failed('下载失败: 文件不完整')
    return target
  } catch (cause) {
    // The order matters: a cancelled render has also aborted `ended`, and would otherwise be
    // reported as a failed download.
    render.throwIfCancelled()
    if (ended.signal.aborted) throw failed(ended.signal.reason)
    // Lets the two errors thrown above pass unchanged, as they already have their message.
    if (!(cause instanceof RuntimeError)) throw cause
    throw failed(`下载失败: ${cause.errMsg}`, cause)
  } finally {
    watch.end()
    // The signal outlives this download, so listeners would pile up with each file.
    render.signal.removeEventListener('abort', cancel)
  }
}
