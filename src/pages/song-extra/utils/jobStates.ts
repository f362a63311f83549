import type { JobState } from '../composables/useSongJob'

/** As the server counts them; 0 stands for a job that nobody asked for. */
export const jobStates = {
  0: 'none',
  1: 'running',
  2: 'done',
  3: 'failed',
} as const satisfies Record<number, JobState>
