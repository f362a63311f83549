/** Downloads that fail if the server answers with anything but the file. */
import { RuntimeError } from '@/runtime/error'
import { removeFile } from '@/runtime/files'
import { download, type Downloaded, type DownloadOptions } from './download'

/** In ms: enough for a song of several minutes over a slow connection. */
const TIME_LIMIT = 300_000

const isIn = (type: string, answered: string) =>
  answered.split(';', 1)[0]!.trim().toLowerCase() === type

/** Recognises the page or JSON that gateways and refusing servers send in place of a file, even with status 200. */
const isStandIn = (answered: string, wanted: string) =>
  ['text/html', 'application/json'].some((type) => isIn(type, answered) && !isIn(type, wanted))

/**
 * Tries the addresses in order, without the empty ones, and saves the first file that it gets in `_tmp/`. If
 * all downloads fail, the error has the code NETWORK_ERROR or TIMEOUT.
 */
export async function downloadFile(
  addresses: (string | undefined)[],
  wantedType: string,
  options: Omit<DownloadOptions, 'url' | 'target'> = {},
): Promise<Downloaded> {
  let failure = new RuntimeError('download:fail no address')
  for (const url of new Set(addresses.filter((address): address is string => Boolean(address)))) {
    try {
      const file = await download({ timeoutMs: TIME_LIMIT, ...options, url })
      const isWhole = file.statusCode >= 200 && file.statusCode < 300
      if (isWhole && !isStandIn(file.type, wantedType)) return file
      await removeFile(file.path)
      const answered = isWhole
        ? `${file.type} in place of ${wantedType}`
        : `HTTP ${file.statusCode}`
      failure = new RuntimeError(`download:fail NetworkError ${answered}`, {
        code: 'NETWORK_ERROR',
        reason: 'network',
      })
    } catch (error) {
      if (!(error instanceof RuntimeError) || error.cancelled) throw error
      failure = error
      failure.code ??= error.reason === 'timeout' ? 'TIMEOUT' : 'NETWORK_ERROR'
    }
  }
  throw failure
}
