/** A measurement in the printed table. */
export interface Row {
  what: string
  goal: string
  result: string
  /** Undefined for figures without a goal. */
  isMet?: boolean
}

export function printTable(rows: Row[]): void {
  const lines = [
    ['', 'goal', 'result', ''],
    ...rows.map(({ what, goal, result, isMet }) => [
      what,
      goal,
      result,
      isMet === undefined ? '' : isMet ? 'met' : 'MISSED',
    ]),
  ]
  // Each column gets the length of its longest cell, header included, since `padEnd` lengthens but
  // never cuts. With the cells "", "Heap" and "First paint" it becomes 11.
  const widths = lines[0]!.map((_, column) =>
    Math.max(...lines.map((line) => line[column]!.length)),
  )
  // Trimming removes the padding of an empty last cell.
  for (const line of lines) {
    console.log(
      line
        .map((cell, column) => cell.padEnd(widths[column]!))
        .join('   ')
        .trimEnd(),
    )
  }
}
