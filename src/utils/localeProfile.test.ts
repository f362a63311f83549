/*
 * Checks which country and time zone a profile takes from a language and a zone; `toEqual` would
 * also accept an undefined field where none is expected.
 */
import { expect, it } from 'vitest'
import { buildLocaleProfile } from './localeProfile'

it.each([
  ['zh_Hans_CN', 'Asia/Shanghai', { locale_country: 'CN', timezone: 'Asia/Shanghai' }],
  ['en-in-x', ' asia/calcutta ', { locale_country: 'IN', timezone: 'Asia/Kolkata' }],
  ['de', 'UTC', { timezone: 'Etc/UTC' }],
  ['en-XK', 'PRC', {}], // no assigned country, no name of the form Area/Location
  [undefined, undefined, {}],
])('the language %s and the time zone %s give the profile %o', (language, zone, profile) => {
  expect(buildLocaleProfile(language, zone)).toEqual(profile)
})
