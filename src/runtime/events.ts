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
 * The events that carry plain values. Owners of richer payloads add theirs by declaration merging:
 * `declare module '@/runtime/events' { interface AppEvents { 'audioUpload:confirm': … } }`
 */
export interface AppEvents {
  'qova:locale-changed': { locale: string; revision: number }
  'qova:popup-coordinator-change': { id: string; priority: number; order: number }[]
  refreshUnreadCount: number | undefined
  'global:switchTab': { tab: string }
  showAIConsentDialog: { resolve(agreed: boolean): void; consumed?: boolean }
  'videoUpload:intent': {
    confirm(intent: 'audio_reference' | 'video_analysis'): void | boolean | Promise<void | boolean>
    cancel?(): void
  }
  'fileGuide:show': { type: string; callback(...args: unknown[]): void }
  'task-center-return-context-changed': undefined
  'task-center-dwell-progress': {
    taskCode: string
    active: boolean
    completed: boolean
    remainingSeconds: number
    requiredSeconds: number
  }
  'badge-wall-updated': undefined
  'recycle-bin-changed': undefined
  'profile:works-batch-changed': undefined
  'membership-data-changed': undefined
  'credit-data-changed': undefined
  'song:lyrics-updated': { songId: string; revision?: number }
  'song:metadata-updated': { songId: string }
  'song:deleted': { songId: string }
  'chat:songDeleted': { songId: string }
  'music:continuation-refresh': { sessionId: string }
  'music:continuation-reveal': { sessionId: string; taskId: string }
  'chat:setBottomInputCovered': boolean
  'chat:showFeedbackSheet': { songId: string; reasons: string[]; comment: string }
  'chat:feedbackSubmitted': { songId: string; reasons: string[]; comment: string }
  'playlist-data-changed':
    | undefined
    | { action: 'updated'; id: string; patch: Record<string, unknown> }
    | { action: 'deleted'; id: string; type: string; ownerId: string }
  'evidence-data-changed': undefined | { songId: string } | { batchId: string; songIds: string[] }
  'evidence-title-edit-saved': {
    songId: string
    title: string
    coverUrl: string
    isMember: boolean
  }
}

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
