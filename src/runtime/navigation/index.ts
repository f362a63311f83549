/** Opening and closing pages. */
import { ignorable, unavailable, type RuntimeError } from '../error'

export type NavigationMethod =
  | 'navigateTo'
  | 'redirectTo'
  | 'reLaunch'
  | 'switchTab'
  | 'navigateBack'

// oxlint-disable-next-line typescript/no-explicit-any -- each event has arguments of its own
export type ChannelListener = (...args: any[]) => void

export interface PageChannel {
  emit(name: string, ...args: unknown[]): void
  on(name: string, listener: ChannelListener): void
  once(name: string, listener: ChannelListener): void
  off(name: string, listener?: ChannelListener): void
}

export interface OpenPage {
  id: number
  route: string
  options: Record<string, string>
  fullPath: string
}

export interface NavigationCall {
  readonly method: NavigationMethod
  url: string
  delta: number
  cancel(): void
  onFail(listener: (error: RuntimeError) => void): void
}

export function navigateTo(
  _url: string,
  _options: { events?: Record<string, ChannelListener> } = {},
): Promise<{ channel: PageChannel }> {
  return ignorable(Promise.reject(unavailable('navigateTo')))
}
export function redirectTo(_url: string): Promise<void> {
  return ignorable(Promise.reject(unavailable('redirectTo')))
}
export function reLaunch(_url: string): Promise<void> {
  return ignorable(Promise.reject(unavailable('reLaunch')))
}
export function switchTab(_url: string): Promise<void> {
  return ignorable(Promise.reject(unavailable('switchTab')))
}
export function navigateBack(_delta = 1): Promise<void> {
  return ignorable(Promise.reject(unavailable('navigateBack')))
}
export function navigateBackOrHome(): Promise<void> {
  return ignorable(Promise.reject(unavailable('navigateBack')))
}
export function getOpenPages(): OpenPage[] {
  return []
}
export function getTopPage(): OpenPage | undefined {
  return undefined
}
export function buildUrl(
  path: string,
  _query: Record<string, string | number | boolean | null | undefined> = {},
): string {
  return path
}
export function parseQuery(_text: string): Record<string, string> {
  return {}
}
export function addNavigationInterceptor(
  _methods: NavigationMethod | NavigationMethod[],
  _run: (call: NavigationCall) => void,
): () => void {
  return () => {}
}
export function setPageTitle(_text: string): void {}
export async function hideSystemTabBar(): Promise<void> {}
export function quitApp(): void {}
export function openOutside(_url: string): Promise<void> {
  return ignorable(Promise.reject(unavailable('openOutside')))
}
