/** Regions that codes can be sent to. */
import { Refusal } from './answers'
import type { Fields } from './fields'

interface PhoneRegion {
  country_code: string
  /** A key of the app's messages, or "region." with a country code, which the app names by itself. */
  name_key: string
  national_lengths: number[]
  /** First digits of mobile numbers. */
  national_prefixes: string[]
}

const region = (
  country_code: string,
  name_key: string,
  national_lengths: number[],
  prefixes: string,
): PhoneRegion => ({
  country_code,
  name_key,
  national_lengths,
  national_prefixes: prefixes.split(' '),
})

/** The first one is the app's default. */
export const phoneRegions = [
  region('86', 'auth.login.mainland_china', [11], '1'),
  region('852', 'region.HK', [8], '4 5 6 7 8 9'),
  region('853', 'region.MO', [8], '6'),
  region('886', 'region.TW', [9], '9'),
  region('1', 'region.US', [10], '2 3 4 5 6 7 8 9'),
  region('20', 'region.EG', [10], '1'),
  region('33', 'region.FR', [9], '6 7'),
  region('34', 'region.ES', [9], '6 7'),
  region('39', 'region.IT', [9, 10], '3'),
  region('44', 'region.GB', [10], '7'),
  region('49', 'region.DE', [10, 11], '1'),
  region('55', 'region.BR', [11], '1 2 3 4 5 6 7 8 9'),
  region('60', 'region.MY', [9, 10], '1'),
  region('62', 'region.ID', [9, 10, 11, 12], '8'),
  region('63', 'region.PH', [10], '9'),
  region('65', 'region.SG', [8], '8 9'),
  region('66', 'region.TH', [9], '6 8 9'),
  region('81', 'region.JP', [10], '7 8 9'),
  region('82', 'region.KR', [9, 10], '1'),
  region('84', 'region.VN', [9], '3 5 7 8 9'),
  region('91', 'region.IN', [10], '6 7 8 9'),
  region('351', 'region.PT', [9], '9'),
  region('966', 'region.SA', [9], '5'),
  region('971', 'region.AE', [9], '5'),
]

export interface Phone {
  countryCode: string
  number: string
}

export const phoneText = ({ countryCode, number }: Phone) => `+${countryCode} ${number}`

/** The phone number in a request. A wrong one is refused with the caller's HTTP status. */
export function phoneOf(fields: Fields, refusalHttp?: number): Phone {
  const countryCode = fields.text('country_code', '86').replace(/^\+/, '') || '86'
  const region = phoneRegions.find((candidate) => candidate.country_code === countryCode)
  if (!region) throw new Refusal('PHONE_COUNTRY_UNSUPPORTED', { http: refusalHttp })
  const number = fields.text('phone').replace(/\s/g, '')
  const fits =
    /^\d+$/.test(number) &&
    region.national_lengths.includes(number.length) &&
    region.national_prefixes.some((prefix) => number.startsWith(prefix))
  if (!fits) throw new Refusal('INVALID_PHONE', { http: refusalHttp })
  return { countryCode, number }
}
