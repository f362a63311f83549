/** Swallows the second tap of a finger that trembled, wherever in the app it lands. */
const SHORTEST_PAUSE = 300

const acceptedAt = new Map<string, number>()

/** Rejects with code 429 when the same action was accepted less than 300 ms ago. */
export async function clickThrottle(action: string): Promise<void> {
  const now = Date.now()
  if (now - (acceptedAt.get(action) ?? -Infinity) < SHORTEST_PAUSE) {
    throw Object.assign(new Error('操作过于频繁，请稍后再试'), { code: 429 })
  }
  acceptedAt.set(action, now)
}
