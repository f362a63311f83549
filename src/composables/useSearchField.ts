/** The text of a search field, and the search once typing pauses. */
import { type Ref, ref, watch } from 'vue'

const TYPING_PAUSE = 300

export function useSearchField(search: Ref<string>) {
  const typed = ref(search.value)
  let timer: ReturnType<typeof setTimeout> | undefined

  function searchNow(): void {
    clearTimeout(timer)
    search.value = typed.value
  }
  watch(typed, (text) => {
    clearTimeout(timer)
    timer = setTimeout(searchNow, text ? TYPING_PAUSE : 0)
  })
  watch(search, (text) => (typed.value = text))

  return { typed, searchNow }
}
