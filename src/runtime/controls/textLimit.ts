/**
 * Cuts a text to `max` UTF-16 units (-1: no limit). What was typed last, right before the cursor,
 * goes first, so that the old text behind it stays; a sign made of two units is never split.
 */
export function limitText(
  text: string,
  max: number,
  cursor = text.length,
): { text: string; cursor: number } {
  if (max < 0 || text.length <= max) return { text, cursor }
  let start = Math.max(0, cursor - (text.length - max))
  const before = text.charCodeAt(start - 1)
  if (start > 0 && before >= 0xd800 && before <= 0xdbff) start--
  const kept = text.slice(0, start) + text.slice(cursor)
  // the cursor stood before the surplus: the end has to give way
  if (kept.length > max) return { text: limitText(kept, max).text, cursor: start }
  return { text: kept, cursor: start }
}
