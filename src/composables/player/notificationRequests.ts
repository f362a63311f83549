/** Taps on the notification's buttons that a screen must serve; kept while no screen is there. */
import type { EngineEvent } from './engine'

export type RequestHandler = (event: EngineEvent) => void

const KEPT_REQUESTS = 8

export function createRequestLine() {
  const handlers = new Set<RequestHandler>()
  let backlog: EngineEvent[] = []

  function run(handler: RequestHandler, event: EngineEvent): void {
    try {
      handler(event)
    } catch (error) {
      console.error('[Player] a notification request failed:', error)
    }
  }

  return {
    dispatch(event: EngineEvent): void {
      if (!handlers.size) backlog = [...backlog, event].slice(-KEPT_REQUESTS)
      for (const handler of handlers) run(handler, event)
    },
    /** Also delivers what came before anybody listened. */
    on(handler: RequestHandler): void {
      handlers.add(handler)
      for (const event of backlog.splice(0)) run(handler, event)
    },
    off(handler: RequestHandler): void {
      handlers.delete(handler)
    },
  }
}
