/** Tells one thing from another in ids of logs and events. Anybody could guess it: never a secret. */
export function randomText(length = 8): string {
  return Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('')
}
