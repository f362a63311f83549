/** Hands something over to the chat app or to the phone's own share sheet. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { shareToWeixin, shareWithSystem } from '@/runtime/share'
import { buildEnv } from '@/utils/buildEnv'
import { latestOnly } from '@/utils/latestOnly'
import { isGooglePlayBuild } from '@/utils/systemInfo'

export interface NativeShareRequest {
  /** "friend": a card in a chat; "timeline": a link for all of them; "system": wherever the phone can. */
  channel: 'friend' | 'timeline' | 'system'
  title: string
  summary: string
  imageUrl: string
  href: string
  /** What the card opens, without a leading slash. */
  miniProgramPath: string
}

const begin = latestOnly()

function send({ channel, title, summary, imageUrl, href, miniProgramPath }: NativeShareRequest) {
  if (channel === 'system') return shareWithSystem({ type: 'text', summary, href })
  const facts = { title, summary, imageUrl, href }
  if (channel === 'timeline') return shareToWeixin({ scene: 'WXSceneTimeline', type: 0, ...facts })
  const id = buildEnv.WECHAT_MINI_PROGRAM_ID
  const miniProgram = {
    id,
    path: miniProgramPath,
    type: 0,
    webUrl: href,
    withShareTicket: true,
  } as const
  return shareToWeixin({ scene: 'WXSceneSession', type: 5, ...facts, miniProgram })
}

/** Whether it was shared; false too when another share was begun meanwhile. Tells its failures itself. */
export async function shareViaNativeChannel(request: NativeShareRequest): Promise<boolean> {
  if (request.channel !== 'system' && isGooglePlayBuild()) return false
  const isLatest = begin()
  try {
    await send(request)
    return isLatest()
  } catch (error) {
    if (!wasCancelled(error)) {
      console.warn(`[Share] ${request.channel} failed`, error)
      if (isLatest()) showToast(translate('ui.app_wechat_share.sharing_failed'))
    }
    return false
  }
}
