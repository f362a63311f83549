/** Code that is loaded after the first screen. What the network keeps back is tried again. */
import { type Component, defineAsyncComponent, onScopeDispose } from 'vue'
import { onceDrawn } from './measure'
import { isCodeGone, tellMissingCode } from './missingCode'
import { nextConnection } from './network'

const FIRST_PAUSE = 2_000
/** After the page has been drawn. */
const FETCH_AHEAD_AFTER = 1_000

/**
 * Never rejects: each pause is twice as long as the one before, and ends early with a new connection. What a new
 * release has removed will not come; the user hears of it once.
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

/** For what a tap opens: whether its code is there. If not, the user is told, and the next tap asks anew. */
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
 * For a component whose taps will open more: fetches that code one after the other, once the component has
 * been seen for a moment. What fails is asked for again by the tap itself.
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
 * For what a page draws by itself, once the rest of it is on the screen. Nothing that a tap may call by a ref:
 * a component that is there keeps the tap until its sheet has come (`useLaterSheets`).
 */
export const laterComponent = <Drawn extends Component>(
  load: () => Promise<{ default: Drawn }>,
): Drawn =>
  defineAsyncComponent(() => new Promise<void>(onceDrawn).then(() => loadLater(load))) as Drawn
