/** Reads the phone's identifiers, within a time limit. Logs never contain them in plain text. */
import { getDeviceIdentifier } from '@/runtime/device'
import { withinTime } from '@/utils/withinTime'
import { asRecord } from '@/utils/serverFields'

/**
 * Turns raw reads of the phone's identifiers into trimmed text and gathers them as typed keys.
 * Both readers pass what they get through `cleanIdentifier` and catch errors, so a failure and a
 * placeholder alike end up as an empty string, which `addIdentityKey` then drops. Callers can
 * therefore chain a read and an add without checks of their own.
 */
export interface IdentityKey {
  type: string
  value: string
}

export const READ_TIMEOUT = 5000

/** Placeholders that phones return instead of an identifier. */
const EMPTY = new Set(['', 'unknown', 'undefined', 'null', '00000000-0000-0000-0000-000000000000'])

export function cleanIdentifier(value: unknown): string {
  const text = String(value ?? '').trim()
  // Lower case serves only the comparison: " Unknown " becomes empty, but "AB12" keeps its
  // capitals.
  return EMPTY.has(text.toLowerCase()) ? '' : text
}

export function addIdentityKey(keys: IdentityKey[], type: string, value: unknown): void {
  const cleaned = cleanIdentifier(value)
  // The same value may stand under two types; only an equal pair is a duplicate.
  const isKnown = keys.some((key) => key.type === type && key.value === cleaned)
  if (cleaned && !isKnown) keys.push({ type, value: cleaned })
}

export function describeReadError(error: unknown): string {
  if (!error) return ''
  const { errMsg, message, code } = asRecord(error)
  const text = typeof error === 'string' ? error : (errMsg ?? message ?? code)
  return String(text ?? JSON.stringify(error) ?? error).slice(0, 300)
}

/** FNV-1a, to tell two identifiers apart in diagnostics without showing them. */
export function fnv1aHex(text: string): string {
  if (!text) return ''
  let hash = 2_166_136_261
  for (let at = 0; at < text.length; at++) {
    hash = Math.imul(hash ^ text.charCodeAt(at), 16_777_619)
  }
  // `Math.imul` returns a signed number, so without `>>> 0` the hash of "a" would be "-1bf3d6d4"
  // instead of "e40c292c".
  return (hash >>> 0).toString(16).padStart(8, '0')
}

export async function readPlusDeviceId(kind: 'deviceId' | 'vaid' | 'aaid'): Promise<string> {
  try {
    return cleanIdentifier(await withinTime(getDeviceIdentifier(kind), READ_TIMEOUT))
  } catch {
    return ''
  }
}

export function readNativeIdentifier(name: string, read: () => string | undefined): string {
  try {
    return cleanIdentifier(read())
  } catch (error) {
    const reason = describeReadError(error) // the plugin's own words
    if (!reason.includes('unsupported')) console.warn(`[DeviceIdentity] no ${name}:`, reason)
    return ''
  }
}
