import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import * as feedback from '@/runtime/feedback'
import { createMemoryStore, useTextStore } from '@/runtime/storage'
import { buildApiError } from '@/services/base/apiError'
import { songService } from '@/services/songService'
import { normalizeLyricsTimelineResponse } from '@/utils/lyricsDocument'
import { writeLine } from './timelineEdits'
import { useLyricsEditor } from './useLyricsEditor'

/** The server's lyrics, and the texts written to it. */
let server: { revision: number; texts: string[] }
let scopes: EffectScope[]
const answer = vi.fn<typeof feedback.showModal>()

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
  answer.mockReset().mockResolvedValue({ confirmed: true, text: '' })
  vi.spyOn(feedback, 'showModal').mockImplementation(answer)
})
afterEach(() => {
  for (const scope of scopes) scope.stop()
  vi.useRealTimers()
})

async function openEditor() {
  const scope = effectScope()
  scopes.push(scope)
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

it('keeps what is written while it saves, as unsaved', async () => {
  const { editor, write, first } = await openEditor()
  write('sent')
  const saving = editor.save()
  write('written since')
  expect(await saving).toBe(true)
  expect([server.texts[0], first(), editor.isDirty.value]).toEqual(['sent', 'written since', true])
  expect(await editor.save()).toBe(true)
  expect([server.texts[0], editor.isDirty.value]).toEqual(['written since', false])
})

describe('a draft', () => {
  it('is back after the app has ended, and gone once saved', async () => {
    const before = await openEditor()
    before.write('draft')
    await vi.advanceTimersByTimeAsync(400)
    const { editor, first } = await openEditor()
    expect([first(), editor.isDirty.value, answer.mock.calls.length]).toEqual(['draft', true, 0])
    await editor.save()
    before.write('one') // same text as before, so there is no draft
    before.leave()
    expect((await openEditor()).editor.isDirty.value).toBe(false)
  })

  it.each([
    { answer: 'the draft', confirmed: true, first: 'draft' },
    { answer: 'the server', confirmed: false, first: 'from elsewhere' },
  ])('of older lyrics asks, and takes $answer', async ({ confirmed, first: expected }) => {
    const before = await openEditor()
    before.write('draft')
    before.leave()
    server = { revision: 4, texts: ['from elsewhere'] }
    answer.mockResolvedValue({ confirmed, text: '' })
    const { editor, first } = await openEditor()
    expect([first(), editor.isDirty.value]).toEqual([expected, confirmed])
  })
})

describe('lyrics that were saved elsewhere meanwhile', () => {
  it('are replaced only when their author says so', async () => {
    const { editor, write } = await openEditor()
    write('mine')
    server = { revision: 4, texts: ['theirs'] }
    answer.mockResolvedValue({ confirmed: false, text: '' })
    expect(await editor.save()).toBe(false) // keeps mine
    expect(await editor.save()).toBe(false) // and doesn't overwrite their text
    expect(server.texts).toEqual(['theirs'])
    answer.mockResolvedValue({ confirmed: true, text: '' })
    expect(await editor.save()).toBe(true)
    expect(server.texts[0]).toBe('mine')
  })

  it('are asked about again when their author comes back to the draft', async () => {
    const before = await openEditor()
    before.write('mine')
    server = { revision: 4, texts: ['theirs'] }
    answer.mockResolvedValue({ confirmed: false, text: '' })
    await before.editor.save()
    before.leave()
    answer.mockClear().mockResolvedValue({ confirmed: true, text: '' })
    const { first } = await openEditor()
    expect([first(), answer.mock.calls.length]).toEqual(['mine', 1])
  })

  it('take the place of what was written, when asked to', async () => {
    const { editor, write, first } = await openEditor()
    write('mine')
    server = { revision: 4, texts: ['theirs'] }
    await editor.save()
    expect([first(), editor.isDirty.value]).toEqual(['theirs', false])
  })
})

it('sends nothing while a line is empty', async () => {
  const { editor, write } = await openEditor()
  write('  ')
  expect(await editor.save()).toBe(false)
  expect(songService.saveLyricsTimeline).not.toHaveBeenCalled()
})
