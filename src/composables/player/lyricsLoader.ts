/** Fetches the lyrics of songs, and tells open players when an editor has changed some. */
import { translate } from '@/locales/translate'
import { type AppEvents, appEvents } from '@/runtime/events'
import { isSuccess } from '@/services/base/unwrap'
import { songService } from '@/services/songService'
import { latestOnly } from '@/utils/latestOnly'
import { countOf, firstPresent, parseBoolFlag, recordOf } from '@/utils/serverFields'

declare module '@/runtime/events' {
  interface AppEvents {
    'song:lyrics-updated': { songId: string; revision?: number }
  }
}

export interface LyricsPayload {
  songId: number
  /** Lyrics with a time before each line if `hasSrt`, else plain lines. */
  lrcLyrics: string
  hasSrt: boolean
  hasLyrics: boolean
  revision: number
}

export interface LyricsOptions {
  /** "effective": with the owner's own changes, "public": as everyone reads them. */
  scope?: 'effective' | 'public'
  revision?: number
}

async function fetchLyrics(songId: number, options: LyricsOptions): Promise<LyricsPayload> {
  const { scope = 'effective', revision } = options
  const answer = await songService.getLrcLyrics(songId, {
    scope,
    ...(revision !== undefined && { revision }),
  })
  const data = isSuccess(answer) ? recordOf(answer.data) : undefined
  if (!data) {
    const unclear = translate('ui.song_lyrics.invalid_lyrics_response_please_try_again')
    throw new Error(answer?.msg || unclear)
  }
  const lrcLyrics = String(data.lrc_lyrics ?? '')
  return {
    songId,
    lrcLyrics,
    hasSrt: parseBoolFlag(data.has_srt, false) && lrcLyrics !== '',
    hasLyrics: parseBoolFlag(data.has_lyrics, lrcLyrics.trim() !== ''),
    revision: countOf(firstPresent(data.revision, data.lyrics_revision)),
  }
}

/** Creates a loader for each caller, whose latest request wins. */
export function useLyricsLoader() {
  const begin = latestOnly()
  return {
    /** Resolves with undefined if a newer request was made meanwhile, even if this one has failed. */
    async load(
      songId: number | string,
      options: LyricsOptions = {},
    ): Promise<LyricsPayload | undefined> {
      const id = Number(songId)
      if (!id) return undefined
      const isLatest = begin()
      try {
        const payload = await fetchLyrics(id, options)
        return isLatest() ? payload : undefined
      } catch (error) {
        if (isLatest()) throw error
        return undefined
      }
    },
    cancelPending: (): void => void begin(),
  }
}

type LyricsUpdate = AppEvents['song:lyrics-updated']

export const emitLyricsUpdated = (update: LyricsUpdate): void =>
  appEvents.emit('song:lyrics-updated', update)

/**
 * Returns a function that removes the handler. If it is added in a component's setup, it is removed with
 * the component.
 */
export const onLyricsUpdated = (handler: (update: LyricsUpdate) => void): (() => void) =>
  appEvents.on('song:lyrics-updated', handler)
