/** Events within the app. `emit` calls the listeners at once, in the order in which they were added. */
import { createHandlers, type Handlers } from './handlers'

export interface EventBus<M> {
  /** Listens until the returned function is called, or until the component whose setup called `on` is removed. */
  on<K extends keyof M>(name: K, listener: (payload: M[K]) => void): () => void
  emit<K extends keyof M>(name: K, ...payload: undefined extends M[K] ? [M[K]?] : [M[K]]): void
  /** Removes every listener. */
  clear(): void
}

/**
 * The app's events and their payloads. The file that an event belongs to declares it:
 * `declare module '@/runtime/events' { interface AppEvents { 'song:deleted': { songId: string } } }`
 */
// oxlint-disable-next-line typescript/no-empty-object-type -- filled by declaration merging
export interface AppEvents {}

export function createEventBus<M>(): EventBus<M> {
  const listeners = new Map<keyof M, Handlers<[payload: never]>>()
  return {
    on(name, listener) {
      let known = listeners.get(name)
      if (!known) listeners.set(name, (known = createHandlers()))
      return known.add(listener)
    },
    emit: (name, ...[payload]) => listeners.get(name)?.run(payload as never),
    clear: () => listeners.clear(),
  }
}

export const appEvents: EventBus<AppEvents> = createEventBus<AppEvents>()
