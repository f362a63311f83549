/** Hooks of the app and of its pages. */
import { ref, type Ref } from 'vue'
import type { WindowSize } from '../measure'
import type { OpenPage, PageChannel } from '../navigation'

export interface LaunchOptions {
  path: string
  query: Record<string, string>
  scene: number
  launcher: string
  shareTicket: string
}
export interface PageHandle extends OpenPage {
  isVisible: Readonly<Ref<boolean>>
  opener?: PageChannel
  foregroundCount: number
}
/** `{}` means that there is nothing to share. */
export interface SharePayload {
  title?: string
  path?: string
  imageUrl?: string
  desc?: string
  query?: string
}
type Off = () => void
const none: Off = () => {}
const launch = (): LaunchOptions => ({
  path: '',
  query: {},
  scene: 1001,
  launcher: '',
  shareTicket: '',
})

export function onAppLaunch(_handler: (options: LaunchOptions) => void): Off {
  return none
}
export function onAppShow(_handler: (options: LaunchOptions) => void): Off {
  return none
}
export function onAppHide(_handler: () => void): Off {
  return none
}
export function getLaunchOptions(): LaunchOptions {
  return launch()
}
export function getShowOptions(): LaunchOptions {
  return launch()
}
export function getLaunchArgument(): string {
  return ''
}
export function clearLaunchArgument(): void {}
export function onNewIntent(_handler: () => void): Off {
  return none
}
export function onAppError(_handler: (error: unknown) => void): Off {
  return none
}
export function onUnhandledFailure(_handler: (reason: unknown) => void): Off {
  return none
}
export function onAnyPageShow(_handler: (page: OpenPage) => void): Off {
  return none
}
export function usePage(): PageHandle {
  return { id: 0, route: '', options: {}, fullPath: '', isVisible: ref(true), foregroundCount: 0 }
}
export function getPageForegroundCount(): number {
  return 0
}
export function onPageLoad(
  _handler: (query: Record<string, string>) => void | Promise<void>,
): void {}
export function onPageReady(_handler: () => void): void {}
export function onPageShow(_handler: () => void): void {}
export function onPageHide(_handler: () => void): void {}
export function onPageUnload(_handler: () => void): void {}
export function onPageResize(_handler: (size: WindowSize) => void): void {}
export function onReachBottom(_handler: () => void, _distance = 50): void {}
export function onPullDownRefresh(_handler: () => void): void {}
export function stopPullDownRefresh(): void {}
export function onBarButtonTap(_handler: (index: number) => void): void {}
/** A handler that answers true has used the key up: the page stays. */
export function onBackPress(_handler: () => boolean): void {}
/**
 * Lets something that lies above the pages (a popup, a drawer) take the back key while it is open.
 * The latest one is asked first, before the handlers of the page; true uses the key up.
 */
export function takeBackKey(_handler: () => boolean): Off {
  return none
}
export function onShareRequest(
  _handler: (target: 'chat' | 'timeline') => SharePayload | Promise<SharePayload>,
): void {}
export async function requestSharePayload(
  _target: 'chat' | 'timeline' = 'chat',
): Promise<SharePayload | undefined> {
  return undefined
}
/** Tells the app that it went to the background until the returned function is called. */
export function leaveForeground(): Off {
  return none
}
/** Sets the launch argument and tells the app about it, as an opened link does. */
export function receiveIntent(_link: string): void {}
export async function nextRender(): Promise<void> {}
