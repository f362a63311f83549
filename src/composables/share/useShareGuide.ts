/** Draws attention to the share button, each day until it is tapped. */
import { ref, watch } from 'vue'
import { onAppShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { useAuth } from '../useAuth'

const LAST_CLICK_KEY = 'last_share_click_date'

const shouldShowSpecialIcon = ref(false)
/**
 * The UTC date, such as "2030-01-31", so the day changes at midnight UTC.
 */
const today = () => new Date().toISOString().slice(0, 10)

function update() {
  shouldShowSpecialIcon.value =
    authService.isAuthenticated() && !isGooglePlayBuild() && storage.get(LAST_CLICK_KEY) !== today()
}
watch(useAuth().currentUser, update, { immediate: true })
// A new day alone triggers no watcher, so the date is compared again whenever the app is shown.
onAppShow(update)

const guide = {
  shouldShowSpecialIcon,
  // The ref hides the icon at once, and the stored date keeps later updates from showing it again
  // that day.
  markShareClicked(): void {
    shouldShowSpecialIcon.value = false
    storage.keep(LAST_CLICK_KEY, today())
  },
}

export const useShareGuide = () => guide
