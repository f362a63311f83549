/** Loads code after the first screen, and tries again after network failures. */
import { type Component, defineAsyncComponent, onScopeDispose } from 'vue'
import { onceDrawn } from './measure'
import { isCodeGone, tellMissingCode } from './missingCode'
import { nextConnection } from './network'

const FIRST_PAUSE = 2_000
/** Delay in ms after the page was drawn. */
const FETCH_AHEAD_AFTER = 1_000

/**
 * Loads code, and tries again until that works. Each pause is twice as long as the one before, and ends early
 * with a new connection. If a new release has removed the code, the user is told once.
 */
export async function loadLater<Module>(load: () => Promise<Module>): Promise<Module> {
  for (let ms = FIRST_PAUSE; ; ms *= 2) {
    try {
      return await load()
    } catch (error) {
      console.warn('[App] code was not loaded, and is tried again', error)
      if (isCodeGone(error) && ms === FIRST_PAUSE) tellMissingCode(error)
      await nextConnection(ms)
    }
  }
}

/**
 * Returns true once the code for a tap has loaded. On a failure the user is told, and the next tap tries
 * again.
 */
export async function hasArrived(load: () => Promise<unknown>): Promise<boolean> {
  try {
    await load()
    return true
  } catch (error) {
    console.warn('[App] code was not loaded', error)
    tellMissingCode(error)
    return false
  }
}

/**
 * Loads the code for a component's taps in advance, one after the other, after it was visible for a moment.
 * If that fails, the tap itself loads it.
 */
export function fetchAhead(...loads: (() => Promise<unknown>)[]): void {
  async function fetchAll() {
    for (const load of loads) await load().catch(() => {})
  }
  let timer: ReturnType<typeof setTimeout> | undefined
  const forget = onceDrawn(() => (timer = setTimeout(fetchAll, FETCH_AHEAD_AFTER)))
  onScopeDispose(() => {
    forget()
    clearTimeout(timer)
  })
}

/**
 * Makes a component that loads after the rest of its page was drawn. Don't use it for something that a tap
 * calls by a ref: `useLaterSheets` keeps the tap until its sheet has loaded.
 */
export const laterComponent = <Drawn extends Component>(
  load: () => Promise<{ default: Drawn }>,
): Drawn =>
  defineAsyncComponent(() => new Promise<void>(onceDrawn).then(() => loadLater(load))) as Drawn
