/** Writes ideas into the text field, and keeps the user's own text. */
import { onScopeDispose, type Ref } from 'vue'
import { onPageHide } from '@/runtime/lifecycle'
import { prefersReducedMotion } from '@/runtime/measure'

const MS_PER_SIGN = 30

export function useInspiration(text: Ref<string>) {
  /** The idea in the field. Only this part is replaced by the next one. */
  let placed = ''
  let ticker: ReturnType<typeof setInterval> | undefined
  let finish = () => {}

  function ownWords(): string {
    if (placed && text.value.endsWith(placed)) return text.value.slice(0, -placed.length)
    return text.value.trim() ? `${text.value.trimEnd()}\n` : ''
  }

  function place(idea: string): void {
    stopTyping()
    const words = ownWords()
    placed = idea
    text.value = words + idea
  }

  function stopTyping(): void {
    clearInterval(ticker)
    finish = () => {}
  }

  /** Types the idea letter by letter, until the user writes something. */
  function typeOut(idea: string): void {
    stopTyping()
    if (prefersReducedMotion.value) return place(idea)
    const words = ownWords()
    const signs = [...idea]
    let count = 0
    let written = text.value
    finish = () => {
      stopTyping()
      if (text.value !== written) return
      text.value = words + idea
      placed = idea
    }
    ticker = setInterval(() => {
      if (text.value !== written) return stopTyping()
      placed = signs.slice(0, ++count).join('')
      text.value = written = words + placed
      if (count === signs.length) stopTyping()
    }, MS_PER_SIGN)
  }

  onPageHide(() => finish())
  onScopeDispose(stopTyping)

  return {
    place,
    typeOut,
    /** Completes a half-typed idea at once. Call it before the text is sent. */
    finishTyping: () => finish(),
  }
}
