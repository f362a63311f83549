/** The app-wide event bus: synchronous, in order of subscription, payloads by reference. */
import { getCurrentScope, onScopeDispose } from 'vue'
import { reportAppError } from './failures'

type Listener<P> = (payload: P) => void

export interface EventBus<M> {
  on<K extends keyof M>(name: K, listener: Listener<M[K]>): () => void
  off<K extends keyof M>(name: K, listener?: Listener<M[K]>): void
  emit<K extends keyof M>(name: K, ...payload: undefined extends M[K] ? [M[K]?] : [M[K]]): void
  /** Forgets every listener. */
  clear(): void
}

/**
 * The app's events and their payloads. The file that an event belongs to declares it:
 * `declare module '@/runtime/events' { interface AppEvents { 'song:deleted': { songId: string } } }`
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- filled by declaration merging
export interface AppEvents {}

export function createEventBus<M>(): EventBus<M> {
  const listeners = new Map<keyof M, Set<Listener<never>>>()

  function off<K extends keyof M>(name: K, listener?: Listener<M[K]>) {
    if (listener) listeners.get(name)?.delete(listener)
    else listeners.get(name)?.clear()
  }

  return {
    on(name, listener) {
      let known = listeners.get(name)
      if (!known) listeners.set(name, (known = new Set()))
      known.add(listener)
      const stop = () => off(name, listener)
      if (getCurrentScope()) onScopeDispose(stop)
      return stop
    },
    off,
    clear: () => listeners.clear(),
    emit(name, ...[payload]) {
      const known = listeners.get(name)
      if (!known) return
      for (const listener of [...known]) {
        if (!known.has(listener)) continue // removed by an earlier listener of this very event
        try {
          listener(payload as never)
        } catch (error) {
          reportAppError(error)
        }
      }
    },
  }
}

export const appEvents: EventBus<AppEvents> = createEventBus<AppEvents>()
