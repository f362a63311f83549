/** Puts the pieces of a sentence together: translators leave out the blanks at their ends. */
export function joinRuns<T extends { text: string }>(runs: T[]): T[] {
  return runs.map((run, index) => {
    const before = runs[index - 1]?.text
    const isApart =
      before !== undefined &&
      /[\p{L}\p{N},;:.)”]$/u.test(before) &&
      /^[\p{L}\p{N}(“]/u.test(run.text)
    // Some scripts write no blanks between words.
    const isSpaced =
      !/[\p{sc=Han}\p{sc=Hira}\p{sc=Kana}\p{sc=Thai}\p{sc=Lao}\p{sc=Khmr}\p{sc=Mymr}]/u.test(
        (before ?? '').slice(-1) + run.text.slice(0, 1),
      )
    return isApart && isSpaced ? { ...run, text: ` ${run.text}` } : run
  })
}
