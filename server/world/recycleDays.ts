/** So long a deleted song can be brought back. */
export const RECYCLE_DAYS = 7
