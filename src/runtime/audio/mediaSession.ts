/** The system's media controls, which show one sound at a time: the one that played last. */
import { resolveAddress } from '../http'

export interface NowPlaying {
  title: string
  artist: string
  album: string
  coverUrl: string
}

export interface MediaControls {
  play(): void
  pause(): void
  previous(): void
  next(): void
  seek(seconds: number): void
}

let shown: MediaControls | undefined
let shownText = ''

const session = () => (typeof navigator === 'undefined' ? undefined : navigator.mediaSession)

function setHandlers(media: MediaSession, controls?: MediaControls): void {
  const handlers: Partial<Record<MediaSessionAction, MediaSessionActionHandler>> = {
    play: () => controls?.play(),
    pause: () => controls?.pause(),
    previoustrack: () => controls?.previous(),
    nexttrack: () => controls?.next(),
    seekto: ({ seekTime }) => seekTime !== undefined && controls?.seek(seekTime),
  }
  for (const [action, handler] of Object.entries(handlers)) {
    try {
      media.setActionHandler(action as MediaSessionAction, controls ? handler : null)
    } catch {
      // This browser doesn't know the action.
    }
  }
}

/** Shows a sound in the system's controls, and connects their buttons to it. */
export function showNowPlaying(controls: MediaControls, playing: NowPlaying): void {
  const media = session()
  if (!media) return
  const { title, artist, album, coverUrl } = playing
  const text = JSON.stringify([title, artist, album, coverUrl])
  if (shown === controls && text === shownText) return
  shownText = text
  const artwork = /^https:/i.test(coverUrl) ? [{ src: resolveAddress(coverUrl) }] : []
  media.metadata = new MediaMetadata({ title, artist, album, artwork })
  if (shown !== controls) setHandlers(media, controls)
  shown = controls
}

/** Takes a sound out of the system's controls, if it is the one they show. */
export function hideNowPlaying(controls: MediaControls): void {
  const media = session()
  if (!media || shown !== controls) return
  shown = undefined
  media.metadata = null
  setHandlers(media)
}
