import type { JobState } from './useSongJob'

/** The server's numbers for states; 0 is a job that was never ordered. */
export const jobStates = {
  0: 'none',
  1: 'running',
  2: 'done',
  3: 'failed',
} as const satisfies Record<number, JobState>
