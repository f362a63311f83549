/** Aborts requests and downloads, on demand or after a time limit. */
import { RuntimeError } from '@/runtime/error'
import { getDeviceProfile } from '@/runtime/device'

export interface RunningCall {
  /** For the transport. It aborts with the caller's own signal, or when the time limit is over. */
  signal: AbortSignal
  /** Restarts the time limit; 0 for none. */
  limit(timeoutMs: number): void
  /** Turns an error of the transport into a failure with the reason that callers look for. */
  failure(cause: unknown): RuntimeError
  end(): void
}

/** Throws at once when the phone is offline or the caller has given up already. */
export function startCall(operation: string, signal: AbortSignal | undefined): RunningCall {
  const aborted = () =>
    new RuntimeError(`${operation}:fail abort`, { name: 'AbortError', cancelled: true })
  if (signal?.aborted) throw aborted()
  if (getDeviceProfile().network === 'none') {
    throw new RuntimeError(`${operation}:fail NetworkError offline`, { reason: 'network' })
  }

  const controller = new AbortController()
  const giveUp = () => controller.abort()
  signal?.addEventListener('abort', giveUp)
  let timer: ReturnType<typeof setTimeout> | undefined
  let timedOut = false

  return {
    signal: controller.signal,
    limit(timeoutMs) {
      clearTimeout(timer)
      if (timeoutMs <= 0) return
      timer = setTimeout(() => {
        timedOut = true
        controller.abort()
      }, timeoutMs)
    },
    failure(cause) {
      if (cause instanceof RuntimeError) return cause
      if (timedOut) return new RuntimeError(`${operation}:fail timeout`, { reason: 'timeout' })
      if (controller.signal.aborted) return aborted()
      const text = cause instanceof Error ? cause.message : String(cause)
      return new RuntimeError(`${operation}:fail NetworkError ${text}`, {
        reason: 'network',
        cause,
      })
    },
    end() {
      clearTimeout(timer)
      signal?.removeEventListener('abort', giveUp)
    },
  }
}

/** Passes on the body piece by piece, as it arrives. */
export async function readBody(
  response: Response,
  signal: AbortSignal,
  onBytes: (bytes: Uint8Array<ArrayBuffer>) => void,
): Promise<void> {
  const reader = response.body?.getReader()
  if (!reader) return
  for (;;) {
    const { done, value } = await reader.read()
    signal.throwIfAborted()
    if (done) return
    onBytes(value)
  }
}
