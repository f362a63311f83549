/** Looks for a newer version of the app. Its code comes after the first screen. */
const CHECK_AFTER = 1_500

let appUpdate: typeof import('./appUpdate') | undefined

export function checkForUpdateSoon(): void {
  setTimeout(async () => {
    try {
      appUpdate = await import('./appUpdate')
      await appUpdate.checkAppUpdate()
    } catch (error) {
      console.warn('[AppUpdate] the check was not loaded', error)
    }
  }, CHECK_AFTER)
}

/** Before the first check there is nothing to go on with. */
export function resumeAppUpdate(): void {
  void appUpdate?.resumeAppUpdate()
}
