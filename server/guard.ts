/**
 * Keeps errors from spreading: only the work that throws ends. The terminal shows the error, and the server goes on.
 */
import { Refusal } from './answers'
import type { Local } from './local'

type Log = Pick<Local, 'log'>

export function logFailure({ log }: Log, name: string, error: unknown): void {
  log(`${name} failed: ${error instanceof Error ? error.stack : String(error)}`)
}

/** Turns an error into an answer. Refusals pass as they are; anything else is logged as a fault of the server. */
export function refusalFor(local: Log, name: string, error: unknown): Refusal {
  if (error instanceof Refusal) return error
  logFailure(local, name, error)
  return new Refusal('SERVER_FAILED', { http: 500 })
}

/** Runs work that nobody waits for. `onFailure` is called if it fails, to tell the user. */
export function guarded(
  local: Log,
  name: string,
  work: () => unknown,
  onFailure?: () => void,
): void {
  const fail = (error: unknown) => {
    logFailure(local, name, error)
    if (onFailure) guarded(local, `${name} (telling of it)`, onFailure)
  }
  try {
    const running = work()
    if (running instanceof Promise) running.catch(fail)
  } catch (error) {
    fail(error)
  }
}

/** Runs work after a while, unless the data was reset meanwhile. Doesn't keep the process alive. */
export function later(local: Local, name: string, ms: number, work: () => unknown): void {
  const { world } = local
  const timer = setTimeout(() => {
    if (local.world === world) guarded(local, name, work)
  }, ms)
  timer.unref()
}
