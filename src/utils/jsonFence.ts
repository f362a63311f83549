/** The text before the JSON block of a reply; empty without such a block. */
export function textBeforeJsonFence(text: string): string {
  const fence = text?.indexOf('```json') ?? -1
  return fence < 0 ? '' : text.slice(0, fence).trim()
}
