/** Numbers that look random, but are the same at every start. */
export type Random = () => number

/**
 * Folds the text into an unsigned 32-bit number, character by character, in the FNV-1a manner: XOR
 * first, then multiply. The same text gives the same number at every start, and the empty text
 * gives the starting value itself.
 */
export function hashText(text: string): number {
  let hash = 0x811c9dc5
  for (const character of text) {
    // Iterating a string yields whole code points, so an emoji counts as one step. Math.imul keeps
    // the product within 32 bits, where a plain multiplication would lose its low bits.
    hash = Math.imul(hash ^ character.codePointAt(0)!, 0x01000193)
  }
  // The bitwise steps leave a signed number; this shift turns it into one from 0 to 4294967295.
  return hash >>> 0
}

/**
 * Each call makes a generator with its own state, so two generators with one seed give the same
 * sequence without disturbing each other. The seed is hashed as text, so 7 and '7' start the same
 * sequence.
 */
export function randomFrom(seed: string | number): Random {
  let state = hashText(String(seed))
  return () => {
    state = (state + 0x6d2b79f5) >>> 0
    let value = Math.imul(state ^ (state >>> 15), 1 | state)
    value = (value + Math.imul(value ^ (value >>> 7), 61 | value)) ^ value
    // Dividing an unsigned 32-bit value by 2 to the power of 32 keeps the result at 0 or above and
    // below 1, which `pick` needs to stay inside its array.
    return ((value ^ (value >>> 14)) >>> 0) / 4294967296
  }
}

/**
 * Scales one draw to the span from `low` up to `high`: with 5 and 9, a draw of 0.25 gives 6. Takes
 * exactly one number from the generator, so adding or removing a call shifts everything drawn
 * after it.
 */
export function between(random: Random, low: number, high: number): number {
  return low + random() * (high - low)
}

/**
 * The list must have at least one item: for an empty one the index is 0 and the result is
 * undefined, in spite of the return type.
 */
export function pick<T>(random: Random, items: readonly T[]): T {
  return items[Math.floor(random() * items.length)]!
}
