/** Judgements and wishes about qualities: "too long" and "shorter" mean the same. */
import type { Mood } from '../lyrics/texts'
import type { Said } from './said'
import type { Found, Quality, Sign } from './signs'

/**
 * What to aim for when a quality is rejected. The pairs don't all work both ways: "sad" leads to
 * "happy", but "happy" leads to "serious". The keys also define what `isQuality` accepts, so a new
 * quality must get its entry here.
 */
const against: Record<Quality, Quality> = {
  long: 'short',
  short: 'long',
  fast: 'slow',
  slow: 'fast',
  sad: 'happy',
  happy: 'serious',
  warm: 'serious',
  cold: 'warm',
  funny: 'serious',
  calm: 'wild',
  wild: 'calm',
  tender: 'serious',
  cheesy: 'serious',
  hopeful: 'serious',
  serious: 'happy',
  boring: 'wild',
}

/** Qualities that nobody asks for. */
const faults: ReadonlySet<Quality> = new Set<Quality>(['cold', 'cheesy', 'boring'])

/**
 * Looks at own keys only, so an inherited name such as "toString" can't pass as a quality.
 * `said.ts` relies on it too, to tell moods from people's names and wishes from new words.
 */
export const isQuality = (sign: Found['sign']): sign is Quality => Object.hasOwn(against, sign)

/** Finds the qualities that a wish or a judgement asks for. */
export function wantedQualities(said: Said): Quality[] {
  // "Too" outweighs the words of wishing: a clause with both is read as a judgement.
  const isWish = said.has('want', 'more', 'add') && !said.has('too')
  // Each sign gives one quality or none, in the order in which the clause names them.
  const wanted = said.signs.flatMap((found, at) => {
    if (!isQuality(found.sign)) return []
    const before = said.signs.slice(0, at)
    // "too cheerful for a funeral"
    const isOccasion = before.some(({ sign }) => isQuality(sign)) && before.at(-1)?.sign === 'to'
    if (isOccasion) return []
    // Searches everything in front of the quality, not just its neighbour, so a "not" may stand
    // several signs earlier.
    const isBefore = (...signs: Sign[]) => before.some(({ sign }) => signs.includes(sign as Sign))
    // "Too" may also stand directly behind its quality, as a word order in Arabic. A comparative
    // or a clause with "want" isn't read this way.
    const isTooMuch = said.signs[at + 1]?.sign === 'too' && !found.isMore && !said.has('want')
    // "Enough" refuses only a quality that stands in front of it: "sad enough" leads to "happy".
    const isRefused =
      isTooMuch ||
      isBefore('too', 'less', 'not', 'drop') ||
      (said.has('enough') && !isBefore('enough'))
    const isStated = isBefore('seems') || said.isVerbless
    // A plain statement about the song counts as a complaint: the signs "seems" and "sad" give
    // "happy". A wish, a comparative or a question keeps the quality as it was named.
    const isJudged = isStated && !isWish && !found.isMore && !said.isQuestion
    // A sign's own `isFault` outweighs the general list, even when it is false. For a listed
    // fault, the bare word and its refusal end alike: "boring" and "too boring" both lead to
    // "wild".
    const isFault = (found.isFault ?? faults.has(found.sign)) && !isRefused
    const isEnough = said.has('enough') && said.has('not')
    // "Not fast enough" asks for "fast". This has to come before the next line, because "not" has
    // already set `isRefused` and would turn it into "slow".
    if (isEnough) return [found.sign]
    return isFault || isRefused || isJudged ? [against[found.sign]] : [found.sign]
  })
  // Two signs can lead to the same quality, as "sad" and "serious" both do to "happy" when
  // refused. The set keeps the first of them and the order.
  return [...new Set(wanted)]
}

/**
 * Length, speed and the three faults have no entry, because they match no mood of the lyrics.
 */
const moods: Partial<Record<Quality, Mood>> = {
  ...{ sad: 'sad', happy: 'happy', warm: 'warm', funny: 'funny', calm: 'calm', wild: 'wild' },
  ...{ tender: 'tender', hopeful: 'hopeful', serious: 'serious' },
}

/**
 * Gives undefined for qualities such as "long" or "fast", so a caller has to handle a wish that
 * changes no mood.
 */
export const moodOf = (quality: Quality): Mood | undefined => moods[quality]
