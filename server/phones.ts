/** The regions that codes can be sent to. */
import { Refusal } from './answers'
import type { Fields } from './fields'

export const phoneRegions = [
  {
    country_code: '86',
    name_key: 'auth.login.mainland_china',
    national_lengths: [11],
    national_prefixes: ['1'],
  },
]

export interface Phone {
  countryCode: string
  number: string
}

export const phoneText = ({ countryCode, number }: Phone) => `+${countryCode} ${number}`

/** The phone number of a request; HTTP status of the refusal as the calling area wants it. */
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
