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

function addMissing(target: object, methods: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(methods)) {
    if (name in target) continue
    Object.defineProperty(target, name, { value, configurable: true, writable: true })
  }
}

addMissing(Array.prototype, lists)
addMissing(URL, addresses)
