/** What is typed into a search field, and what is searched for once the finger rests. */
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
