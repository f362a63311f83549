/**
 * Runs a loader one call at a time, with the latest arguments. Calls during a running one lead to a single
 * further run. Every caller waits until nothing is left to load.
 */
export function coalesceLatest<Arguments extends unknown[]>(
  load: (...args: Arguments) => Promise<void>,
): (...args: Arguments) => Promise<void> {
  let pending: Arguments | undefined
  let running: Promise<void> | undefined

  async function run(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve)) // calls at the same moment lead to one run
    while (pending) {
      const args = pending
      pending = undefined
      await load(...args)
    }
  }

  return (...args) => {
    pending = args
    running ??= run().finally(() => (running = undefined))
    return running
  }
}
