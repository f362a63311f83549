/**
 * Waits without blocking: the promise resolves after `ms` milliseconds, never rejects.
 */
export const passTime = (ms: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, ms))
