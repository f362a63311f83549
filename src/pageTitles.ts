/** Keeps the pages' titles and text direction in the app's language, which may follow the phone's. */
import { watch } from 'vue'
import {
  detectSystemLocale,
  effectiveLocale,
  localePreference,
  setLocalePreference,
  shownLocale,
  showLocale,
  translate,
} from './locales/translate'
import { pageTitleKeys } from './pages'
import { onDeviceProfileChange } from './runtime/device'
import { onAnyPageShow, onAppShow } from './runtime/lifecycle'
import { getTopPage, setPageTitle } from './runtime/navigation'
import { onReachable } from './runtime/network'
import { followTextScale, setLanguage } from './runtime/reading'

/** Translates the title of the top page. A page without a translated title keeps its own. */
export function applyPageTitle(): void {
  const key = pageTitleKeys[getTopPage()?.route ?? '']
  if (key) setPageTitle(`${translate(key)} · QOVA`)
}

/** The language may have been changed in the phone's settings meanwhile. */
function followSystemLocale(): void {
  if (localePreference.value !== 'system') return
  if (detectSystemLocale() !== effectiveLocale.value) setLocalePreference('system')
}

/** Tries again, as the language may have failed to load before. */
const retryLanguage = () => void showLocale(effectiveLocale.value)

function refresh(): void {
  followSystemLocale()
  retryLanguage()
  applyPageTitle()
}

export function keepTitlesAndLanguage(): void {
  onAppShow(refresh)
  onAnyPageShow(refresh)
  onDeviceProfileChange(followSystemLocale)
  onReachable(retryLanguage)
  followTextScale()
  watch(shownLocale, setLanguage, { immediate: true })
  watch(shownLocale, applyPageTitle, { flush: 'post' })
}
