/** Once a day the share button asks to be noticed, until it is tapped. */
import { ref, watch } from 'vue'
import { onAppShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { authService } from '@/services/authService'
import { isGooglePlayBuild } from '@/utils/systemInfo'
import { useAuth } from './useAuth'

const LAST_CLICK_KEY = 'last_share_click_date'

const shouldShowSpecialIcon = ref(false)
/**
 * The date is in UTC, so at UTC+8 a new day begins at 08:00 local time.
 */
const today = () => new Date().toISOString().slice(0, 10)

function update() {
  try {
    shouldShowSpecialIcon.value =
      authService.isAuthenticated() &&
      !isGooglePlayBuild() &&
      storage.get(LAST_CLICK_KEY) !== today()
  } catch (error) {
    console.warn('[ShareGuide] the last share was not read', error)
    shouldShowSpecialIcon.value = false
  }
}
// Runs once at import and then for as long as the app lives. The ref is shared by everyone who
// calls `useShareGuide`.
watch(useAuth().currentUser, update, { immediate: true })
onAppShow(update)

const guide = {
  shouldShowSpecialIcon,
  markShareClicked(): void {
    // Hidden before the write, so the icon goes away even if the storage fails. The next `update`
    // then decides from the old date again.
    shouldShowSpecialIcon.value = false
    try {
      storage.set(LAST_CLICK_KEY, today())
    } catch (error) {
      console.warn('[ShareGuide] the share was not noted', error)
    }
  },
}

export const useShareGuide = () => guide
