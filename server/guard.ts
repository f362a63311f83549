/** Keeps a fault to itself: what throws ends alone and is written to the terminal, while the server goes on. */
import { Refusal } from './answers'
import type { Local } from './local'

type Log = Pick<Local, 'log'>

export function logFailure({ log }: Log, name: string, error: unknown): void {
  log(`${name} failed: ${error instanceof Error ? error.stack : String(error)}`)
}

/** Tells whoever asked: a refusal was meant for them, anything else is a fault of the server. */
export function refusalFor(local: Log, name: string, error: unknown): Refusal {
  if (error instanceof Refusal) return error
  logFailure(local, name, error)
  return new Refusal('SERVER_FAILED', { http: 500 })
}

/** For work that nobody waits for. `onFailure` tells those whom it concerns. */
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

/** For work that is done after a while, unless the data was reset meanwhile. No process stays open for it. */
export function later(local: Local, name: string, ms: number, work: () => unknown): void {
  const { world } = local
  const timer = setTimeout(() => {
    if (local.world === world) guarded(local, name, work)
  }, ms)
  timer.unref()
}
