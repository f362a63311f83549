/** The destinations that the server's campaigns may open. */
export interface CampaignDestination {
  type: 'internal' | 'external' | 'image'
  url: string
}

const LONGEST = 2048
// oxlint-disable-next-line no-control-regex -- control characters are what it refuses
const UNSAFE = /[\u0000-\u0020\u007f\\]/
/** Excludes the campaign's own web page, as it opens any address. */
const APP_PAGE = /^\/pages(?!\/campaign\/web(?:[?#]|$))(?:\/[\w-]+)+(?:[?#]|$)/
/** Allows no user name, which could hide another host. */
const WEB_PAGE = /^https?:\/\/[^/?#@]+(?:[/?#]|$)/i

export function validateCampaignDestination({ type, url }: CampaignDestination) {
  const address = url.trim()
  const isKnown = (type === 'internal' ? APP_PAGE : WEB_PAGE).test(address)
  if (address.length > LONGEST || UNSAFE.test(address) || !isKnown) {
    throw new Error('Invalid campaign destination')
  }
  return { type, url: address }
}
