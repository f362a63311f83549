/*
 * Checks how server times are parsed and how times, counts and durations are written for people.
 * Instants are compared as ISO text in UTC, which doesn't depend on the zone of the machine. Tests
 * that need a certain moment or zone fake the clock or `TZ`, and both are restored after each
 * test.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { computed } from 'vue'
import { setLocalePreference } from '@/locales/translate'
import { runMinuteClock } from './minuteClock'
import {
  endOfUtc8Day,
  formatCompactCount,
  formatDateTime,
  formatDay,
  formatMoment,
  formatRelativeTime,
  formatSecondsClock,
  parseClockToSeconds,
  parseDateTime,
} from './time'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

const iso = (instant: number) => (Number.isNaN(instant) ? 'NaN' : new Date(instant).toISOString())

describe('a time of the server', () => {
  // Digits after the milliseconds are cut off, not rounded, so .9999 gives .999. A date alone is
  // midnight in UTC+8, which is 16:00 UTC on the day before. A zone is accepted only after a time
  // of day, and a fraction only after seconds.
  it.each([
    ['2024-03-01 10:00:00', '2024-03-01T02:00:00.000Z'], // no zone: UTC+8
    [' 2024/03-01t10:00 ', '2024-03-01T02:00:00.000Z'],
    ['2024-03-01T10:00:00Z', '2024-03-01T10:00:00.000Z'],
    ['2024-03-01 10:00:00+0900', '2024-03-01T01:00:00.000Z'],
    ['2024-03-01 10:00:00.5-01:30', '2024-03-01T11:30:00.500Z'],
    ['2024-03-01 10:00:00.9999', '2024-03-01T02:00:00.999Z'],
    ['2024-03-01', '2024-02-29T16:00:00.000Z'],
    ['2023-02-29', 'NaN'],
    ['2024-04-31', 'NaN'],
    ['2024-03-01 24:00', 'NaN'],
    ['2024-03-01 10:60', 'NaN'],
    ['2024-03-01 10:00:00+24:00', 'NaN'],
    ['2024-3-1', 'NaN'],
    ['2024-03-01Z', 'NaN'],
    ['2024-03-01 10:00.5', 'NaN'],
    ['', 'NaN'],
  ])('%s is %s', (text, expected) => {
    expect(iso(parseDateTime(text))).toBe(expected)
  })

  it('without a time of day can stand for the last second of the day', () => {
    expect(iso(parseDateTime('2024/03/01', 'end'))).toBe('2024-03-01T15:59:59.000Z')
  })
})

// A text with a time is an instant and moves with the zone: 00:30 in UTC+8 is 17:30 in Berlin on
// the day before. A date alone keeps its day everywhere.
it.each([
  { zone: 'Europe/Berlin', text: '2024-03-01 00:30:00', shown: '2024-02-29 17:30' },
  { zone: 'Europe/Berlin', text: '2024-03-01', shown: '2024-03-01 00:00' },
  { zone: 'America/New_York', text: '2024-03-01', shown: '2024-03-01 00:00' },
  { zone: 'America/New_York', text: 'soon', shown: '' },
])('a phone in $zone shows $text as "$shown"', ({ zone, text, shown }) => {
  vi.stubEnv('TZ', zone)
  expect(formatDateTime(text, 'YYYY-MM-DD HH:mm')).toBe(shown)
})

// Ages are rounded down: 90 minutes are 1 hour, and 6 days and 23 hours are 6 days. At exactly 7
// days the date takes over.
it.each([
  ['2024-03-01 12:00:01', 'Just now'],
  ['2024-03-01 13:00:00', 'Just now'], // the phone's clock may be slow
  ['2024-03-01 11:30:00', '30 minutes ago'],
  ['2024-03-01 10:30:00', '1 hours ago'],
  ['2024-02-23 13:00:00', '6 days ago'],
  ['2024-02-23 12:00:00', formatMoment('2024-02-23 12:00:00')],
])('at noon, %s reads as "%s"', (text, expected) => {
  vi.useFakeTimers({ now: parseDateTime('2024-03-01 12:00:00') })
  expect(formatRelativeTime(text)).toBe(expected)
})

it('updates a relative time while it is on the screen', () => {
  vi.useFakeTimers({ now: parseDateTime('2024-03-01 12:00:00') })
  // The clock starts after the fake timers are in place, so that advancing them moves it. A
  // computed value is cached, so the text changes only because `formatRelativeTime` reads the
  // minute counter.
  runMinuteClock(true)
  const shown = computed(() => formatRelativeTime('2024-03-01 12:00:00'))
  expect(shown.value).toBe('Just now')
  vi.advanceTimersByTime(3 * 60_000)
  expect(shown.value).toBe('3 minutes ago')
  runMinuteClock(false)
})

it('writes counts and durations in short form, and reads durations', () => {
  // 12,500 is 1.25 ten thousands, which rounds to 1.3.
  expect([0, 999, 1000, 10_000, 12_500, 999_999, -1, NaN].map(formatCompactCount)).toEqual([
    '0',
    '999',
    '1.0k',
    '1.0w',
    '1.3w',
    '100.0w',
    '0',
    '0',
  ])
  expect([59.9, 125, 3600, -1, NaN].map(formatSecondsClock)).toEqual([
    '0:59',
    '2:05',
    '60:00',
    '0:00',
    '0:00',
  ])
  // Each part adds to 60 times the total before it: (1 * 60 + 2) * 60 + 3 = 3723. An unreadable
  // part counts as 0, but more than three parts make the whole result 0.
  expect(['1:02:03', '90', '1:2:3:4', 'x:30', undefined].map(parseClockToSeconds)).toEqual([
    3723, 90, 0, 30, 0,
  ])
})

it("ends the day at midnight in the server's time zone", () => {
  // 15:59 UTC is 23:59 in UTC+8, still the same day; one minute later the next day has begun.
  expect(iso(endOfUtc8Day(Date.UTC(2024, 2, 1, 15, 59)))).toBe('2024-03-01T15:59:59.999Z')
  expect(iso(endOfUtc8Day(Date.UTC(2024, 2, 1, 16)))).toBe('2024-03-02T15:59:59.999Z')
})

it.each([
  { locale: 'en', day: 'Jan 24, 2027' },
  { locale: 'de', day: '24.01.2027' },
  { locale: 'zh-Hans', day: '2027年1月24日' },
  { locale: 'th', day: '24 ม.ค. 2027' }, // not in the Buddhist calendar, like all other years in the app
])('a day in $locale is written as $day', ({ locale, day }) => {
  setLocalePreference(locale)
  expect(formatDay('2027-01-24 12:00:00')).toBe(day)
  // The locale is shared by the whole file, so it goes back to English.
  setLocalePreference('en')
})
