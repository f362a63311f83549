/** Looks for a newer version of the app. Its code comes after the first screen. */
import { simulationsEnabled } from '@/runtime/device'

const CHECK_AFTER = 1_500

let appUpdate: typeof import('./appUpdate') | undefined
let scheduled: ReturnType<typeof setTimeout> | undefined

async function check(): Promise<void> {
  try {
    appUpdate = await import('./appUpdate')
    await appUpdate.checkAppUpdate()
  } catch (error) {
    console.warn('[AppUpdate] the check was not loaded', error)
  }
}

/** In place of a check that is still to come. Nothing is installed in a real browser: a reload is the update. */
export function scheduleAppUpdateCheck(delay = CHECK_AFTER): void {
  if (!simulationsEnabled) return
  clearTimeout(scheduled)
  scheduled = setTimeout(() => void check(), delay)
}

/** Before the first check there is nothing to go on with. */
export function resumeAppUpdate(): void {
  void appUpdate?.resumeAppUpdate()
}
