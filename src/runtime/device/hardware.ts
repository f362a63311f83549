/** The clipboard, vibration, a screen that stays on, and the icon's badge, as far as the browser has them. */
import { RuntimeError } from '@/runtime/error'

export async function setClipboard(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch (cause) {
    if (!copyFromField(text)) {
      throw new RuntimeError('setClipboard:fail permission denied', { cause })
    }
  }
}

/** Copies without the clipboard interface, which browsers only offer on secure addresses. */
function copyFromField(text: string): boolean {
  const focused = document.activeElement
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  return copied
}

export async function getClipboard(): Promise<string> {
  try {
    return await navigator.clipboard.readText()
  } catch (cause) {
    throw new RuntimeError('getClipboard:fail permission denied', { cause })
  }
}

const strengths = { light: 10, medium: 20, heavy: 40 }

export async function vibrate(kind: keyof typeof strengths = 'medium'): Promise<void> {
  navigator.vibrate?.(strengths[kind])
}

let screenWanted = false
let screenLock: WakeLockSentinel | undefined

async function takeScreenLock(): Promise<void> {
  if (!screenWanted || document.visibilityState !== 'visible') return
  try {
    const lock = await navigator.wakeLock.request('screen')
    if (!screenWanted || (screenLock && !screenLock.released)) return void lock.release()
    screenLock = lock
  } catch {
    // Low battery or no such interface: the screen goes dark as it would anyway.
  }
}

/** The browser drops the lock when its tab is left, so it is taken again on return. */
export async function setKeepScreenOn(on: boolean): Promise<void> {
  if (typeof document === 'undefined') return
  screenWanted = on
  document.removeEventListener('visibilitychange', takeScreenLock)
  if (on) {
    document.addEventListener('visibilitychange', takeScreenLock)
    return takeScreenLock()
  }
  const lock = screenLock
  screenLock = undefined
  await lock?.release().catch(() => {})
}

let badge = 0

/** 0 removes the badge. */
export async function setIconBadge(count: number): Promise<void> {
  badge = count
  if (typeof navigator === 'undefined' || !('setAppBadge' in navigator)) return
  await (count > 0 ? navigator.setAppBadge(count) : navigator.clearAppBadge()).catch(() => {})
}

/** The number set last, also where the browser shows none. */
export function getIconBadge(): number {
  return badge
}
