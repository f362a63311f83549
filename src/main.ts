/*
 * Runs the start of the app from top to bottom. Failure logging is set up before the other steps,
 * and no page is started until the messages have loaded or failed to load. After that, a legal
 * page opened on its own is shown without the app; otherwise `startApp` gets the pages, the tabs
 * and the translations.
 */
import './runtime/start/olderBrowsers'
import './styles/tokens.css'
import './styles/base.css'
import { followAppLife } from './appLife'
import { isLitePerformanceDevice } from './composables/deviceTier'
import { loadPrivacyDialog } from './locales/privacyDialog'
import { detectSystemLocale, i18n, messagesReady } from './locales/translate'
import { localServerPaths } from './origins'
import { defaultTitle, entryPage, fetchPagesAhead, routeTable, tabPages } from './pages'
import { keepTitlesAndLanguage } from './pageTitles'
import { useLightLook } from './runtime/lightLook'
import { startApp } from './runtime/start'
import { findLonePage } from './runtime/start/alone'
import { logFailures, setupClientLogging } from './services/clientLogger'
import { setupLogserv } from './services/logserv'
import { buildEnv } from './utils/buildEnv'

logFailures()
followAppLife()
keepTitlesAndLanguage()
if (isLitePerformanceDevice()) useLightLook()
setupLogserv()
await messagesReady

/** The website shows the legal texts without the rest of the app: `/pages/legal/privacyContent?os=ios&locale=de`. */
const legalPage = findLonePage('legal')
if (legalPage) {
  // Imported only in this branch, so that a normal start doesn't load this code.
  const { showLegalPage } = await import('./pages/legal/site/showLegalPage')
  await showLegalPage(legalPage)
} else {
  void startApp({
    entry: entryPage,
    tabs: tabPages,
    pages: routeTable,
    defaultTitle,
    timeoutMs: 60_000,
    originMap: localServerPaths,
    async privacyTexts() {
      // This is the device's language, even if the user has chosen another one in the app.
      const language = detectSystemLocale()
      return { [language]: await loadPrivacyDialog(language, buildEnv.H5_BASE_URL) }
    },
    install(app) {
      app.use(i18n)
      setupClientLogging(app)
    },
  })
  if (import.meta.env.MODE === 'development') setTimeout(fetchPagesAhead, 4_000)
}
