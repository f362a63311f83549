/** Adds the functions that the app uses and browsers of 2022 lack. The entry loads it first. */

const lists = {
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return Array.from(this).sort(compare) // oxlint-disable-line unicorn/no-array-sort
  },
  toReversed(this: unknown[]) {
    return Array.from(this).reverse() // oxlint-disable-line unicorn/no-array-reverse
  },
  toSpliced(this: unknown[], ...change: [start: number, count: number, ...added: unknown[]]) {
    const changed = Array.from(this)
    changed.splice(...change)
    return changed
  },
  with(this: unknown[], index: number, value: unknown) {
    const changed = Array.from(this)
    changed.splice(index, 1, value)
    return changed
  },
}

const addresses = {
  canParse(url: string, base?: string) {
    try {
      return Boolean(new URL(url, base))
    } catch {
      return false
    }
  },
}

/** Pages without a secure context have random bytes, but no UUIDs. */
const randomness = {
  randomUUID() {
    const pattern = '10000000-1000-4000-8000-100000000000'
    return pattern.replace(/[018]/g, (digit) => {
      const [byte = 0] = crypto.getRandomValues(new Uint8Array(1))
      return (+digit ^ (byte & (15 >> (+digit / 4)))).toString(16)
    })
  },
}

function addMissing(target: object, methods: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(methods)) {
    if (name in target) continue
    Object.defineProperty(target, name, { value, configurable: true, writable: true })
  }
}

addMissing(Array.prototype, lists)
addMissing(URL, addresses)
addMissing(crypto, randomness)
