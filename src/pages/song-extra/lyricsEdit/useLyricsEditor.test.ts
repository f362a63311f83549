/*
 * Runs the lyrics editor against a small server held in `server`. The mocked load answers with its
 * present state, and the mocked save accepts only the current revision, raises it by one and
 * otherwise fails with 409. Tests replace `server` to act as a save from another device, and set
 * `answer` to decide what the user picks in a dialog. Each editor lives in its own effect scope,
 * so stopping the scope is the same as leaving the page. Drafts go to a memory store that is new
 * for each test, and fake timers control their delay.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import * as feedback from '@/runtime/feedback'
import { createMemoryStore, useTextStore } from '@/runtime/storage'
import { buildApiError } from '@/services/base/apiError'
import { songService } from '@/services/songService'
import { normalizeLyricsTimelineResponse } from '@/utils/lyricsDocument'
import { writeLine } from './timelineEdits'
import { useLyricsEditor } from './useLyricsEditor'

/** The lyrics on the server: their revision, and the text of each line. */
let server: { revision: number; texts: string[] }
let scopes: EffectScope[]
const answer = vi.fn<typeof feedback.showModal>()

/**
 * Built anew for each request, so a changed `server` shows at the next load. The two texts become
 * lines at 0 to 900 ms and 1000 to 1900 ms.
 */
const record = () =>
  normalizeLyricsTimelineResponse(
    {
      ...{ current_revision: server.revision, is_owner: true },
      song: { id: 7, title: 'Song', audio_url: 'https://media.example/7.mp3' },
      document: {
        lines: server.texts.map((text, index) => ({
          ...{ id: `${index}`, text, start_ms: index * 1000, end_ms: index * 1000 + 900 },
        })),
      },
    },
    7,
  )

beforeEach(() => {
  vi.useFakeTimers()
  useTextStore(createMemoryStore())
  server = { revision: 3, texts: ['one', 'two'] }
  scopes = []
  vi.spyOn(songService, 'getLyricsTimeline').mockImplementation(async () => record())
  vi.spyOn(songService, 'saveLyricsTimeline').mockImplementation(async (_id, body) => {
    const { base_revision, document } = body as { base_revision: number; document: any }
    if (base_revision !== server.revision) {
      const data = {
        errorKey: 'LYRICS_REVISION_CONFLICT',
        data: { current_revision: server.revision },
      }
      throw buildApiError({ statusCode: 409, data })
    }
    server = {
      revision: server.revision + 1,
      texts: document.lines.map(({ text }: { text: string }) => text),
    }
    return record()
  })
  // The user agrees by default; a test about refusing has to say so.
  answer.mockReset().mockResolvedValue({ confirmed: true, text: '' })
  vi.spyOn(feedback, 'showModal').mockImplementation(answer)
})
afterEach(() => {
  // Stopped while the timers are still fake, so that waiting draft timers are cleared there.
  for (const scope of scopes) scope.stop()
  vi.useRealTimers()
})

async function openEditor() {
  const scope = effectScope()
  scopes.push(scope)
  // The editor registers a watcher and a dispose handler, which need an active scope outside a
  // component.
  const editor = scope.run(() => useLyricsEditor({ duration: () => 10, point: () => {} }))!
  await editor.open(7)
  const write = (text: string) =>
    void (editor.document.value = writeLine(editor.document.value, 0, text))
  return {
    editor,
    write,
    first: () => editor.document.value.lines[0]!.text,
    leave: () => scope.stop(),
  }
}

it('keeps changes made during a save as unsaved changes', async () => {
  const { editor, write, first } = await openEditor()
  write('sent')
  // Not awaited yet, so the next edit falls between sending and the answer.
  const saving = editor.save()
  write('written since')
  expect(await saving).toBe(true)
  expect([server.texts[0], first(), editor.isDirty.value]).toEqual(['sent', 'written since', true])
  expect(await editor.save()).toBe(true)
  expect([server.texts[0], editor.isDirty.value]).toEqual(['written since', false])
})

describe('a draft', () => {
  it('is restored when the editor opens again, and removed once saved', async () => {
    const before = await openEditor()
    before.write('draft')
    // Just the draft delay. The first editor stays open, so it's the timer and not leaving that
    // stores the draft.
    await vi.advanceTimersByTimeAsync(400)
    const { editor, first } = await openEditor()
    // No question was asked, because the draft and the server are both at revision 3.
    expect([first(), editor.isDirty.value, answer.mock.calls.length]).toEqual(['draft', true, 0])
    await editor.save()
    before.write('one') // the text as loaded, so leaving keeps no draft
    before.leave()
    expect((await openEditor()).editor.isDirty.value).toBe(false)
  })

  it.each([
    { answer: 'yes', confirmed: true, first: 'draft' },
    { answer: 'no', confirmed: false, first: 'from elsewhere' },
  ])(
    'of older lyrics needs the user’s consent: $answer',
    async ({ confirmed, first: expected }) => {
      const before = await openEditor()
      before.write('draft')
      // No time has passed on the fake clock, so the draft is written by the scope's end and not
      // by the timer.
      before.leave()
      server = { revision: 4, texts: ['from elsewhere'] }
      answer.mockResolvedValue({ confirmed, text: '' })
      const { editor, first } = await openEditor()
      // The draft is based on revision 3 and the server is at 4. Consent brings the draft back as
      // unsaved text, refusal leaves the server's text with nothing to save.
      expect([first(), editor.isDirty.value]).toEqual([expected, confirmed])
    },
  )
})

describe('lyrics that were saved elsewhere meanwhile', () => {
  it('are overwritten only if the user confirms it', async () => {
    const { editor, write } = await openEditor()
    write('mine')
    server = { revision: 4, texts: ['theirs'] }
    answer.mockResolvedValue({ confirmed: false, text: '' })
    expect(await editor.save()).toBe(false) // the user keeps their own text
    expect(await editor.save()).toBe(false) // but doesn't overwrite the newer one
    expect(server.texts).toEqual(['theirs'])
    // The first refusal already moved the editor's revision to 4, so this save is sent with base 4
    // and the server takes it.
    answer.mockResolvedValue({ confirmed: true, text: '' })
    expect(await editor.save()).toBe(true)
    expect(server.texts[0]).toBe('mine')
  })

  it('cause another question when the user returns to the draft', async () => {
    const before = await openEditor()
    before.write('mine')
    server = { revision: 4, texts: ['theirs'] }
    answer.mockResolvedValue({ confirmed: false, text: '' })
    // Keeping one's own text moves the revision for saving to 4, but the draft still names 3 as
    // its base, which is why opening again asks.
    await before.editor.save()
    before.leave()
    answer.mockClear().mockResolvedValue({ confirmed: true, text: '' })
    const { first } = await openEditor()
    expect([first(), answer.mock.calls.length]).toEqual(['mine', 1])
  })

  it('replace the unsaved text if the user wants the latest version', async () => {
    const { editor, write, first } = await openEditor()
    write('mine')
    server = { revision: 4, texts: ['theirs'] }
    // The default answer confirms loading the latest version, so the save ends in a reload.
    await editor.save()
    expect([first(), editor.isDirty.value]).toEqual(['theirs', false])
  })
})

it('sends nothing while a line is empty', async () => {
  const { editor, write } = await openEditor()
  // Blanks alone count as empty, and the fault is found before any request.
  write('  ')
  expect(await editor.save()).toBe(false)
  expect(songService.saveLyricsTimeline).not.toHaveBeenCalled()
})
