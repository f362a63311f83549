/** A draft while its user rewrites it line by line. Set up anew for each opening of the editor. */
import { computed, reactive, ref } from 'vue'
import { lyricsAsText } from '@/utils/chat/lyricsEditMode'
import type { LyricsDraft } from '@/utils/chat/types'
import { parseLyricLines } from '@/utils/lyricLines'

export function useDraftEdit(draft: () => LyricsDraft) {
  const opened = { ...draft() }
  const title = ref(opened.title ?? '')
  const styles = ref(opened.styles ?? '')
  /** Sung lines are edited in their `content`; all others show their `displayText`. */
  const lines = reactive(parseLyricLines(lyricsAsText(opened.lyrics)))

  const joinLines = () => lines.map(({ content }) => content).join('\n')
  const before = joinLines()

  const isChanged = computed(
    () =>
      title.value !== (opened.title ?? '') ||
      styles.value !== (opened.styles ?? '') ||
      joinLines() !== before,
  )

  const edited = (): LyricsDraft => ({
    ...opened,
    title: title.value,
    styles: styles.value,
    lyrics: joinLines(),
  })

  return { title, styles, lines, isChanged, edited }
}
