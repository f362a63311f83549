/** The notification of the phone's media session, and lyrics that float above other apps. */
import type { EngineEvent } from './engine'
import type { Transport } from './transport'

type RequestHandler = (event: EngineEvent) => void

const KEPT_REQUESTS = 8

/** Keeps the taps on a notification button until a page is there to handle them. */
function createRequestLine() {
  const handlers = new Set<RequestHandler>()
  let backlog: EngineEvent[] = []

  function run(handler: RequestHandler, event: EngineEvent): void {
    try {
      handler(event)
    } catch (error) {
      console.error('[Player] a request of the notification failed:', error)
    }
  }

  return {
    dispatch(event: EngineEvent): void {
      if (!handlers.size) backlog = [...backlog, event].slice(-KEPT_REQUESTS)
      for (const handler of handlers) run(handler, event)
    },
    on(handler: RequestHandler): void {
      handlers.add(handler)
      for (const event of backlog.splice(0)) run(handler, event)
    },
    off(handler: RequestHandler): void {
      handlers.delete(handler)
    },
  }
}

/** Controls the media notification. Does nothing on phones without one. */
export function createNativeNotification(transport: Transport) {
  const controls = () => transport.engine?.notification
  const favoriteRequests = createRequestLine()
  const lyricsRequests = createRequestLine()
  transport.events.on('favorite', favoriteRequests.dispatch)
  transport.events.on('lyrics', lyricsRequests.dispatch)

  return {
    setNativeFavoriteState: (liked: boolean) => controls()?.setFavoriteState(liked),
    setNativeLyricsButtonActive: (active: boolean) => controls()?.setLyricsButtonActive(active),
    canShowNativeFloatingLyrics: () => controls()?.canShowFloatingLyrics() ?? false,
    showNativeFloatingLyrics: (text: string) => controls()?.showFloatingLyrics(text) ?? false,
    updateNativeFloatingLyrics: (text: string) => controls()?.updateFloatingLyrics(text),
    hideNativeFloatingLyrics: () => controls()?.hideFloatingLyrics(),

    /** Adds a handler, which also gets the taps that were kept. */
    onNativeFavoriteRequest: favoriteRequests.on,
    offNativeFavoriteRequest: favoriteRequests.off,
    onNativeLyricsRequest: lyricsRequests.on,
    offNativeLyricsRequest: lyricsRequests.off,
  }
}
