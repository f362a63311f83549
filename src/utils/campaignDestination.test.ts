/*
 * Runs sample addresses through `validateCampaignDestination` and checks, for each type, whether
 * the address comes back or is refused by a thrown error.
 */
import { expect, it } from 'vitest'
import { type CampaignDestination, validateCampaignDestination } from './campaignDestination'

const accepts = (type: CampaignDestination['type'], url: string) => {
  try {
    // The result must equal the trimmed input, so an address that came back altered would count as
    // refused.
    return validateCampaignDestination({ type, url }).url === url.trim()
  } catch {
    return false
  }
}

// `/pages//campaign/web` gets past the lookahead that bars the web page, but fails because each
// slash needs a name after it.
it.each<[CampaignDestination['type'], string, boolean]>([
  ['external', ' https://www.qova.example/week?x=1 ', true],
  ['external', 'HTTP://www.qova.example', true],
  ['external', 'https://www.qova.example@evil.example/', false],
  ['external', 'https://www.qova.example\\@evil.example/', false],
  ['external', 'https:///evil.example', false],
  ['external', 'javascript:alert(1)//https://www.qova.example', false],
  ['image', 'data:image/svg+xml,<svg/>', false],
  ['image', `https://www.qova.example/${'a'.repeat(2048)}`, false],
  ['internal', '/pages/features/membership?entry=week', true],
  ['internal', '/pages/campaign/image?url=https%3A%2F%2Fwww.qova.example', true],
  ['internal', '/pages/campaign/web?url=https%3A%2F%2Fevil.example', false],
  ['internal', '/pages//campaign/web?url=https%3A%2F%2Fevil.example', false],
  ['internal', '//evil.example/pages/features/membership', false],
  ['internal', '/pages/../index', false],
])('the %s address "%s" may be opened: %s', (type, url, may) => {
  expect(accepts(type, url)).toBe(may)
})
