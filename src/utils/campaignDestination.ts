/** Where the server's campaigns may lead. */
import { getPageDefinition } from '@/runtime/start'

export interface CampaignDestination {
  type: 'internal' | 'external' | 'image'
  url: string
}

const CAMPAIGN_PAGE = 'pages/campaign/web'
// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const UNSAFE = /[\u0000-\u0020\u007f\\]/

function isPage(url: string): boolean {
  const route = url.split(/[?#]/, 1)[0]!.replace(/^\//, '')
  return route !== CAMPAIGN_PAGE && getPageDefinition(route) !== undefined
}

export function validateCampaignDestination({ type, url }: CampaignDestination) {
  const address = url.trim()
  const isKnown = type === 'internal' ? isPage(address) : /^https?:\/\/[^/?#]/i.test(address)
  if (!address || address.length > 2048 || UNSAFE.test(address) || !isKnown) {
    throw new Error('Invalid campaign destination')
  }
  return { type, url: address }
}
