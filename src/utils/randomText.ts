/** Makes ids in logs and events unique. The text can be guessed, so never use it as a secret. */
export function randomText(length = 8): string {
  return Array.from({ length }, () => Math.floor(Math.random() * 36).toString(36)).join('')
}
