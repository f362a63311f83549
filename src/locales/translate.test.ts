/*
 * Checks how messages are found and filled in, how the language preference is saved and announced,
 * how texts change as a language loads, and how device tags and counts are read. The loader is
 * mocked with English, Japanese and French only, and each test begins with an empty store and the
 * preference `en`. Loaded messages are module state that later tests still see, so the tests that
 * need a fresh start reset the modules and import `translate` again.
 */
import { computed } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { setDeviceProfile } from '@/runtime/device'
import { appEvents } from '@/runtime/events'
import { createMemoryStore, storage, useTextStore } from '@/runtime/storage'
import { english } from './en'
import { rankPositionAffixes } from './rankPosition'
import {
  effectiveLocale,
  formatCompactNumber,
  localePreference,
  localeRevision,
  messagesByLocale,
  normalizeLocale,
  setLocalePreference,
  showLocale,
  shownLocale,
  translate,
  translateIn,
} from './translate'

/**
 * The factory of `vi.mock` runs before the imports of this file are ready, so what it uses has to
 * be hoisted too. Calling `arrive` lets the Japanese messages through.
 */
const japanese = vi.hoisted(() => {
  let arrive = () => {}
  // A promise runs its executor at once, so `arrive` is already the real resolver when it is
  // returned below.
  const arrived = new Promise<void>((resolve) => (arrive = resolve))
  return { arrive, arrived }
})

vi.mock('./translations', async () => {
  const { english } = await import('./en')
  const own: Partial<Record<string, object>> = {
    en: english,
    ja: { 'common.cancel': 'キャンセル', 'song.player.rank_position': '第{rank}位' },
    fr: { 'common.cancel': 'Annuler' },
  }
  return {
    present: { en: english },
    async fetchMessages(locale: string) {
      if (locale === 'ja') await japanese.arrived
      // Any language without an entry in `own`, such as Arabic, fails to load.
      if (!own[locale]) throw new Error('offline')
      return { ...english, ...own[locale] }
    },
  }
})

beforeEach(() => {
  useTextStore(createMemoryStore())
  setLocalePreference('en')
})

describe('a message', () => {
  // The calls in these rows run while the tests are collected, before `beforeEach`. In the
  // agreement row, `$&` would mean the matched text if it reached `replace` as a replacement
  // string, so it must come out as typed.
  it.each([
    [translate('auth.login'), 'Log in'],
    [translate('auth.login.country_region'), 'Country/Region'],
    [
      translate('common.share_menu.created_by_qova', { value1: 'Night Song', value2: 'mia' }),
      'Night Song @mia Created by QOVA',
    ],
    [
      translate('membership.banner.expired_on', { value1: '2026-05-01', value2: '' }),
      'Expired  on 2026-05-01',
    ],
    [
      translate('auth.login.agreement_statement', { terms: '{privacy}', privacy: '$&' }),
      'I have read and agree to the {privacy} and the $&.', // placeholders in values stay as they are
    ],
    [translate('auth.login.atlantis_2' as 'auth.login'), 'Atlantis 2'], // a region that only the server knows
  ])('reads %j', (shown, text) => {
    expect(shown).toBe(text)
  })

  // U+2068 and U+2069 enclose a text whose direction is worked out apart from its surroundings. In
  // Arabic, the "!" of "Hello!" would move to the other side without them, while "Hello" has no
  // sign at its end that could move.
  it.each([
    ['ar', 'Hello!', '\u2068Hello!\u2069'],
    ['ar', 'Hello', 'Hello'],
    ['ar', 'مرحبا!', 'مرحبا!'],
    ['ar', '1:30', '1:30'],
    ['ar', '¥58/شهر', '\u2068¥58/شهر\u2069'],
    ['ar', '2026-05-01', '\u20682026-05-01\u2069'],
    ['en', '«مرحبا»', '\u2068«مرحبا»\u2069'],
  ] as const)('in %s isolates the value %j only if its signs would change places', (locale, value1, shown) => {
    // Arabic has no messages here, so the sentence around the value is the English one. The empty
    // `value2` leaves two spaces after "Expired".
    const text = translateIn(locale, 'membership.banner.expired_on', { value1, value2: '' })
    expect(text).toBe(`Expired  on ${shown}`)
  })

  it('is found even if its key is also the beginning of longer ones', () => {
    const keys = Object.keys(english)
    // Takes what stands before the last dot of each key. `auth.login` is a message and also the
    // beginning of `auth.login.country_region`, so a lookup by nested levels would find a group
    // where a text is needed.
    const groups = new Set(keys.map((key) => key.slice(0, key.lastIndexOf('.'))))
    const both = keys.filter((key) => groups.has(key))
    expect(both.toSorted()).toEqual([
      'auth.login',
      'settings.feedback',
      'settings.password',
      'settings.privacy',
      'song.comments',
    ])
    for (const key of both) expect(translate(key as 'auth.login')).toBe(english[key as 'auth.login'])
  })
})

describe('the language preference', () => {
  const events: unknown[] = []
  appEvents.on('qova:locale-changed', (event) => events.push(event))

  // An event depends on the shown language, not on the stored wish: going from `fr` to `system` on
  // an `fr-CA` device stores a new value but tells nothing. `toString` is a name that every plain
  // object inherits, so it must not pass as a language.
  it.each([
    { device: 'en-US', before: 'en', wish: 'fr', stored: 'fr', shown: 'fr', told: true },
    { device: 'en-US', before: 'fr', wish: 'fr', stored: 'fr', shown: 'fr', told: false },
    { device: 'fr-CA', before: 'fr', wish: 'system', stored: 'system', shown: 'fr', told: false },
    { device: 'zh_TW', before: 'en', wish: 'system', stored: 'system', shown: 'zh-Hant', told: true },
    { device: 'en-US', before: 'fr', wish: 'toString', stored: 'fr', shown: 'fr', told: false },
  ])(
    '$wish after $before shows $shown on a device set to $device',
    ({ device, before, wish, stored, shown, told }) => {
      const restore = setDeviceProfile({ language: device })
      setLocalePreference(before)
      const revision = localeRevision.value
      // Drops the events that `beforeEach` and the step to `before` have caused, so that only the
      // call below counts.
      events.length = 0

      setLocalePreference(wish)

      expect(storage.get('qova_locale_preference_v1')).toBe(stored)
      expect(localePreference.value).toBe(stored)
      expect(effectiveLocale.value).toBe(shown)
      expect(events).toEqual(told ? [{ locale: shown, revision: revision + 1 }] : [])
      restore()
    },
  )

  it('stays as it was when it cannot be saved', () => {
    const full = createMemoryStore()
    full.setItem = () => {
      throw new Error('full')
    }
    useTextStore(full)
    expect(() => setLocalePreference('fr')).toThrow('full')
    // Neither value may show a language that the store has refused.
    expect([localePreference.value, effectiveLocale.value]).toEqual(['en', 'en'])
  })
})

it('texts stay in the old language until the new one has loaded', async () => {
  const label = computed(() => translate('common.cancel'))
  await showLocale('fr')
  const arrived = showLocale('ja')
  // The chosen language changes at once, but the shown one, and with it the label, waits for the
  // messages.
  expect([effectiveLocale.value, shownLocale.value, label.value]).toEqual(['ja', 'fr', 'Annuler'])

  japanese.arrive()
  await arrived

  expect([shownLocale.value, label.value]).toEqual(['ja', 'キャンセル'])
  expect(translate('common.save')).toBe('Save') // not translated yet
  expect(rankPositionAffixes()).toEqual({ prefix: '第', suffix: '位' })
  // English was there from the start, so this switch needs no waiting.
  setLocalePreference('en')
  expect(label.value).toBe('Cancel')
  expect(translateIn('ja', 'common.cancel')).toBe('キャンセル')
  expect(rankPositionAffixes()).toEqual({ prefix: 'No. ', suffix: '' })
})

it('starts in English if the messages of the chosen language fail to load', async () => {
  vi.resetModules()
  const translations = await import('./translations')
  // Has to come before the import of `translate`, because the catalogues are filled from `present`
  // as their module loads.
  vi.mocked(translations).present.en = undefined // as in a build
  const built = await import('./translate')
  await built.showLocale('ar')
  expect([built.effectiveLocale.value, built.shownLocale.value]).toEqual(['ar', 'en'])
  expect(built.translate('common.cancel')).toBe('Cancel')
})

it.each([
  ['', 'https://songs.example/partners/minimax'],
  ['getui=https://getui.example/,minimax=https://minimax.example/?p=1', 'https://minimax.example/?p=1'],
])('with the partner policies "%s" of the build, the consent text links to %s', async (policies, address) => {
  vi.stubEnv('VITE_H5_ORIGIN', 'https://songs.example/')
  vi.stubEnv('VITE_PARTNER_POLICIES', policies)
  // `operator.ts` reads the build's settings once, as it loads, so the stubs only count for
  // modules imported after this reset.
  vi.resetModules()
  const built = await import('./translate')
  const text = built.translate('ui.a_i_consent.for_detailed_terms_please_refer_to')
  expect(text.split('\n')).toContain(address)
  vi.unstubAllEnvs()
})

it('has a catalogue for each of the 21 languages from the start', () => {
  expect(Object.keys(messagesByLocale)).toHaveLength(21)
  // The very same object, as `loadMessages` finds English already loaded and never merges it into
  // a new one.
  expect(messagesByLocale.en).toBe(english)
  expect(translateIn('km', 'common.cancel')).toBe('Cancel')
})

// In `zh-Hans-TW` the script decides before the region does. `tl` is a well-formed tag that the
// app has no language for, while `abcdefgh` fails the pattern, which allows two or three letters
// at the start.
it.each([
  ['zh_TW', 'zh-Hant'],
  ['zh-HK', 'zh-Hant'],
  ['zh-Hans-TW', 'zh-Hans'],
  ['zh', 'zh-Hans'],
  ['bo-CN', 'zh-Hans'],
  [' pt-BR ', 'pt'],
  ['es-419', 'es'],
  ['tl', 'en'],
  ['abcdefgh', 'en'],
  ['', 'en'],
  [undefined, 'en'],
])('the device language %j is the app’s %s', (tag, locale) => {
  expect(normalizeLocale(tag)).toBe(locale)
})

// 万 stands for 10,000, so 12,345 is 1.2 of them in Chinese but 12.3 thousand in English. Negative,
// infinite and non-numeric counts all become 0.
it.each([
  ['en', 9_999.4, '9,999'],
  ['en', 12_345, '12.3K'],
  ['zh-Hans', 12_345, '1.2万'],
  ['en', -5, '0'],
  ['en', 'many', '0'],
  ['en', Infinity, '0'],
])('in %s, the count %s is written as %s', (locale, count, text) => {
  setLocalePreference(locale)
  expect(formatCompactNumber(count)).toBe(text)
})

/** Never run: the type check must refuse these calls. */
export function wrongCalls(): void {
  // @ts-expect-error a key that does not exist
  translate('common.missing')
  // @ts-expect-error a missing value
  translate('common.share_menu.created_by_qova', { value1: 'Night Song' })
  // @ts-expect-error a value that the message has no placeholder for
  translate('common.cancel', { value1: 'Night Song' })
}
