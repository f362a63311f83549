/** The destinations that an ad may open. All others are refused. */
import { parseAppLink } from '@/utils/appLink'
import type { AdAction } from './adTypes'

export type AdDestination =
  | { type: 'none' }
  | { type: 'internal'; url: string }
  | { type: 'mini_program'; app_id: string }
  | { type: 'external'; url: string; open_mode: 'webview' }

const APP_LINK = /^qova:\/\/[a-z][a-z0-9_-]*(?:\/[a-z][a-z0-9_-]*)?(?:\?[^#]*)?$/
const MINI_PROGRAM = /^wx[a-f0-9]{16}$/
// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const UNSAFE = /[\u0000-\u0020\u007f\\]/
/** Allows neither a user name nor another port. */
const WEB_PAGE = /^https:\/\/[^/?#@\s:]+(?::443)?(?:[/?#]|$)/i

function externalUrl(address = ''): string {
  const url = address.trim()
  if (!url || url.length > 2048 || UNSAFE.test(url)) throw new Error('Invalid ad destination')
  if (!WEB_PAGE.test(url)) throw new Error('Invalid ad URL')
  return url
}

export function validateAdAction({ type, url, app_id }: AdAction): AdDestination {
  if (type === 'none') return { type }
  if (type === 'internal') {
    const link = url?.trim() ?? ''
    if (!APP_LINK.test(link) || !parseAppLink(link)) throw new Error('Invalid ad internal link')
    return { type, url: link }
  }
  if (type === 'mini_program') {
    const id = app_id?.trim() ?? ''
    if (!MINI_PROGRAM.test(id)) throw new Error('Invalid WeChat mini program AppID')
    return { type, app_id: id }
  }
  if (type !== 'external') throw new Error('Only external ad links are supported')
  return { type, url: externalUrl(url), open_mode: 'webview' }
}

/** Decodes and checks the address passed to the page that shows an ad's web site. */
export function normalizeExternalAdUrl(address = ''): string {
  return externalUrl(/^https:/i.test(address) ? address : decodeURIComponent(address))
}
