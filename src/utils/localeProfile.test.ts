import { expect, it } from 'vitest'
import { buildLocaleProfile } from './localeProfile'

it.each([
  ['zh_Hans_CN', 'Asia/Shanghai', { locale_country: 'CN', timezone: 'Asia/Shanghai' }],
  ['en-in-x', ' asia/calcutta ', { locale_country: 'IN', timezone: 'Asia/Kolkata' }],
  ['de', 'UTC', { timezone: 'Etc/UTC' }],
  ['en-XK', 'PRC', {}], // no assigned country, no name of the form Area/Location
  [undefined, undefined, {}],
])('a phone set to %s in %s is at home in %o', (language, zone, profile) => {
  expect(buildLocaleProfile(language, zone)).toEqual(profile)
})
