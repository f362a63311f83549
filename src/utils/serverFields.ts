/** Readers for server records, whose fields come in two spellings, numbers as text and flags as words. */

export type ServerRecord = Record<string, any>

/** The id of a record in a request. The app's own records and events carry it as text. */
export type Id = number | string

/** Undefined for lists and everything else that is no record. */
export function recordOf(value: unknown): ServerRecord | undefined {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : undefined
}

/** Returns an empty record for everything that is no record. */
export const asRecord = (value: unknown): ServerRecord => recordOf(value) ?? {}

/** Returns the records of a list; none if the value is no list. */
export const recordsOf = (value: unknown): ServerRecord[] =>
  Array.isArray(value) ? value.filter((entry) => recordOf(entry)) : []

/** Returns a record, also from its JSON text. */
export function parseRecord(value: unknown): ServerRecord | undefined {
  return recordOf(typeof value === 'string' ? parseJson(value) : value)
}

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** Returns the first value that isn't undefined or null. */
export function firstPresent(...values: unknown[]): any {
  return values.find((value) => value !== undefined && value !== null)
}

/** Returns the first value that isn't empty, 0 or false. */
export function firstFilled(...values: unknown[]): any {
  return values.find(Boolean)
}

/** Returns undefined for missing, empty and invalid numbers. */
export function numberOf(value: unknown): number | undefined {
  if (value === undefined || value === null || value === '') return undefined
  const number = Number(value)
  return Number.isNaN(number) ? undefined : number
}

/** Reads an id, a time or an amount. Returns undefined for anything below 1. */
export function positiveWhole(value: unknown): number | undefined {
  const whole = Math.floor(Number(value))
  return Number.isFinite(whole) && whole > 0 ? whole : undefined
}

/** Ids come as numbers and as text, a missing one also as 0, "" or null. */
export const isSameId = (a: unknown, b: unknown): boolean => String(a || '') === String(b || '')

/** Returns the rows of a list. A faulty server may send null for one of them, or for the whole list. */
export const rowsOf = <Row>(list: readonly Row[] | null | undefined): Row[] =>
  Array.isArray(list) ? list.filter((row) => row !== null && row !== undefined) : []

/** Applies `rowsOf` to the named lists of a record. */
export function withRows<Holder extends object>(
  holder: Holder,
  ...names: (keyof Holder)[]
): Holder {
  const lists = names
    .filter((name) => name in holder)
    .map((name) => [name, rowsOf(holder[name] as unknown[])])
  return { ...holder, ...Object.fromEntries(lists) }
}

/** A number that counts something: 0 when it is missing. */
export const countOf = (value: unknown): number => numberOf(value) ?? 0

const NO = new Set(['', '0', 'false', 'no', 'off'])

export function parseBoolFlag(value: unknown, standard = true): boolean {
  if (value === undefined || value === null) return standard
  return typeof value === 'string' ? !NO.has(value.trim().toLowerCase()) : Boolean(value)
}
