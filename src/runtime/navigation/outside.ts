/** The ways out of the app. */
import { ignorable, RuntimeError } from '../error'
import { createHandlers } from '../handlers'
import { resolveAddress } from '../http'

/** The stage draws the curtain. */
export const appQuit = createHandlers()

export function quitApp(): void {
  appQuit.run()
}

/** Web addresses open in the browser; no other app is here to take another scheme. */
export function openOutside(url: string): Promise<void> {
  if (!/^https?:\/\//i.test(url)) {
    return ignorable(Promise.reject(new RuntimeError('openOutside:fail no app for this address')))
  }
  window.open(resolveAddress(url), '_blank', 'noopener')
  return Promise.resolve()
}
