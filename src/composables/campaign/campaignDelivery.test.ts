/*
 * Checks how campaign loads and impressions depend on what happened before them. The service's two
 * requests are replaced by mocks: each test queues answers, calls the delivery functions and then
 * looks at the selection that was sent or at the stored campaign. The delivery module keeps its
 * state between tests, so a change of the user before each test has to clear it.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { campaignService, type CampaignSlot } from '@/services/campaignService'
import { writeAuthToken } from '@/utils/authToken'
import {
  currentCampaign,
  dismissCampaignEntry,
  loadCampaignSlot,
  markCampaignVisible,
} from './campaignDelivery'

const slot = (campaign_code: string): CampaignSlot => ({ campaign_code })
const getEntries = vi.fn<typeof campaignService.getEntries>()
const touch = vi.fn<typeof campaignService.touch>()
const answers = (scene: string, code: string) =>
  getEntries.mockResolvedValueOnce({ status: 20000, data: { slots: { [scene]: slot(code) } } })
const asked = () => getEntries.mock.lastCall![1]

// Signing out first makes 'noor' a new user each time, which empties the scenes and the daily
// marks. A token must be present, because touchCampaign sends nothing for guests.
beforeEach(() => {
  writeAuthToken('')
  writeAuthToken('noor')
  touch.mockReset().mockResolvedValue({ status: 20000, data: {} })
  vi.spyOn(campaignService, 'getEntries').mockImplementation(getEntries)
  vi.spyOn(campaignService, 'touch').mockImplementation(touch)
})

it('sends the code of the last campaign when it asks for the next one', async () => {
  answers('chat_top', 'spring')
  await loadCampaignSlot('chat_top')
  answers('chat_top', 'summer')
  await loadCampaignSlot('chat_top', { advance: true })
  expect(asked()).toEqual({ chat_top: { after_code: 'spring', advance: true } })
})

it.each([
  {
    what: 'the user dismissed the campaign',
    act: () => dismissCampaignEntry(slot('a'), 'chat_top'),
  },
  { what: 'another user signed in', act: () => writeAuthToken('bo') },
])('drops an answer if meanwhile $what', async ({ act }) => {
  // The first load has to store 'a': a dismissal cancels the running load only if the current
  // campaign has the same code.
  answers('chat_top', 'a')
  await loadCampaignSlot('chat_top')
  answers('chat_top', 'a')
  const late = loadCampaignSlot('chat_top')
  act()
  expect(await late).toBeUndefined()
  expect(currentCampaign('chat_top')).toBeUndefined()
})

it('reports a shown campaign once, and excludes it from the next home popup', async () => {
  await markCampaignVisible(slot('spring'), 'home_popup')
  await markCampaignVisible(slot('spring'), 'home_popup')
  expect(touch).toHaveBeenCalledOnce()
  answers('home_popup', 'summer')
  await loadCampaignSlot('home_popup')
  expect(asked()).toEqual({ home_popup: { skip_codes: ['spring'] } })
})
