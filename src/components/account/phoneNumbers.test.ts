/*
 * Checks how phone numbers are masked for display, which numbers a region accepts, and how the
 * list of regions is loaded. The first two parts are tables of inputs run against pure functions.
 * The last one drives `usePhoneRegion` through a failed request and a change of network, so it
 * depends on the order in which the server's answers and the device's state are set.
 */
import { expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { useConfig } from '@/composables/useConfig'
import { configService } from '@/services/configService'
import { formatPhoneMask } from './phoneMask'
import { isPhoneOfRegion, phoneNumberMaxLength, usePhoneRegion } from './usePhoneRegion'

// "+0086" loses its plus and zeros and becomes 86, while "1000" has too many digits for a calling
// code and is dropped. A number of four digits is hidden completely, as its last four would reveal
// it all.
it.each([
  ['13800001111', '86', '+86 138****1111'],
  ['12345', '+0086', '+86 ****2345'],
  ['1234', '', '****'],
  ['+86 138****1111', '1', '+86 138****1111'],
  ['138****1111', '1000', '138****1111'],
  ['138-0000-1111', '86', ''],
  [undefined, '86', ''],
])('formats the phone number %s with the calling code %s as "%s"', (number, code, shown) => {
  expect(formatPhoneMask(number, code)).toBe(shown)
})

const china = {
  country_code: '86',
  name_key: '',
  national_lengths: [11],
  national_prefixes: ['1'],
}
/**
 * A region without lengths or prefixes. Its limit is 15 digits less the calling code, so 14 for
 * "1".
 */
const anyOf = (country_code: string) => ({ country_code, name_key: '' })

it.each([
  {
    region: china,
    longest: 11,
    good: ['13800001111', ' 13800001111 '],
    bad: ['2380000111', '23800001111', '1380000111', '138 0000 1111'],
  },
  { region: anyOf('1'), longest: 14, good: ['1', '12345678901234'], bad: ['123456789012345', ''] },
  { region: undefined, longest: 15, good: ['123456789012345'], bad: ['1234567890123456', '١٢٣'] },
])(
  'applies the rules for phone numbers with the calling code $region.country_code',
  ({ region, longest, good, bad }) => {
    expect(phoneNumberMaxLength(region)).toBe(longest)
    // Comparing the filtered list with an empty one makes a failure name the wrong numbers.
    expect(good.filter((number) => !isPhoneOfRegion(number, region))).toEqual([])
    expect(bad.filter((number) => isPhoneOfRegion(number, region))).toEqual([])
  },
)

it('loads the regions once the phone is online, if the form was opened offline', async () => {
  const server = vi
    .spyOn(configService, 'getGlobalConfig')
    .mockRejectedValueOnce(new Error('offline'))
  setDeviceProfile({ network: 'none' })
  const { countryCode } = usePhoneRegion()
  await vi.waitFor(() => expect(useConfig().isLoading.value).toBe(false))

  // The answer is in place before the network returns, because that change alone has to cause the
  // second load.
  server.mockResolvedValue({ sms_phone_regions: [china] })
  setDeviceProfile({ network: 'wifi' })
  await vi.waitFor(() => expect(countryCode.value).toBe('86'))
})
