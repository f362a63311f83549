/*
 * Checks which line the editor selects at first and when a line may take the song's position as
 * its start, by running the line actions on three timed lines with a stub player whose position
 * never moves.
 */
import { computed, ref, shallowRef } from 'vue'
import { expect, it } from 'vitest'
import { toast } from '@/runtime/feedback/messages'
import { normalizeLyricsDocument } from '@/utils/lyricsDocument'
import type { EditorPlayer } from './useEditorPlayer'
import { useLineEditing } from './useLineEditing'

/** Opens three lines that start at 1, 2 and 3 s, with the song at `seconds`. */
function editAt(seconds: number) {
  const lines = [1, 2, 3].map((start) => ({ text: 'la', start_ms: start * 1000, end_ms: 4000 }))
  const document = shallowRef(normalizeLyricsDocument({ lines }))
  const position = computed(() => seconds)
  const player = { position, requireCurrent: () => true, nowMs: () => seconds * 1000 }
  const edits = useLineEditing(
    { document, marked: ref([]), hadLines: () => true },
    player as EditorPlayer,
  )
  return { document, ...edits }
}

it('first selects the line that is being sung', () => {
  const { begin, selected } = editAt(2.5)
  begin()
  expect(selected.value).toBe(1)
})

// The second line starts at 2000 ms, between neighbours at 1000 and 3000. So 1500 is accepted,
// while 3500 and 500 lie outside and leave 2000 in place.
it.each([
  { seconds: 1.5, start: 1500, isTold: false },
  { seconds: 3.5, start: 2000, isTold: true },
  { seconds: 0.5, start: 2000, isTold: true },
])('aligned with the song at $seconds s, the second line starts at $start ms', (known) => {
  // Shared between the cases, so a toast left by an earlier one would count as told.
  toast.value = undefined
  const { document, align } = editAt(known.seconds)
  align(1)
  expect(document.value.lines[1]!.start_ms).toBe(known.start)
  expect(toast.value !== undefined).toBe(known.isTold)
})
