/*
 * Checks what a chat message shows to the user: its text, its status, its confirmed lyrics and its
 * attachments. Messages come from two small builders, one for plain messages and one that adds a
 * lyrics confirmation through the real extension builder. The expected sentences are English, so
 * the cases depend on translations resolving to that language.
 */
import { describe, expect, it } from 'vitest'
import { attachmentKind, attachmentName } from './attachmentUrl'
import { confirmedLyricsOf, lyricsPreview, lyricsReferenceClipboardText } from './confirmedLyrics'
import { buildChatExtension } from './extension'
import { legacyPlanSelectionPrefix, messageStatusText, messageText } from './messageText'
import type { ChatMessage } from './types'

const said = (content: string, message: Partial<ChatMessage> = {}) =>
  ({ id: '1', role: 'user', type: 'text', content, ...message }) as ChatMessage

/**
 * Takes lyrics of any type, so that a case can pass a list of lines or something unusable. The
 * fields leave out their display settings, which the extension builder fills in.
 */
function confirmation(lyrics: unknown) {
  const field = (key: string, value: unknown) => ({
    key,
    label: '',
    value,
    value_type: 'text' as const,
  })
  const extensions = buildChatExtension({
    source: 'draft_confirm',
    intent: 'confirm_lyrics_generate_music',
    fields: [field('title', ' Lisbon '), field('lyrics', lyrics)],
    payload: { message_presentation: 'lyrics_reference_card_v1' },
  })
  // This text differs from the translated sentence, so a case can tell which of the two was shown.
  return said('Own words', { extensions })
}

describe('a confirmed draft', () => {
  it('shows its lyrics beside a sentence in the user’s language', () => {
    const message = confirmation(['[Verse]', 'One', ''])
    expect(messageText(message)).toMatch(/^I have confirmed/)
    const lyrics = confirmedLyricsOf(message)!
    // The title is trimmed and the lines are joined, while the empty last line survives as a final
    // line break.
    expect(lyrics).toEqual({ title: 'Lisbon', lyrics: '[Verse]\nOne\n', styles: '' })
    // The copied text leaves out section marks. With nothing but "[Verse]" there is nothing to
    // copy, hence the empty result.
    expect(lyricsReferenceClipboardText(lyrics)).toBe('Title: Lisbon\n\nLyrics:\nOne')
    expect(lyricsReferenceClipboardText({ ...lyrics, lyrics: '[Verse]' })).toBe('')
  })

  it('is shown as an ordinary message if its lyrics are missing', () => {
    expect(messageText(confirmation({ a: 1 }))).toBe('Own words')
  })

  it('shows the first six lines of longer lyrics', () => {
    // Blank lines aren't counted: seven lines with one blank give 6, which needs no preview. The
    // next sample has seven filled lines, so its preview stops after the sixth and keeps the blank
    // line between.
    expect(lyricsPreview('1\n2\n3\n\n4\n5\n6')).toEqual({ lineCount: 6 })
    expect(lyricsPreview('1\n2\n3\n\n4\n5\n6\n\n7')).toEqual({
      lineCount: 7,
      preview: '1\n2\n3\n\n4\n5\n6',
    })
  })
})

it('translates the choice of a plan that an earlier version of the app has stored', () => {
  const fields = [{ key: 'a', label: '', value: 1, value_type: 'text' as const }]
  const extensions = buildChatExtension({ source: 'tpl_button', intent: 'select_plan', fields })
  const old = `${legacyPlanSelectionPrefix}【Plan A】Night drive`
  expect(messageText(said(old, { extensions }))).toBe(
    'I’ll go with this one! 👉 【Plan A】Night drive',
  )
  // The same words without the extension are the user's own and must stay untouched.
  expect(messageText(said(old))).toBe(old)
})

// Only the last six characters of the task id are shown, and a shorter id stays whole. A task
// without a status counts as processing; without either there is no status text.
it.each([
  [{ status: 'queue', task_id: 123456789 }, 'Queuing #456789'],
  [{ task_id: '7' }, 'Processing #7'],
  [{ status: 'failed' }, 'failed'],
  [undefined, undefined],
])('a message with the task %j shows the status %s', (data, text) => {
  expect(messageStatusText({ ...said(''), type: 'text', data })).toBe(text)
})

// The ending is matched in any case and a query is cut off, but a fragment stays part of the name.
// Only the last address is listed in the message's attachments, so only it gets a stored name.
it.each([
  ['https://a.example/b.MP3?x=1', 'audio', 'b.MP3'],
  ['https://a.example/b.mp3#t=1', 'file', 'b.mp3#t=1'],
  ['https://a.example/b.svg', 'image', 'b.svg'],
  ['https://a.example/1.mov', 'video', 'Holiday.mov'],
])('the attachment %s is of the kind %s and called %s', (url, kind, name) => {
  const holiday = { url: 'https://a.example/1.mov', name: 'Holiday.mov', type: 'video' as const }
  const message = said('', { attachment_items: [holiday] })
  expect([attachmentKind(url), attachmentName(message, url)]).toEqual([kind, name])
})
