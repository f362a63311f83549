/** What an assistant says before the JSON block of its reply; empty when there is no such block. */
export function textBeforeJsonFence(text: string): string {
  const fence = text?.indexOf('```json') ?? -1
  return fence < 0 ? '' : text.slice(0, fence).trim()
}
