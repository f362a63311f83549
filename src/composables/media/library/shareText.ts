/** Finds a video's link in a pasted text, such as the one copied by a share button. */
import { translate } from '@/locales/translate'
import { buildEnv } from '@/utils/buildEnv'

const LINK = /https?:\/\/[^\s"'<>，。！？、；：]+/g
const PUNCTUATION_AT_END = /[.,!?;:)\]}）】》]+$/

function isVideoPlatform(link: string): boolean {
  const host = /^https?:\/\/([^/:?#]*)/.exec(link)![1]!.toLowerCase()
  return buildEnv.VIDEO_LINK_DOMAINS.some(
    (domain) => host === domain || host.endsWith(`.${domain}`),
  )
}

/** Returns the reason why nothing can be imported from a text; empty if something can. */
export function shareTextRefusal(text: string): string {
  const found = (text.match(LINK) ?? []).map((link) => link.replace(PUNCTUATION_AT_END, ''))
  const [link, ...others] = new Set(found)
  if (others.length > 0) return translate('chat.video_link.multiple')
  return link && isVideoPlatform(link) ? '' : translate('chat.video_link.invalid')
}
