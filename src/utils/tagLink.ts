/** Links to the page of a tag. Their signature only catches broken links. It protects nothing. */
import { buildUrl } from '@/runtime/navigation'

const SALT = 'q7Vt2mXo9K'
/** A prime number. With it, the calculation below is exact as long as the multiplier is below 2 ** 21. */
const MODULUS = 2_147_483_629
const MULTIPLIER = 131

/** Signs a trimmed tag. */
export function tagSignature(tag: string): string {
  let value = 0
  const text = tag + SALT
  for (let at = 0; at < text.length; at++) {
    value = (value * MULTIPLIER + text.charCodeAt(at)) % MODULUS
  }
  return value.toString(16)
}

/** Returns an empty text for an invalid tag. */
export function buildTagPageUrl(tag: unknown): string {
  const text = String(tag ?? '').trim()
  return text && buildUrl('/pages/tag/index', { tag: text, sign: tagSignature(text) })
}
