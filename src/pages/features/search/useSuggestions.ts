/** Completions of the word in the search field, requested when the user stops typing. */
import { onScopeDispose, ref } from 'vue'
import { unwrap } from '@/services/base/unwrap'
import { searchService, type Suggestion } from '@/services/searchService'
import { latestOnly } from '@/utils/latestOnly'

const REST = 250

/** Keeps each text once, whatever its letter case, and only those that begin like the typed one. */
function completionsOf(typed: string, list: Suggestion[] = []): Suggestion[] {
  const beginning = typed.toLowerCase()
  const known = new Set<string>()
  return list.flatMap((suggestion) => {
    const text = String(suggestion.text ?? '').trim()
    const key = text.toLowerCase()
    if (!text || !key.startsWith(beginning) || known.has(key)) return []
    known.add(key)
    return { ...suggestion, text }
  })
}

export function useSuggestions() {
  const list = ref<Suggestion[]>([])
  /** "idle" until completions of the current text are requested. */
  const state = ref<'idle' | 'loading' | 'done'>('idle')
  const isEnabled = ref(true)
  const begin = latestOnly()
  let timer: ReturnType<typeof setTimeout> | undefined

  function clear(): void {
    clearTimeout(timer)
    begin()
    list.value = []
    state.value = 'idle'
  }
  onScopeDispose(clear)

  async function ask(text: string): Promise<void> {
    const isLatest = begin()
    state.value = 'loading'
    try {
      const answer = unwrap(await searchService.suggest(text))
      if (!isLatest()) return
      if (answer.enabled === false) isEnabled.value = false
      list.value =
        answer.enabled === false || answer.blocked ? [] : completionsOf(text, answer.list)
    } catch (error) {
      console.warn('[Search] no suggestions', error)
      if (isLatest()) list.value = []
    }
    if (isLatest()) state.value = 'done'
  }

  return {
    list,
    state,
    isEnabled,
    clear,
    /** Expects trimmed text. Completions that still match it stay on screen until the server answers. */
    askSoon(text: string): void {
      const left = text ? completionsOf(text, list.value) : []
      clear()
      list.value = left
      if (text && isEnabled.value) timer = setTimeout(() => void ask(text), REST)
    },
  }
}
