/** Finds out why a source failed, as browsers have one code for missing, broken and unreachable files. */

export interface MediaFailure {
  errCode: '10002' | '10003' | '10004'
  errMsg: string
}

const failures = {
  network: { errCode: '10002', errMsg: 'audio:fail network error' },
  decode: { errCode: '10003', errMsg: 'audio:fail cannot decode the source' },
  missing: { errCode: '10004', errMsg: 'audio:fail file not found' },
} as const

/**
 * Codes of the standard `MediaError`.
 */
const MEDIA_ERR_NETWORK = 2
const MEDIA_ERR_DECODE = 3
const ANSWER_WITHIN = 5000

/**
 * Takes the element's word for clear cases and otherwise asks the server. It resolves even when
 * that request fails.
 */
export async function describeMediaError(
  error: { code: number; message: string } | null,
  address: string,
): Promise<MediaFailure> {
  if (error?.code === MEDIA_ERR_NETWORK) return failures.network
  if (error?.code === MEDIA_ERR_DECODE || /demuxer|decode/i.test(error?.message ?? '')) {
    return failures.decode
  }
  try {
    // One byte is enough to learn the status.
    const { ok, status, body } = await fetch(address, {
      headers: { Range: 'bytes=0-0' },
      signal: AbortSignal.timeout(ANSWER_WITHIN),
    })
    // A server may ignore the range and send the whole file.
    void body?.cancel()
    // The file can be reached, so its content must be the problem.
    if (ok) return failures.decode
    return status < 500 ? failures.missing : failures.network
  } catch {
    // A `blob:` address needs no network, so failing to fetch it counts as missing.
    return address.startsWith('blob:') ? failures.missing : failures.network
  }
}
