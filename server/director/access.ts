/** Access to the director, and limits for uploads. */
const MB = 1024 * 1024

/** Largest size of an upload, in bytes. */
const limits = { video: 50 * MB, audio: 20 * MB, image: 10 * MB }

export const uploadLimitOf = (type: string): number =>
  limits[type as keyof typeof limits] ?? limits.video

export const accessRecord = (platform: string) => ({
  enabled: true,
  allowed: true,
  platform,
  rollout_scope: 'all',
  whitelist_matched: false,
  upload_limits: limits,
})
