/** Digests and Base64 of text (as UTF-8) or bytes. Only `digestOf` is asynchronous, for large files. */
import { hmac } from '@noble/hashes/hmac.js'
import { md5 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'

type Data = string | Uint8Array

export function utf8Bytes(text: string): Uint8Array {
  return new TextEncoder().encode(text)
}

const asBytes = (data: Data) => (typeof data === 'string' ? utf8Bytes(data) : data)

export const sha256Hex = (data: Data): string => bytesToHex(sha256(asBytes(data)))

/** A slow phone digests this many bytes within a frame. */
const PIECE = 256 * 1024

/** Digests a file of any length in pieces, so that the screen stays responsive. */
export async function digestOf(content: Blob, kind: 'md5' | 'sha256'): Promise<string> {
  const digest = (kind === 'md5' ? md5 : sha256).create()
  for (let start = 0; start < content.size; start += PIECE) {
    const piece = await content.slice(start, start + PIECE).arrayBuffer()
    digest.update(new Uint8Array(piece))
  }
  return bytesToHex(digest.digest())
}

export const hmacSha256 = (key: Data, data: Data): Uint8Array =>
  hmac(sha256, asBytes(key), asBytes(data))

export function toBase64(bytes: Uint8Array): string {
  let binary = ''
  // In slices, because the number of arguments of a call is limited.
  for (let start = 0; start < bytes.length; start += 0x8000) {
    binary += String.fromCharCode(...bytes.subarray(start, start + 0x8000))
  }
  return btoa(binary)
}

export function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))
}
