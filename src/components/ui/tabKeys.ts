/** Left and right follow the eye, also where the row runs from right to left. */
function keysOf(row: HTMLElement): [backward: string, forward: string] {
  if (row.getAttribute('aria-orientation') === 'vertical') return ['ArrowUp', 'ArrowDown']
  return row.matches(':dir(rtl)') ? ['ArrowRight', 'ArrowLeft'] : ['ArrowLeft', 'ArrowRight']
}

/** Arrow keys, Home and End walk through a row of tabs and choose the one they reach. */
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
