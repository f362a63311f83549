/** Scripts that write no blanks between words. */
const unspaced = /[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmr}\p{sc=Mymr}]/u

/** Puts the pieces of a sentence together: translators leave out the blanks at their ends. */
export function joinRuns<T extends { text: string }>(runs: T[]): T[] {
  return runs.map((run, index) => {
    const before = runs[index - 1]?.text
    if (!before || /\s$/.test(before)) return run
    const isPoint = run.text.startsWith('·') // between two thoughts, in every script
    const isApart = /[\p{L}\p{M}\p{N},;:.)”\]،؛]$/u.test(before) && /^[\p{L}\p{N}(“]/u.test(run.text)
    const isSpaced = !unspaced.test(before.slice(-1))
    return isPoint || (isApart && isSpaced) ? { ...run, text: ` ${run.text}` } : run
  })
}

/** The same for pieces that look alike. */
export const joinTexts = (...pieces: string[]): string =>
  joinRuns(pieces.map((text) => ({ text })))
    .map(({ text }) => text)
    .join('')

/** For languages that close a sentence with another mark, or with none. */
const fullStops: Record<string, string> = {
  zh: '。',
  ja: '。',
  hi: '।',
  my: '။',
  km: '។',
  th: '',
}
export const fullStopOf = (locale: string): string => fullStops[locale.slice(0, 2)] ?? '.'

/** Between two clauses, with the blank that follows it. */
const commas: Record<string, string> = { zh: '，', ja: '、', ar: '، ', my: '၊ ', th: ' ', lo: ' ', km: ' ' }
export const commaOf = (locale: string): string => commas[locale.slice(0, 2)] ?? ', '
