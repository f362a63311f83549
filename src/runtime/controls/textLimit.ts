/**
 * Cuts a text to `max` UTF-16 units, or with `inSigns` to `max` characters. -1 means no limit. Removes the
 * newest text, right before the cursor, and keeps the old text after it. A character of two units is never
 * split.
 */
export function limitText(text: string, max: number, cursor = text.length, inSigns = false) {
  if (max < 0) return { text, cursor }
  if (inSigns) return limitSigns(text, max, cursor)
  const surplus = text.length - max
  if (surplus <= 0) return { text, cursor }
  const end = surplus > cursor ? text.length : cursor
  let start = end - surplus
  const last = text.charCodeAt(start - 1)
  if (last >= 0xd800 && last <= 0xdbff) start--
  return { text: text.slice(0, start) + text.slice(end), cursor: Math.min(cursor, start) }
}

function limitSigns(text: string, max: number, cursor: number) {
  const surplus = [...text].length - max
  if (surplus <= 0) return { text, cursor }
  const end = surplus > [...text.slice(0, cursor)].length ? text.length : cursor
  const start = [...text.slice(0, end)].slice(0, -surplus).join('').length
  return { text: text.slice(0, start) + text.slice(end), cursor: Math.min(cursor, start) }
}
