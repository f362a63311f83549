/** Scripts without spaces between words. */
const unspaced = /[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmr}\p{sc=Mymr}]/u

/** Adds the spaces between the pieces of a sentence, as translators leave them out. */
export function joinRuns<T extends { text: string }>(runs: T[]): T[] {
  return runs.map((run, index) => {
    const before = runs[index - 1]?.text
    if (!before || /\s$/.test(before)) return run
    const isPoint = run.text.startsWith('·') // a separator, with a space before it in every script
    const isApart = /[\p{L}\p{M}\p{N},;:.)”\]،؛]$/u.test(before) && /^[\p{L}\p{N}(“]/u.test(run.text)
    const isSpaced = !unspaced.test(before.slice(-1))
    return isPoint || (isApart && isSpaced) ? { ...run, text: ` ${run.text}` } : run
  })
}

/** Joins plain texts into one sentence, with the same spaces. */
export const joinTexts = (...pieces: string[]): string =>
  joinRuns(pieces.map((text) => ({ text })))
    .map(({ text }) => text)
    .join('')

/** The full stops of languages that don't use ".". Thai has none. */
const fullStops: Record<string, string> = {
  zh: '。',
  ja: '。',
  hi: '।',
  my: '။',
  km: '។',
  th: '',
}
export const fullStopOf = (locale: string): string => fullStops[locale.slice(0, 2)] ?? '.'

/** The commas of languages that don't use ", ". Each includes the space after it, if there is one. */
const commas: Record<string, string> = { zh: '，', ja: '、', ar: '، ', my: '၊ ', th: ' ', lo: ' ', km: ' ' }
export const commaOf = (locale: string): string => commas[locale.slice(0, 2)] ?? ', '
