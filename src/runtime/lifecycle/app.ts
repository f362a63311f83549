/** The app's own life cycle: launch, foreground and background, and the reason for opening it. */
import { createHandlers } from '../handlers'
import { setForeground, topPage } from '../stack'

export interface LaunchOptions {
  path: string
  query: Record<string, string>
  scene: number
  launcher: string
  shareTicket: string
}

const launched = createHandlers<[LaunchOptions]>()
const shown = createHandlers<[LaunchOptions]>()
const hidden = createHandlers()
const intentReceived = createHandlers()

/** The reasons why the app is in the background. The app returns when none is left. */
const absences = new Set<object>()
let options = createOptions('')
let launchArgument = ''
let startPage = ''

function createOptions(path: string): LaunchOptions {
  return { path, query: {}, scene: 1001, launcher: '', shareTicket: '' }
}

export const onAppLaunch = launched.add
/** Runs right after the launch, and on each return to the foreground. */
export const onAppShow = shown.add
export const onAppHide = hidden.add
/** Runs when a link has opened the running app. `getLaunchArgument` returns the link. */
export const onNewIntent = intentReceived.add

export const getLaunchOptions = (): LaunchOptions => ({ ...options })
export const getShowOptions = getLaunchOptions

export const getLaunchArgument = (): string => launchArgument
export function clearLaunchArgument(): void {
  launchArgument = ''
}
export function setLaunchArgument(text: string): void {
  launchArgument = text
}

/** The page in the browser's address at the start, such as "/pages/song/share?id=7"; "" if there was none. */
export const getStartPage = (): string => startPage
export function setStartPage(url: string): void {
  startPage = url
}

/** Hands an opened link to the running app. */
export function receiveIntent(link: string): void {
  launchArgument = link
  intentReceived.run()
}

export function launchApp(path: string, arrival: Partial<LaunchOptions> = {}): void {
  options = { ...createOptions(path), ...arrival }
  launched.run(getLaunchOptions())
  shown.run(getShowOptions())
  options = createOptions(path)
}

/** Simulates a return from another app. The launch data counts only for this return. */
export function returnWith(arrival: Partial<LaunchOptions>): void {
  const comeBack = leaveForeground()
  const before = options
  options = { ...before, ...arrival }
  comeBack()
  options = before
}

/** Sends the app to the background until the returned function is called. */
export function leaveForeground(): () => void {
  const absence = {}
  absences.add(absence)
  if (absences.size === 1) {
    setForeground(false)
    hidden.run()
  }
  return () => {
    if (!absences.delete(absence) || absences.size > 0) return
    shown.run(getShowOptions())
    const page = topPage()
    if (page) page.handle.foregroundCount++
    setForeground(true)
  }
}

/** Follows the browser tab: another tab in front of it is another app in front of ours. */
export function followVisibility(): () => void {
  let comeBack: (() => void) | undefined
  const follow = () => {
    if (document.hidden) comeBack ??= leaveForeground()
    else {
      comeBack?.()
      comeBack = undefined
    }
  }
  document.addEventListener('visibilitychange', follow)
  return () => document.removeEventListener('visibilitychange', follow)
}

export function resetApp(): void {
  for (const handlers of [launched, shown, hidden, intentReceived]) handlers.clear()
  absences.clear()
  options = createOptions('')
  launchArgument = ''
  startPage = ''
}
