/** Opens the next page once a page's work is done, unless the user has gone to another one meanwhile. */
import { usePage } from '@/runtime/lifecycle'
import { getTopPage } from '@/runtime/navigation'
import { openPage } from '@/services/openPage'

export function useLeadOn() {
  const page = usePage()
  const isOnTop = (): boolean => getTopPage()?.id === page.id

  return { isOnTop, leadOn: (url: string): void => void (isOnTop() && openPage(url)) }
}
