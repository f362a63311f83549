/** Starts the app on its stage. */
import { createApp } from 'vue'
import { isConsentDue } from '../consent'
import { getPageDefinition, preparePage, setAppDefinition, type AppDefinition } from '../definition'
import { addConsoleTools } from '../device'
import { reportAppError } from '../failures'
import { setOriginMap } from '../http'
import { followKeyboard } from '../keyboard'
import { loadLater } from '../later'
import { requestSharePayload } from '../lifecycle'
import {
  followVisibility,
  launchApp,
  leaveForeground,
  type LaunchOptions,
  receiveIntent,
  returnWith,
  setLaunchArgument,
  setStartPage,
} from '../lifecycle/app'
import {
  buildUrl,
  closeAllPages,
  navigateTo,
  openEntryPage,
  parseQuery,
  quitApp,
  reLaunch,
} from '../navigation'
import { followEscape, followHistory } from '../navigation/backKey'
import { appQuit } from '../navigation/outside'
import { parseAddress } from '../navigation/url'
import { bringBackTexts } from '../reopen'
import { addStageLayer } from '../stage/layers'
import { topPage } from '../stack'
import { anyPageShown } from '../stack/page'
import { installMouseTouches, keepTouches } from '../touch'
// Not loaded on demand, as it also reports that code failed to load.
import ClosedCurtain from './ClosedCurtain.vue'
import { prepareSystemTexts } from '../systemTexts'
import { dropStrayTaps } from './doubleTap'
import { followEdgeSwipe } from './edgeSwipe'
import { followReducedMotion } from './reducedMotion'
import { Stage } from './Stage'
import { followStageSize } from './stageSize'
import './stage.css'

export { getPageDefinition } from '../definition'
export type { AppDefinition, PageDefinition, PrivacyDialogTexts } from '../definition'

/**
 * The definition is set first, because the lookup of the page in the address needs it. The
 * function then mounts the stage, attaches the listeners to it, asks for consent if due and opens
 * the entry page. If the user refuses the terms, it ends there.
 */
export async function startApp(definition: AppDefinition): Promise<void> {
  // Read before any page is shown, as the title of the page on top replaces it. It returns when
  // that page has no title.
  const appName = document.title // the title in `index.html`
  setAppDefinition(definition)
  setOriginMap(definition.originMap)
  const start = pageInAddress()
  // A page in the path takes precedence. The `link` parameter is then neither read nor removed.
  if (start) setStartPage(start)
  else setLaunchArgument(takeFromAddress('link') ?? '')

  followReducedMotion()
  void loadLater(prepareSystemTexts)
  const app = createApp(Stage, { rootOverlay: definition.rootOverlay })
  app.config.errorHandler = reportAppError
  // `Reflect.ownKeys` includes symbols, which are common as injection keys and which `Object.keys`
  // would leave out.
  for (const key of Reflect.ownKeys(definition.provide ?? {})) {
    app.provide(key, definition.provide![key])
  }
  // Runs before mounting, so that what it adds to the app is there for the first render.
  definition.install?.(app)
  // The stage has a single root element, so `$el` is the `#stage` div that the functions below
  // work on.
  const stage = (app.mount('#app') as unknown as { $el: HTMLElement }).$el

  followStageSize(stage)
  followHistory()
  followEscape()
  followEdgeSwipe(stage)
  dropStrayTaps(stage)
  followKeyboard()
  installMouseTouches()
  keepTouches()
  anyPageShown.add(() => {
    document.title = topPage()?.title.value || appName
  })
  // The curtain doesn't wait for the pages to close.
  appQuit.add(() => {
    leaveForeground()
    void closeAllPages()
    addStageLayer('curtain', ClosedCurtain, { reason: 'closed' })
  })
  addConsoleTools({
    sendIntent: receiveIntent,
    open: navigateTo,
    share: requestSharePayload,
    /** Opens the app at the page that a shared card names. */
    async launch({ path = definition.entry, query = {}, ...more }: Partial<LaunchOptions>) {
      // An inner page can't be launched from outside, so the entry page opens with an empty query
      // instead. Definitions are looked up without the leading slash.
      if (getPageDefinition(path.replace(/^\//, ''))?.isInner)
        [path, query] = [definition.entry, {}]
      await reLaunch(buildUrl(path, query))
      returnWith({ path, query, ...more })
    },
  })

  // Loads the first page's code while the user reads the terms.
  preparePage(definition.entry)
  // Until the terms are accepted, the entry page's code may load, but the page isn't opened and no
  // texts are brought back.
  if (isConsentDue()) {
    const { askPrivacy } = await loadLater(() => import('../stage/askPrivacy'))
    if (!(await askPrivacy())) return quitApp()
  }
  followVisibility()
  bringBackTexts()
  try {
    const query = start ? {} : parseQuery(takeFromAddress('shared') ?? '')
    // The entry page is opened even if the address names another one. In that case `launchApp`
    // gets the named route with its own query, otherwise the entry page with the shared query.
    await openEntryPage(buildUrl(definition.entry, query), () => {
      const { route, options } = parseAddress(start)
      if (start) launchApp(route, { query: options })
      else launchApp(definition.entry, { query })
    })
  } catch (error) {
    // The error ends here, so the feedback layer below is still loaded and can show messages over
    // the curtain.
    reportAppError(error)
    addStageLayer('curtain', ClosedCurtain, { reason: 'failed' })
  }
  // Loaded now, because the first message may be that there is no network.
  const { default: FeedbackLayer } = await loadLater(() => import('../feedback/FeedbackLayer.vue'))
  addStageLayer('feedback', FeedbackLayer)
}

/** Returns the page that the browser's address names, or "" if it names none that links may open. */
function pageInAddress(): string {
  // The lazy group leaves out a slash at the end: `/app/pages/legal/agreement/` gives
  // `pages/legal/agreement`.
  const route = /\/(pages\/.+?)\/?$/.exec(location.pathname)?.[1] ?? ''
  const page = getPageDefinition(route)
  return page && !page.isInner ? `/${route}${location.search}` : ''
}

/** Removes the parameter too, so that a reload doesn't find it again. */
function takeFromAddress(name: 'link' | 'shared'): string | null {
  const address = new URL(location.href)
  const value = address.searchParams.get(name)
  address.searchParams.delete(name)
  // Replacing the entry keeps its state and adds no step to the history.
  if (value !== null) history.replaceState(history.state, '', address)
  return value
}
