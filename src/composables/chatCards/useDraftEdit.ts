/** A draft while its user edits it line by line. Create it for each opening of the editor. */
import { computed, reactive, ref } from 'vue'
import { lyricsAsText } from '@/utils/chat/lyricsEditMode'
import type { LyricsDraft } from '@/utils/chat/types'
import { parseLyricLines } from '@/utils/lyricLines'
import { keepWhileAway, takeDraft } from '../openDrafts'

/**
 * One place serves all drafts, so a kept edit must be matched to its lyrics by `before`.
 */
const PLACE = 'song_edit'
interface KeptEdit {
  before: string
  title: string
  styles: string
  contents: string[]
}

export function useDraftEdit(draft: () => LyricsDraft) {
  // A copy, so that later writes to the draft's own fields don't shift what `isChanged` compares
  // with.
  const opened = { ...draft() }
  const title = ref(opened.title ?? '')
  const styles = ref(opened.styles ?? '')
  /** Sung lines are edited in their `content`; all others show their `displayText`. */
  const lines = reactive(parseLyricLines(lyricsAsText(opened.lyrics)))

  const joinLines = () => lines.map(({ content }) => content).join('\n')
  // Taken before a kept edit is restored, so that restored text still counts as a change.
  const before = joinLines()

  const isChanged = computed(
    () =>
      title.value !== (opened.title ?? '') ||
      styles.value !== (opened.styles ?? '') ||
      joinLines() !== before,
  )

  // Matches by the original lyrics alone; if they differ, contents stored by index could land on
  // the wrong lines.
  const kept = takeDraft<KeptEdit>(PLACE, (edit) => edit.before === before)
  if (kept) {
    title.value = kept.title
    styles.value = kept.styles
    lines.forEach((line, index) => (line.content = kept.contents[index] ?? line.content))
  }
  keepWhileAway(() => {
    if (!isChanged.value) return []
    const contents = lines.map(({ content }) => content)
    const edit: KeptEdit = { before, title: title.value, styles: styles.value, contents }
    return [[PLACE, edit]]
  })

  // Builds on the fields as they were at opening, and returns the lyrics as one text even if they
  // came as a list.
  const edited = (): LyricsDraft => ({
    ...opened,
    title: title.value,
    styles: styles.value,
    lyrics: joinLines(),
  })

  return { title, styles, lines, isChanged, edited }
}
