/** Shares a running request: further callers get the same promise. */
export interface SingleFlight<Arguments extends unknown[], Result> {
  (...args: Arguments): Promise<Result>
  /** Makes the next call start a new request, e.g. for another user or language. */
  forget(): void
}

export function singleFlight<Arguments extends unknown[], Result>(
  work: (...args: Arguments) => Promise<Result>,
): SingleFlight<Arguments, Result> {
  let running: Promise<Result> | undefined

  function start(...args: Arguments): Promise<Result> {
    if (running) return running
    const own = work(...args).finally(() => {
      if (running === own) running = undefined
    })
    running = own
    return own
  }

  return Object.assign(start, { forget: () => void (running = undefined) })
}
