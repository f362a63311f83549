/** One phone feature to try. */
export interface Trial {
  title: string
  /** Its result is shown below the title, as is every text that it passes to `tell`. */
  run(tell: (text: string) => void): unknown
}

export interface Ability {
  name: string
  trials: Trial[]
}

/** Returns the raw text of a failure, with its code if there is one. */
export function describeFailure(cause: unknown): string {
  const { errMsg, message, errCode } = cause as {
    errMsg?: string
    message?: string
    errCode?: number | string
  }
  return `${errMsg ?? message ?? cause}${errCode === undefined ? '' : ` (${errCode})`}`
}

export function describeAnswer(answer: unknown): string {
  if (answer === undefined) return 'Done'
  return typeof answer === 'string' ? answer : JSON.stringify(answer)
}
