/** The link by which the phone opened the app: read once, then forgotten. */
import { clearLaunchArgument, getLaunchArgument } from '@/runtime/lifecycle'
import { hasAppScheme, isSongShareUrl } from '@/utils/appLink'
import { openAppLink } from './appLinkOpener'
import { analyseOceanEngineDeeplink } from './oceanEngineConvert'

/** A new intent and the app's return to the front may both bring the same link. */
const REPEAT_WITHIN = 3_000

let handled = ''
let forgetting: ReturnType<typeof setTimeout> | undefined

function open(link: string): void {
  handled = link
  clearTimeout(forgetting)
  forgetting = setTimeout(() => (handled = ''), REPEAT_WITHIN)
  analyseOceanEngineDeeplink(link)
  if (hasAppScheme(link) || isSongShareUrl(link)) void openAppLink(link)
}

export function readLaunchArguments(): void {
  try {
    const argument = getLaunchArgument().trim()
    if (!argument) return
    if (argument !== handled) open(argument)
    clearLaunchArgument()
  } catch (error) {
    console.error('checkArguments error:', error)
  }
}
