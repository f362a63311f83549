/** Lists of handlers: they run in order, and one that throws does not stop the others. */
import { getCurrentScope, onScopeDispose } from 'vue'
import { reportAppError } from './failures'

export interface Handlers<A extends unknown[]> {
  /** The handler stays until the returned function is called, or until the component that added it is removed. */
  add(handler: (...args: A) => void): () => void
  run(...args: A): void
  clear(): void
}

export function createHandlers<A extends unknown[] = []>(): Handlers<A> {
  const known = new Set<{ run(...args: A): void }>()
  return {
    add(handler) {
      const entry = { run: handler }
      known.add(entry)
      const off = () => void known.delete(entry)
      if (getCurrentScope()) onScopeDispose(off)
      return off
    },
    run(...args) {
      for (const entry of [...known]) {
        if (!known.has(entry)) continue // was removed by an earlier handler of this run
        try {
          entry.run(...args)
        } catch (error) {
          reportAppError(error)
        }
      }
    },
    clear: () => known.clear(),
  }
}

/** Asks the latest handler first, until one answers true. */
export function createQuestion(): {
  /** `isThere`: says whether the handler is to be asked now. */
  add(handler: () => boolean, isThere?: () => boolean): () => void
  ask(): boolean
  /** True while there is a handler to ask. */
  readonly isHeard: boolean
  clear(): void
} {
  const known: { ask(): boolean; isThere(): boolean }[] = []
  return {
    add(handler, isThere = () => true) {
      const entry = { ask: handler, isThere }
      known.push(entry)
      const off = () => {
        const index = known.indexOf(entry)
        if (index >= 0) known.splice(index, 1)
      }
      if (getCurrentScope()) onScopeDispose(off)
      return off
    },
    ask() {
      return known.toReversed().some((entry) => {
        try {
          return entry.isThere() && entry.ask() === true
        } catch (error) {
          reportAppError(error)
          return false
        }
      })
    },
    get isHeard() {
      return known.some((entry) => entry.isThere())
    },
    clear: () => void known.splice(0),
  }
}
