/** Sends files, whole or the range that a player asks for. */
import type { Context } from 'hono'

/**
 * A half-open span: `start` is included and `end` is not, so `end - start` is the number of bytes.
 * The HTTP headers count the last byte in, hence the conversions by one in `parseRange` and
 * `sendFile`.
 */
export interface ByteRange {
  start: number
  /** The position after the last byte. */
  end: number
}

/** Reads a "Range" header. Returns undefined for several ranges, and for one outside the file. */
function parseRange(header: string, length: number): ByteRange | undefined {
  // A header that doesn't match leaves `first` undefined, while a number left out within a match
  // is an empty string. The next line relies on that difference.
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(header.trim()) ?? []
  if (first === undefined || (first === '' && last === '')) return undefined
  // Without a first number, the last one counts bytes from the end: "bytes=-500" of 1200 bytes
  // gives 700 to 1200. Asking for more than there is starts at 0.
  const start = first === '' ? Math.max(0, length - Number(last)) : Number(first)
  // The last position in the header is included, so "bytes=0-99" ends at 100. An open end, or one
  // past the file, becomes the file's length.
  const end = first === '' || last === '' ? length : Math.min(length, Number(last) + 1)
  // Drops a start at or past the end of the file, a reversed range and a suffix of zero bytes.
  return start < end ? { start, end } : undefined
}

export interface FileSource {
  length: number
  type: string
  /**
   * Must deliver exactly the bytes of `range`, because `sendFile` has already announced their
   * number in Content-Length. It isn't called for HEAD or for a range that can't be met.
   */
  read(range: ByteRange): ReadableStream<Uint8Array> | Uint8Array
  /**
   * Spread over the default headers, so an entry spelled the same replaces the default, such as
   * another Access-Control-Allow-Origin.
   */
  headers?: Record<string, string>
}

/**
 * Answers 200 with the whole file if no range is asked for, 206 with the requested part, or 416 if
 * `parseRange` finds no usable range. An empty file is still sent with 200 when there is no Range
 * header, since that path skips `parseRange`.
 */
export function sendFile(context: Context, file: FileSource): Response {
  const headers: Record<string, string> = {
    'Content-Type': file.type,
    'Accept-Ranges': 'bytes',
    'Access-Control-Allow-Origin': '*',
    ...file.headers,
  }
  const asked = context.req.header('Range')
  const range = asked ? parseRange(asked, file.length) : { start: 0, end: file.length }
  if (!range) {
    // The form with an asterisk tells the client the full length, so that it can ask again within
    // it.
    headers['Content-Range'] = `bytes */${file.length}`
    return new Response(null, { status: 416, headers })
  }
  headers['Content-Length'] = String(range.end - range.start)
  // Turns the end back into an included position: 0 to 100 of 1200 bytes becomes "bytes
  // 0-99/1200", with a Content-Length of 100.
  if (asked) headers['Content-Range'] = `bytes ${range.start}-${range.end - 1}/${file.length}`
  // HEAD gets the same status and headers as GET, but the source is never read.
  const body = context.req.method === 'HEAD' ? null : file.read(range)
  return new Response(body as BodyInit | null, { status: asked ? 206 : 200, headers })
}

export const sendBytes = (
  context: Context,
  bytes: Uint8Array,
  type: string,
  headers?: Record<string, string>,
): Response =>
  sendFile(context, {
    length: bytes.length,
    type,
    // `subarray` also leaves out its end, so the range fits without adjustment, and it gives a
    // view on the same memory instead of a copy.
    read: ({ start, end }) => bytes.subarray(start, end),
    headers,
  })
