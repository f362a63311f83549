/** Reports uncaught errors. The hooks work as soon as this module is loaded. */

import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (failure: unknown) => void
const errorListeners = new Set<Listener>()
const rejectionListeners = new Set<Listener>()

function tell(listeners: Set<Listener>, failure: unknown): void {
  for (const listener of [...listeners]) {
    try {
      listener(failure)
    } catch (error) {
      console.error('[failures] a listener failed itself', error)
    }
  }
}

function subscribe(listeners: Set<Listener>, listener: Listener): () => void {
  const own: Listener = (failure) => listener(failure)
  listeners.add(own)
  const off = () => void listeners.delete(own)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

/** Reports an error that was caught only so that the rest can go on. */
export function reportAppError(error: unknown): void {
  console.error(error)
  tell(errorListeners, error)
}

export function onAppError(handler: (error: unknown) => void): () => void {
  return subscribe(errorListeners, handler)
}

export function onUnhandledFailure(handler: (reason: unknown) => void): () => void {
  return subscribe(rejectionListeners, handler)
}

if (typeof window !== 'undefined') {
  window.addEventListener('error', (event) => {
    // Browsers report this as an error when a resize notification is delayed, which is harmless.
    if (event.message?.startsWith('ResizeObserver loop')) return
    tell(errorListeners, event.error ?? event.message)
  })
  window.addEventListener('unhandledrejection', (event) => tell(rejectionListeners, event.reason))
}
