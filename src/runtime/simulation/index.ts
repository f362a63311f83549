/** Flows that need a real phone are played by a sheet that asks how they end. */

export type Flow =
  | 'wallet'
  | 'appStore'
  | 'playStore'
  | 'douyinPay'
  | 'douyinShare'
  | 'weixin'
  | 'appleSignIn'
  | 'carrierSignIn'
  | 'settings'
  | 'player'

export { simulationsEnabled } from '../device'

/** Presets how a flow ends, `times` times or until the returned function is called: no sheet then. */
export function setOutcome(_flow: Flow, _outcome: string, _times = Infinity): () => void {
  return () => {}
}
/** The preset outcome, else the one that the sheet's user picks. `details`: the amount or the app. */
export async function askOutcome(_flow: Flow, _details: string): Promise<string> {
  return 'cancelled'
}
/** The preset outcome alone, for flows that take their usual course unless told otherwise. */
export function getPresetOutcome(_flow: Flow): string | undefined {
  return undefined
}
