/** The ways out of the app. */
import { ignorable, RuntimeError } from '../error'
import { createHandlers } from '../handlers'
import { resolveAddress } from '../http'

/** Runs when the app is closed from within. */
export const appQuit = createHandlers()

export function quitApp(): void {
  appQuit.run()
}

/** Opens a web address in a new tab. Rejects other addresses, because a browser has no apps for them. */
export function openOutside(url: string): Promise<void> {
  if (!/^https?:\/\//i.test(url)) {
    return ignorable(Promise.reject(new RuntimeError('openOutside:fail no app for this address')))
  }
  window.open(resolveAddress(url), '_blank', 'noopener')
  return Promise.resolve()
}
