/** Passes a value to the next page, which can read it once. It is lost when the app restarts. */
const payloads = new Map<string, unknown>()

const payload = {
  set: (key: string, value: unknown): void => void payloads.set(key, value),
  /** Null when there is nothing, or it was taken already. */
  get<Value>(key: string): Value | null {
    const value = payload.peek<Value>(key)
    payloads.delete(key)
    return value
  },
  peek: <Value>(key: string): Value | null => (payloads.get(key) as Value | undefined) ?? null,
  remove: (key: string): void => void payloads.delete(key),
}

export const usePagePayload = () => payload
