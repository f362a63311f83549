/** The actions of the lyrics editor: selecting, changing and timing lines. */
import { computed, nextTick, type Ref, ref, type ShallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { LyricsDocument } from '@/utils/lyricsDocument'
import {
  hasAllTimes,
  insertLine,
  isTimed,
  markNext,
  moveAll,
  moveLine,
  nextUntimed,
  removeLine,
  unmark,
  writeLine,
} from './timelineEdits'
import type { EditorPlayer } from './useEditorPlayer'

export const rowId = (index: number) => `editor-line-${index}`

export type LineEditing = ReturnType<typeof useLineEditing>

export function useLineEditing(
  lyrics: { document: ShallowRef<LyricsDocument>; marked: Ref<string[]>; hadLines(): boolean },
  player: EditorPlayer,
) {
  const { document, marked } = lyrics
  const selected = ref(0)
  /** The line whose field has the focus; -1 for none. */
  const focused = ref(-1)
  const shownRow = ref('')

  // False for a document without lines too, so `begin` then doesn't look for a line to time.
  const isTapping = computed(() => document.value.lines.length > 0 && !hasAllTimes(document.value))
  const timedCount = computed(() => document.value.lines.filter(isTimed).length)

  /** The last line that has begun; -1 before the first. */
  const current = computed(() => {
    const now = player.position.value * 1000
    let found = -1
    // Lines without a time are skipped, and the early break relies on the starts being in
    // ascending order. With starts at 1000, 2000 and 3000 and the song at 2500, the loop stops at
    // the third line and returns 1.
    for (const [index, { start_ms }] of document.value.lines.entries()) {
      if (start_ms === null) continue
      if (start_ms > now) break
      found = index
    }
    return found
  })

  /** Scrolls to the line before `index`, so that both are in view. */
  async function bringIntoView(index: number): Promise<void> {
    // Emptied for one tick, because setting the same row again would be no change and nothing
    // would scroll.
    shownRow.value = ''
    await nextTick()
    shownRow.value = rowId(Math.max(0, index - 1))
  }

  function select(index: number): void {
    selected.value = focused.value = index
    void bringIntoView(index)
    const start = document.value.lines[index]?.start_ms ?? null
    // Asks `isCurrent` itself, because `seek` would show a toast when another song is in the
    // player, and merely selecting a line shouldn't.
    if (start !== null && player.isCurrent.value) player.seek(start / 1000)
  }

  function mark(): void {
    if (!player.requireCurrent()) return
    const next = markNext(document.value, player.nowMs(), player.duration.value * 1000)
    if (!next) {
      showToast(translate('song_extra.lyrics_edit.please_play_to_the_previous_sentence'))
      return
    }
    document.value = next.document
    const { lines } = next.document
    // Ids instead of indexes, since lines can be inserted or removed before `undo` looks for this
    // one.
    marked.value = [...marked.value, lines[next.index]!.id]
    // After the last line the selection stays there: with three lines, marking index 2 gives
    // min(3, 2) = 2.
    selected.value = Math.min(next.index + 1, lines.length - 1)
    focused.value = -1
    // Computed from the document that was replaced above, so it already counts the line just
    // timed.
    if (!isTapping.value) {
      showToast(translate('song_extra.lyrics_edit.the_timeline_is_complete_and_can'))
    }
    void bringIntoView(selected.value)
  }

  // Takes back the latest tap. With nothing marked, `id` is undefined, no line matches and the
  // document stays as it is.
  function undo(): void {
    const id = marked.value.at(-1)
    const index = document.value.lines.findIndex((line) => line.id === id)
    marked.value = marked.value.slice(0, -1)
    if (index < 0) return
    document.value = unmark(document.value, index)
    selected.value = index
  }

  function align(index: number): void {
    if (!player.requireCurrent()) return
    if (!isTimed(document.value.lines[index]!)) {
      const key = 'song_extra.lyrics_edit.please_complete_the_sentence_by_sentence'
      return showToast(translate(key))
    }
    // Read once, since the song runs on and the check below needs the very value that `moveLine`
    // was given.
    const now = player.nowMs()
    const moved = moveLine(document.value, index, now)
    if (moved.lines[index]!.start_ms === now) document.value = moved
    // The song isn't between the starts of the two neighbouring lines, so this line can't begin now.
    else showToast(translate('ui.lyrics_timeline.lyrics_time_needs_to_be_arranged'))
  }

  /** Starts at the next line without a time, or at the line being sung. */
  function begin(): void {
    selected.value = isTapping.value ? nextUntimed(document.value) : Math.max(0, current.value)
    if (selected.value > 0) void bringIntoView(selected.value)
  }

  // The last remaining line can only be removed if the song had no lyrics when it was opened.
  function remove(index: number): void {
    const { lines } = document.value
    if (lines.length === 1 && lyrics.hadLines()) {
      return showToast(translate('song_extra.lyrics_edit.please_keep_at_least_one_lyric'))
    }
    marked.value = marked.value.filter((id) => id !== lines[index]!.id)
    document.value = removeLine(document.value, index)
    // `lines` is still the list before the removal, so its length minus 2 is the last index
    // afterwards. Removing index 2 of three lines selects min(2, 1) = 1; removing the only line
    // selects 0.
    selected.value = Math.min(index, Math.max(0, lines.length - 2))
    focused.value = -1
  }

  return {
    selected,
    focused,
    shownRow,
    isTapping,
    timedCount,
    current,
    next: computed(() => nextUntimed(document.value)),
    select,
    begin,
    write: (index: number, text: string) =>
      void (document.value = writeLine(document.value, index, text)),
    // Moves a line by `ms`, earlier if negative. A line without a time is left alone, as there is
    // no start to count from.
    nudge(index: number, ms: number): void {
      const start = document.value.lines[index]?.start_ms ?? null
      if (start !== null) document.value = moveLine(document.value, index, start + ms)
    },
    align,
    insert(index: number): void {
      // The document has to be replaced first, because `select` reads the start of the line that
      // is now at `index`.
      document.value = insertLine(document.value, index, player.nowMs())
      select(index)
    },
    remove,
    mark,
    undo,
    shiftAll(ms: number): void {
      document.value = moveAll(document.value, ms)
      showToast(
        translate(
          ms < 0
            ? 'song_extra.lyrics_edit.the_entire_lyrics_have_been_advanced'
            : 'song_extra.lyrics_edit.the_entire_lyrics_has_been_delayed',
        ),
      )
    },
  }
}
