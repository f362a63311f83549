import { type PlainMessageKey, translate } from '@/locales/translate'
import { setClipboard } from '@/runtime/device'
import { showToast } from '@/runtime/feedback'

/** Copies the lyrics to the clipboard, and tells the user whether that worked. */
export async function copyLyrics(text: string, doneKey: PlainMessageKey): Promise<void> {
  if (!text) return showToast(translate('chat.draft.no_valid_lyrics_yet'))
  try {
    await setClipboard(text)
    showToast(translate(doneKey), { icon: 'success' })
  } catch (error) {
    console.warn('[Lyrics] the clipboard refused them', error)
    showToast(translate('chat.draft.copy_failed'))
  }
}
