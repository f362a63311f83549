/**
 * Fields of a request, read without trust: numbers may come as text, lists of a signed query as `ids[0]=3&ids[1]=1`,
 * and anything may be missing.
 */
import type { Context } from 'hono'

/**
 * Readers answer a missing or unusable value with a fallback, an empty list or an empty record, so
 * a caller that requires a value must check it itself.
 */
export class Fields {
  private readonly values: Record<string, unknown>

  constructor(values: Record<string, unknown>) {
    this.values = values
  }

  has(name: string): boolean {
    // Null counts as missing, but '', 0 and false count as present.
    return this.values[name] !== undefined && this.values[name] !== null
  }

  raw(name: string): unknown {
    return this.values[name]
  }

  text(name: string, fallback = ''): string {
    const value = this.values[name]
    // Text that is present but blank gives '', not the fallback.
    if (typeof value === 'string') return value.trim()
    return typeof value === 'number' ? String(value) : fallback
  }

  number(name: string, fallback = 0): number {
    const value = this.values[name]
    // `Number('')` and `Number(null)` are both 0. Blank text therefore becomes NaN, and `has`
    // rules out null, so that both reach the fallback.
    const number = typeof value === 'string' && value.trim() === '' ? Number.NaN : Number(value)
    return this.has(name) && Number.isFinite(number) ? number : fallback
  }

  flag(name: string, fallback = false): boolean {
    if (!this.has(name)) return fallback
    return !['0', 'false', 'no', 'off', ''].includes(String(this.values[name]).toLowerCase())
  }

  list(name: string): unknown[] {
    const value = this.values[name]
    if (Array.isArray(value)) return value
    const items: unknown[] = []
    // The length of `items` is the next index to look for, so the order of the parameters doesn't
    // matter, but a gap ends the list: `ids[0]` and `ids[2]` give one item.
    while (`${name}[${items.length}]` in this.values) {
      items.push(this.values[`${name}[${items.length}]`])
    }
    return items
  }

  ids(name: string): number[] {
    // Drops what isn't a whole number, so positions may shift: `['3', 'x', '1.5', '7']` gives `[3,
    // 7]`.
    return this.list(name).map(Number).filter(Number.isInteger)
  }

  record(name: string): Fields {
    const value = this.values[name]
    return new Fields(isRecord(value) ? value : {})
  }

  all(): Record<string, unknown> {
    return this.values
  }
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function queryOf(context: Context): Fields {
  return new Fields(context.req.query())
}

/** The fields of a JSON object. Any other text has none. */
export function fieldsIn(text: string): Fields {
  try {
    // An empty body isn't valid JSON either, and ends up in the catch.
    const value: unknown = JSON.parse(text)
    return new Fields(isRecord(value) ? value : {})
  } catch {
    return new Fields({})
  }
}

export const bodyOf = async (context: Context): Promise<Fields> =>
  fieldsIn(await context.req.text())

export interface PageOf<T> {
  list: T[]
  pagination: { page: number; page_size: number; total: number; total_pages: number }
}

/** One page of a list, chosen by `page` and `page_size` (or `limit`). */
export function pageOf<T>(items: readonly T[], query: Fields, usualSize = 20): PageOf<T> {
  const page = Math.max(1, Math.floor(query.number('page', 1)))
  // `limit` counts only if `page_size` is missing or not a number.
  const wanted = query.number('page_size', query.number('limit', usualSize))
  // At least 1, so that the division below works. With 45 items, page 3 and size 20, the slice
  // from 40 to 60 holds 5 items, and there are 3 pages.
  const size = Math.min(500, Math.max(1, Math.floor(wanted)))
  return {
    list: items.slice((page - 1) * size, page * size),
    pagination: {
      page,
      page_size: size,
      total: items.length,
      total_pages: Math.ceil(items.length / size),
    },
  }
}

/**
 * The pagination is kept as it is, so `read` must not be used to leave items out.
 */
export function mapPage<T, R>(page: PageOf<T>, read: (item: T) => R): PageOf<R> {
  return { ...page, list: page.list.map(read) }
}
