/** Hands something over to the chat app or to the phone's own share sheet. */
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { shareToWeixin, shareWithSystem } from '@/runtime/share'
import { buildEnv } from '@/utils/buildEnv'
import { latestOnly } from '@/utils/latestOnly'
import { defaultSongCoverUrl } from '@/utils/mediaUrls'
import { isGooglePlayBuild, isIosApp } from '@/utils/systemInfo'
import { createShareFailureReporter } from './shareFailures'

export interface NativeShareRequest {
  entryType: 'song' | 'playlist' | 'album'
  entryId: string
  /** Name of the share sheet in the developers' log. It stays the same even if its file is moved. */
  businessFile: string
  /** "friend": a card in a chat; "timeline": a post for all friends; "system": the phone's share sheet. */
  channel: 'friend' | 'timeline' | 'system'
  title: string
  summary: string
  imageUrl: string
  href: string
  /** The page that the card opens, without a leading slash. */
  miniProgramPath: string
}

const begin = latestOnly()

/** Returns a small copy of the picture, as a larger file would be refused. */
async function thumbnailOf(imageUrl: string): Promise<string> {
  const { prepareIosShareThumbnail } = await import('./shareThumbnail')
  try {
    return await prepareIosShareThumbnail(imageUrl || defaultSongCoverUrl)
  } catch (cause) {
    if (imageUrl) return thumbnailOf('')
    const error = new Error('Unable to prepare iOS share thumbnail', { cause })
    throw Object.assign(error, { code: 'IOS_SHARE_THUMB_PREPARE_FAILED' })
  }
}

async function send(request: NativeShareRequest, isLatest: () => boolean): Promise<void> {
  const { channel, title, summary, href, miniProgramPath } = request
  if (channel === 'system') return shareWithSystem({ type: 'text', summary, href })
  const isLight = channel === 'timeline' && isIosApp()
  const imageUrl = isLight ? await thumbnailOf(request.imageUrl) : request.imageUrl
  if (!isLatest()) return undefined
  const facts = { title, summary, imageUrl, href }
  if (channel === 'timeline') return shareToWeixin({ scene: 'WXSceneTimeline', type: 0, ...facts })
  const miniProgram = {
    id: buildEnv.WECHAT_MINI_PROGRAM_ID,
    path: miniProgramPath,
    type: 0,
    webUrl: href,
    withShareTicket: true,
  } as const
  return shareToWeixin({ scene: 'WXSceneSession', type: 5, ...facts, miniProgram })
}

/** Returns false if the share failed, was cancelled, or was followed by another one. Shows failures itself. */
export async function shareViaNativeChannel(request: NativeShareRequest): Promise<boolean> {
  if (request.channel !== 'system' && isGooglePlayBuild()) return false
  const isLatest = begin()
  const report = createShareFailureReporter(request)
  try {
    await send({ ...request }, isLatest)
    return isLatest()
  } catch (error) {
    if (!wasCancelled(error)) {
      report(error)
      if (isLatest()) showToast(translate('ui.app_wechat_share.sharing_failed'))
    }
    return false
  }
}
