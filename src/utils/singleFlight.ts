/** Shares a running request: whoever calls meanwhile gets the same promise. */
export interface SingleFlight<Arguments extends unknown[], Result> {
  (...args: Arguments): Promise<Result>
  /** The next call starts anew, for one that must not join what runs (another user, another language). */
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
