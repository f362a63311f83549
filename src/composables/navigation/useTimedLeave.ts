/** Leaves a page after a delay, in which the user can read that its work is done. */
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { getTopPage, navigateBackOrHome } from '@/runtime/navigation'

export function useTimedLeave(
  goBack: () => Promise<void> = navigateBackOrHome,
): (delay?: number) => void {
  const page = usePage()
  let isDue = false

  /** Closes only this page. If another one is on top, it waits until the user returns. */
  function leave() {
    isDue = true
    if (getTopPage()?.id === page.id) void goBack()
  }
  onPageShow(() => {
    if (isDue) leave()
  })

  return (delay = 0) => void setTimeout(leave, delay)
}
