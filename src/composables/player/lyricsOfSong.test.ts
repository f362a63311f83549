/*
 * Runs the lyrics composable in a bare effect scope, with a fake lyrics request that stays open
 * until a test answers it. Changing the song starts a request through the composable's watcher, a
 * call of the stored answer settles it, and a small reader then returns the text and flags that a
 * player would show. Because the tests choose when and in which order answers arrive, they can
 * check late, failed and repeated loads. The song lives outside the scope and keeps its value from
 * one test to the next, whereas the scope is made anew.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type EffectScope, effectScope, nextTick, ref } from 'vue'
import { setDeviceProfile } from '@/runtime/device'
import type { ApiResponse } from '@/services/base/unwrap'
import type { ClientSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { parseLrc } from '@/utils/lrc'
import { useConfig } from '../useConfig'
import { emitLyricsUpdated } from './lyricsLoader'
import { useSongLyrics } from './lyricsOfSong'

const { updateConfig } = useConfig()
const song = ref<ClientSong>()
let scope: EffectScope
let lyrics: ReturnType<typeof useSongLyrics>
/**
 * Open requests by song id. A second request for the same song replaces the first entry, so
 * answers[1] settles the latest one.
 */
let answers: Record<number, (answer: Partial<ApiResponse> | Error) => Promise<void>>

const show = async (id: number) => {
  song.value = { id: `local-${id}`, backendId: id, lyrics: `Plain ${id}` } as unknown as ClientSong
  await nextTick()
}
const timed = (text: string) => ({
  status: 20000,
  data: { lrc_lyrics: `[00:01.00]${text}\n[00:05.00]and on`, has_srt: 1 },
})
/**
 * The first timed line, or the raw text if the parser finds none, as with "Plain 1"; then the
 * flags for timed lyrics and for instrumental music.
 */
const shown = () => [
  parseLrc(lyrics.lyrics.value.rawLrc)[0]?.text ?? lyrics.lyrics.value.rawLrc,
  lyrics.lyrics.value.hasSrt,
  lyrics.lyrics.value.isPureMusic,
]

beforeEach(async () => {
  answers = {}
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(songService, 'getLrcLyrics').mockImplementation(
    (id) =>
      new Promise((resolve, reject) => {
        answers[Number(id)] = async (answer) => {
          if (answer instanceof Error) reject(answer)
          else resolve(answer as ApiResponse<any>)
          // Lets the promise callbacks of the loader and the composable finish, so a test can read
          // the result right after awaiting the answer.
          await new Promise((done) => setTimeout(done))
        }
      }),
  )
  updateConfig({ lyrics_editor_enabled: false })
  // Gives the composable's watcher and its dispose hook an owner without a component. Stopping the
  // scope ends both, so an old instance can't react to the next test.
  scope = effectScope()
  lyrics = scope.run(() => useSongLyrics(() => song.value))!
  await show(1)
})
afterEach(() => scope.stop())

it('ignores lyrics of an earlier song that arrive late', async () => {
  await answers[1]!(timed('First'))
  expect(shown()).toEqual(['First', true, false])
  await show(2)
  expect(shown()).toEqual(['', false, false])
  await show(3)
  await answers[3]!(timed('Third'))
  // The answer for song 2 comes after that for song 3 and must not replace it.
  await answers[2]!(timed('Second'))
  expect(shown()).toEqual(['Third', true, false])
})

// An error status and a success without data count as failures, just like a lost connection. The
// song's own plain text then steps in, unless the lyrics editor is enabled. Neither flag is set,
// since a failure doesn't make a song instrumental.
it.each([
  { answer: new Error('offline'), editor: false, line: 'Plain 1' },
  { answer: new Error('offline'), editor: true, line: '' },
  { answer: { status: 40000, msg: 'No' }, editor: false, line: 'Plain 1' },
  { answer: { status: 20000, data: null }, editor: false, line: 'Plain 1' },
])('shows "$line" after $answer (lyrics editor: $editor)', async ({ answer, editor, line }) => {
  updateConfig({ lyrics_editor_enabled: editor })
  await answers[1]!(answer)
  expect(shown()).toEqual([line, false, false])
})

it('treats a song without lyrics as instrumental', async () => {
  // The server claims timed lyrics but sends no text, and the result must still be untimed.
  await answers[1]!({ status: 20000, data: { lrc_lyrics: '', has_srt: true, has_lyrics: false } })
  expect(shown()).toEqual(['', false, true])
})

it('reloads the lyrics after they were edited, and shows the old ones until then', async () => {
  await answers[1]!(timed('Old'))
  // An edit of another song must not cause a request, so the count stays at one.
  emitLyricsUpdated({ songId: '2' })
  expect(songService.getLrcLyrics).toHaveBeenCalledTimes(1)
  emitLyricsUpdated({ songId: '1', revision: 2 })
  expect(shown()[0]).toBe('Old')
  await answers[1]!(timed('New'))
  expect(shown()[0]).toBe('New')
})

it('retries only failed lyrics, when the network returns or the user asks', async () => {
  // Goes offline before the failure, so that the later switch to wifi is a return of the network.
  setDeviceProfile({ network: 'none' })
  await answers[1]!(new Error('offline'))
  expect(lyrics.isLoading.value).toBe(false)
  setDeviceProfile({ network: 'wifi' })
  expect(lyrics.isLoading.value).toBe(true)
  await answers[1]!(new Error('busy'))
  lyrics.retry()
  await answers[1]!(timed('First'))
  expect([shown()[0], lyrics.isLoading.value]).toEqual(['First', false])
  setDeviceProfile({ network: '4g' })
  lyrics.retry()
  // Three requests: the first load, the one when wifi returned, and the manual retry. After the
  // success, neither the network change nor another retry adds one.
  expect(songService.getLrcLyrics).toHaveBeenCalledTimes(3)
})
