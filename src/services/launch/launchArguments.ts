/** The link by which the phone opened the app: read once, then forgotten. */
import { clearLaunchArgument, getLaunchArgument } from '@/runtime/lifecycle'
import { hasAppScheme, isSongShareUrl } from '@/utils/appLink'
import { openAppLink } from './appLinkOpener'

/** A new intent and the app's return to the front may both bring the same link. */
const REPEAT_WITHIN = 3_000

let handled = ''
let forgetting: ReturnType<typeof setTimeout> | undefined

async function tellAdvertising(link: string): Promise<void> {
  const { analyseOceanEngineDeeplink } = await import('./oceanEngineConvert')
  analyseOceanEngineDeeplink(link)
}

function open(link: string): void {
  handled = link
  clearTimeout(forgetting)
  forgetting = setTimeout(() => (handled = ''), REPEAT_WITHIN)
  tellAdvertising(link).catch((error: unknown) => console.warn('[App] the link is not told', error))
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
