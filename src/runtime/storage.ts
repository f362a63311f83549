/** The app's lasting key-value store: text, numbers, booleans, lists and records keep their type. */
import { RuntimeError } from './error'

const PREFIX = 'qova/'

export interface TextStore {
  readonly length: number
  key(index: number): string | null
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
}

export function createMemoryStore(): TextStore {
  const values = new Map<string, string>()
  return {
    get length() {
      return values.size
    },
    key: (index) => [...values.keys()][index] ?? null,
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, value) => void values.set(key, value),
    removeItem: (key) => void values.delete(key),
  }
}

let store: TextStore | undefined

/** Puts another store in place (tests); without one, the browser's own is taken at the next use. */
export function useTextStore(replacement?: TextStore): void {
  store = replacement
}

/** The browser's store, or memory where there is none. Reading `localStorage` itself may throw. */
function texts(): TextStore {
  store ??= typeof localStorage === 'undefined' ? createMemoryStore() : localStorage
  return store
}

function guarded<T>(work: () => T): T {
  try {
    return work()
  } catch (cause) {
    throw new RuntimeError(`storage:fail ${cause instanceof Error ? cause.message : cause}`, {
      cause,
    })
  }
}

function ownKeys(): string[] {
  const from = texts()
  const found: string[] = []
  for (let index = 0; index < from.length; index++) {
    const key = from.key(index)
    if (key?.startsWith(PREFIX)) found.push(key.slice(PREFIX.length))
  }
  return found
}

export const storage = {
  /** A missing value is undefined, and so is one that something else has broken. */
  get<T = unknown>(key: string): T | undefined {
    const text = guarded(() => texts().getItem(PREFIX + key))
    if (text === null) return undefined
    try {
      return JSON.parse(text) as T
    } catch {
      return undefined
    }
  },
  set(key: string, value: unknown): void {
    if (value === undefined) return storage.remove(key)
    guarded(() => texts().setItem(PREFIX + key, JSON.stringify(value)))
  },
  remove(key: string): void {
    guarded(() => texts().removeItem(PREFIX + key))
  },
  keys(): string[] {
    return guarded(ownKeys)
  },
  clear(): void {
    guarded(() => ownKeys().forEach((key) => texts().removeItem(PREFIX + key)))
  },
}
