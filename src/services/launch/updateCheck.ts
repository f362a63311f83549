/** Looks for a newer version of the app. The code for this loads after the first screen. */
import { simulationsEnabled } from '@/runtime/device'

const CHECK_AFTER = 1_500

let appUpdate: typeof import('../appUpdate') | undefined
let scheduled: ReturnType<typeof setTimeout> | undefined

async function check(): Promise<void> {
  try {
    appUpdate = await import('../appUpdate')
    await appUpdate.checkAppUpdate()
  } catch (error) {
    console.warn('[AppUpdate] the check was not loaded', error)
  }
}

/**
 * Schedules the check, replacing one that is still to come. Does nothing in a real browser, where reloading
 * the page is the update.
 */
export function scheduleAppUpdateCheck(delay = CHECK_AFTER): void {
  if (!simulationsEnabled) return
  clearTimeout(scheduled)
  scheduled = setTimeout(() => void check(), delay)
}

/** Does nothing before the first check. */
export function resumeAppUpdate(): void {
  void appUpdate?.resumeAppUpdate()
}
