/** Leaves a page whose work is done, once its success could be read. */
import { onPageShow, usePage } from '@/runtime/lifecycle'
import { getTopPage, navigateBackOrHome } from '@/runtime/navigation'

export function useTimedLeave(
  goBack: () => Promise<void> = navigateBackOrHome,
): (delay?: number) => void {
  const page = usePage()
  let isDue = false

  /** Never closes a page that the user has opened or returned to meanwhile. */
  function leave() {
    isDue = true
    if (getTopPage()?.id === page.id) void goBack()
  }
  onPageShow(() => {
    if (isDue) leave()
  })

  return (delay = 0) => void setTimeout(leave, delay)
}
