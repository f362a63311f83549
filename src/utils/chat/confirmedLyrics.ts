/** Reads the lyrics from the message by which a user confirmed a draft. The chat shows them on a card. */
import { translate } from '@/locales/translate'
import { cleanLyricsForCard } from '../lyricLines'
import { lyricsPresentation } from './extension'
import { recordOf } from '../serverFields'
import type { ChatMessage, LyricsDraft } from './types'

export interface ConfirmedLyrics {
  title: string
  lyrics: string
  styles: string
}

const PREVIEW_LINES = 6

const trimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

const titleOrUntitled = (title: unknown) =>
  trimmedText(title) || translate('chat.lyrics_reference.untitled_song')

/** Returns undefined for other messages, and if the lyrics are missing. */
export function confirmedLyricsOf(message: ChatMessage): ConfirmedLyrics | undefined {
  const { role, extensions } = message
  const isConfirmation =
    role === 'user' &&
    extensions?.payload?.message_presentation === lyricsPresentation &&
    extensions.intent === 'confirm_lyrics_generate_music'
  if (!isConfirmation) return undefined

  const valueOf = (key: string) => extensions.fields.find((field) => field.key === key)?.value
  const value = valueOf('lyrics')
  const lyrics = Array.isArray(value) ? value.join('\n') : value
  if (typeof lyrics !== 'string' || !lyrics.trim()) return undefined
  return {
    title: titleOrUntitled(valueOf('title')),
    lyrics,
    styles: trimmedText(valueOf('styles')),
  }
}

/** Returns the draft from which a message's songs were made. The user confirmed it in the message before. */
export function draftConfirmedBefore(
  messages: ChatMessage[],
  messageId: string,
): LyricsDraft | undefined {
  const before = messages[messages.findIndex(({ id }) => id === messageId) - 1]?.extensions
  return before?.source === 'draft_confirm' ? recordOf(before.payload?.draft) : undefined
}

/** Counts the lines of a text from `cleanLyricsForCard`. If it is long, `preview` has its first lines. */
export function lyricsPreview(text: string): { lineCount: number; preview?: string } {
  const lines = text.split('\n')
  const sung = [...lines.keys()].filter((index) => lines[index]!.trim())
  const next = sung[PREVIEW_LINES]
  if (next === undefined) return { lineCount: sung.length }
  return { lineCount: sung.length, preview: lines.slice(0, next).join('\n').trimEnd() }
}

/** Returns an empty text if there are no lyrics to copy. */
export function lyricsReferenceClipboardText(song: ConfirmedLyrics): string {
  const lyrics = cleanLyricsForCard(song.lyrics)
  if (!lyrics) return ''
  const styles = song.styles.trim()
  return [
    translate('ui.lyrics_utils.title', { value1: titleOrUntitled(song.title) }),
    translate('ui.lyrics_utils.lyrics', { value1: lyrics }),
    ...(styles ? [translate('ui.lyrics_utils.style', { value1: styles })] : []),
  ].join('\n\n')
}
