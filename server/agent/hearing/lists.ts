/** Reads the lists of words in `chinese.ts` and its neighbours. */

/** Writes out all forms of "(do|did) not": the first brackets, then the others. */
const formsIn = (entry: string): string[] => {
  const [, before, forms, behind] = /^([^(]*)\(([^)]*)\)(.*)$/u.exec(entry) ?? []
  return forms === undefined
    ? [entry]
    : forms.split('|').flatMap((form) => formsIn(`${before}${form}${behind}`))
}

export const listOf = (list: string): string[] =>
  list
    .split(/\s*[,\n]\s*/)
    .flatMap((one) => formsIn(one.trim()))
    .filter(Boolean)
