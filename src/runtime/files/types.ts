/** Extensions and content types; of several extensions the first is given to a new file. */

const extensionsByType: Record<string, string> = {
  'image/jpeg': 'jpg jpeg',
  'image/png': 'png',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'image/svg+xml': 'svg',
  'image/heic': 'heic heif',
  'image/bmp': 'bmp',
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'audio/aac': 'aac',
  'audio/wav': 'wav',
  'audio/flac': 'flac',
  'audio/ogg': 'ogg opus',
  'audio/midi': 'mid midi',
  'audio/aiff': 'aiff aif',
  'audio/x-ms-wma': 'wma',
  'video/mp4': 'mp4 m4v',
  'video/quicktime': 'mov',
  'video/webm': 'webm',
  'video/x-msvideo': 'avi',
  'video/x-matroska': 'mkv',
  'video/3gpp': '3gp',
  'application/pdf': 'pdf',
  'application/vnd.recordare.musicxml+xml': 'musicxml',
  'application/vnd.recordare.musicxml': 'mxl',
  'application/xml': 'xml',
  'application/json': 'json',
  'application/zip': 'zip',
  'application/vnd.android.package-archive': 'apk',
  'text/html': 'html htm',
  'text/css': 'css',
  'text/csv': 'csv',
  'text/plain': 'txt lrc srt md',
}

/**
 * Consulted before the main table, and only on the way from type to extension. `typesByExtension`
 * isn't built from it, so "mp3" still leads to "audio/mpeg" and not to "audio/mp3".
 */
const synonyms: Record<string, string> = {
  'audio/mp3': 'mp3',
  'audio/x-wav': 'wav',
  'audio/x-m4a': 'm4a',
  'audio/x-flac': 'flac',
  'image/jpg': 'jpg',
}

/**
 * The main table turned round: "jpg jpeg" becomes two entries that both lead to "image/jpeg". An
 * extension should stand under one type only, because a later entry would replace the earlier one.
 */
const typesByExtension = new Map(
  Object.entries(extensionsByType).flatMap(([type, extensions]) =>
    extensions.split(' ').map((extension) => [extension, type] as const),
  ),
)

/** In lower case, without the dot; "" if the name has none. */
export function extensionOf(name: string): string {
  // Takes what follows the last dot, at most ten letters or digits: "a.tar.GZ" gives "gz", and
  // "a." gives "".
  return /\.([a-z\d]{1,10})$/i.exec(name)?.[1]?.toLowerCase() ?? ''
}

export function typeOfName(name: string): string {
  return typesByExtension.get(extensionOf(name)) ?? ''
}

export function extensionOfType(contentType: string): string {
  // Parameters and case don't count: "Image/PNG; charset=x" is looked up as "image/png".
  const type = contentType.split(';', 1)[0]!.trim().toLowerCase()
  // "image/jpeg" gives "jpg", the first in its list; an unknown type gives "".
  return synonyms[type] ?? extensionsByType[type]?.split(' ', 1)[0] ?? ''
}
