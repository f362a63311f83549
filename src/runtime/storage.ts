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

/** Replaces the browser's storage, for tests. Without an argument, the browser's own is used again. */
export function useTextStore(replacement?: TextStore): void {
  store = replacement
}

/** Returns undefined in browsers that store nothing for a page. Some even throw on reading `localStorage`. */
function browserStore(): TextStore | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

function texts(): TextStore {
  return (store ??= browserStore() ?? createMemoryStore())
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

/** The app's storage. Only `set` can fail, when there is no room left. */
export const storage = {
  /** Returns undefined if the value is missing or can't be read. */
  get<T = unknown>(key: string): T | undefined {
    const text = texts().getItem(PREFIX + key)
    if (text === null) return undefined
    try {
      return JSON.parse(text) as T
    } catch {
      return undefined
    }
  },
  set(key: string, value: unknown): void {
    if (value === undefined) return storage.remove(key)
    try {
      texts().setItem(PREFIX + key, JSON.stringify(value))
    } catch (cause) {
      throw new RuntimeError(`storage:fail ${cause instanceof Error ? cause.message : cause}`, {
        cause,
      })
    }
  },
  /** Stores a value that the app can do without. A lack of room only appears in the console. */
  keep(key: string, value: unknown): void {
    try {
      storage.set(key, value)
    } catch (error) {
      console.warn(`[storage] "${key}" was not kept`, error)
    }
  },
  remove(key: string): void {
    texts().removeItem(PREFIX + key)
  },
  keys: ownKeys,
  clear(): void {
    for (const key of ownKeys()) texts().removeItem(PREFIX + key)
  },
}
