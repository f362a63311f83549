/** Days in which a deleted song can be restored. */
export const RECYCLE_DAYS = 7
