/*
 * Compares the unit texts with those of the test runtime's own `Intl`, for "de" without a word
 * table and for three languages that have one.
 */
import { expect, it } from 'vitest'
import { formatUnit } from './formatUnit'

const units = ['second', 'minute', 'day', 'week', 'month', 'year']

it.each(['de', 'my', 'km', 'lo'])(
  'writes amounts in the language %s like a browser that knows it',
  (locale) => {
    const format = (unit: string) =>
      new Intl.NumberFormat(locale, {
        style: 'unit',
        unit,
        unitDisplay: 'long',
        numberingSystem: 'latn',
      }).format(3)
    expect(units.map((unit) => formatUnit(3, unit, 'long', locale))).toEqual(units.map(format))
  },
)
