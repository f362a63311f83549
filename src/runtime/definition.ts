/** The app's description for the runtime: its pages, its tabs and the first page. */
import type { App, Component } from 'vue'

/** Settings that a page gives for itself: `defineOptions({ page: { scroll: false } })`. */
export interface PageSettings {
  /** "custom" (default): the page draws its own bar; "native": the runtime draws back button and title. */
  bar?: 'custom' | 'native'
  /** Buttons at the end of the native bar. `label` is for screen readers, if the text is only a symbol. */
  barButtons?: { text: string; label?(): string }[]
  /** False: the page itself never scrolls or bounces. */
  scroll?: boolean
  /** The page comes up from below and leaves downwards, such as a player. */
  rises?: boolean
  /** Going back on this page, when it is the last one, leaves the app. */
  backQuits?: boolean
}

declare module 'vue' {
  interface ComponentCustomOptions {
    page?: PageSettings
  }
}

export interface PageDefinition {
  /** "pages/song/detail", without a leading slash. */
  route: string
  component: () => Promise<{ default: Component }>
  title?: string
  /** Links from outside can't open the page, because it would show any website as if it were ours. */
  isInner?: boolean
}

/** The texts of the two-step privacy dialog in one language; the messages hold links. */
export type PrivacyDialogTexts = Record<
  | 'nativePrivacy.title'
  | 'nativePrivacy.message'
  | 'nativePrivacy.button_accept'
  | 'nativePrivacy.button_refuse'
  | 'nativePrivacy.second.title'
  | 'nativePrivacy.second.message'
  | 'nativePrivacy.second.button_accept'
  | 'nativePrivacy.second.button_refuse',
  string
>

export interface AppDefinition {
  /** The route that opens first. */
  entry: string
  /** The routes of the tab pages, in the order of the bar. */
  tabs: string[]
  pages: PageDefinition[]
  defaultTitle: string
  /** Used by requests, sockets, uploads and downloads without a time-out of their own. */
  timeoutMs: number
  /** Public addresses, with the addresses that the browser should request instead. */
  originMap: Record<string, string>
  /** Texts by locale. A function is called only when the dialog is due, so that they load on demand. */
  privacyTexts:
    | Record<string, PrivacyDialogTexts>
    | (() => Promise<Record<string, PrivacyDialogTexts>>)
  /** Values that every component can inject. */
  provide?: Record<symbol | string, unknown>
  /** Drawn above the pages and below messages. */
  rootOverlay?: Component
  /** Adds plugins and error handlers to the Vue app, before anything is mounted. */
  install?: (app: App) => void
}

let current: AppDefinition | undefined
const pages = new Map<string, PageDefinition>()

export function setAppDefinition(definition: AppDefinition | undefined): void {
  current = definition
  pages.clear()
  if (!definition) return
  const { defaultTitle: title } = definition
  for (const page of definition.pages) pages.set(page.route, { title, ...page })
}

/** Undefined before the app has started. */
export function getAppDefinition(): AppDefinition | undefined {
  return current
}

/** Returns the time-out in ms for network calls that set none. */
export function getDefaultTimeout(): number {
  return current?.timeoutMs ?? 60_000
}

/** Finds a page by its route, with or without a leading slash. */
export function getPageDefinition(route: string): PageDefinition | undefined {
  return pages.get(route.replace(/^\//, ''))
}

/** Fetches a page's code, so that the page opens at once when it is needed. */
export async function preparePage(route: string): Promise<void> {
  await getPageDefinition(route)
    ?.component()
    .catch(() => {}) // opening the page tries again, and reports a failure
}

export function isTabRoute(route: string): boolean {
  return current?.tabs.includes(route) ?? false
}
