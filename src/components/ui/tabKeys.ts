import { isRightToLeft } from '@/runtime/measure'

/**
 * Returns the keys for the previous and the next tab, as seen on screen, also in languages written from
 * right to left.
 */
function keysOf(row: HTMLElement): [backward: string, forward: string] {
  if (row.getAttribute('aria-orientation') === 'vertical') return ['ArrowUp', 'ArrowDown']
  return isRightToLeft(row) ? ['ArrowRight', 'ArrowLeft'] : ['ArrowLeft', 'ArrowRight']
}

/** Moves through a row of tabs with the arrow keys, Home and End, and chooses the one it reaches. */
export function walkTabs(event: KeyboardEvent) {
  const row = event.currentTarget as HTMLElement
  const tabs = [...row.querySelectorAll<HTMLElement>('[role="tab"]:not(:disabled)')]
  const here = tabs.indexOf(event.target as HTMLElement)
  if (here < 0) return
  const [backward, forward] = keysOf(row)
  const next = {
    [forward]: (here + 1) % tabs.length,
    [backward]: (here - 1 + tabs.length) % tabs.length,
    Home: 0,
    End: tabs.length - 1,
  }[event.key]
  if (next === undefined) return
  event.preventDefault()
  tabs[next].focus()
  tabs[next].click()
}
