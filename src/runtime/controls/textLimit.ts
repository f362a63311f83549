/**
 * Cuts a text to `max` UTF-16 units (-1: no limit). What was typed last, right before the cursor,
 * goes first, so that the old text behind it stays; a sign made of two units is never split.
 */
export function limitText(text: string, max: number, cursor = text.length) {
  const surplus = text.length - max
  if (max < 0 || surplus <= 0) return { text, cursor }
  const end = surplus > cursor ? text.length : cursor
  let start = end - surplus
  const last = text.charCodeAt(start - 1)
  if (last >= 0xd800 && last <= 0xdbff) start--
  return { text: text.slice(0, start) + text.slice(end), cursor: Math.min(cursor, start) }
}
