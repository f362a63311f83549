/** Addresses of pages: values are encoded once when written, and decoded once when read. */

export function buildUrl(
  path: string,
  query: Record<string, string | number | boolean | null | undefined> = {},
): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
  if (pairs.length === 0) return path
  return path + (path.includes('?') ? '&' : '?') + pairs.join('&')
}

/** Decodes a part of an address. Text with a bare percent sign stays as it is written. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Reads a query. A "+" doesn't become a space. */
export function parseQuery(text: string): Record<string, string> {
  const query: Record<string, string> = {}
  for (const pair of text.replace(/^\?/, '').split('&')) {
    if (!pair) continue
    const [key = ''] = pair.split('=', 1)
    query[decoded(key)] = decoded(pair.slice(key.length + 1))
  }
  return query
}

export function parseAddress(url: string) {
  const fullPath = url.replace(/^\//, '')
  const [route = ''] = fullPath.split(/[?#]/, 1)
  const options = parseQuery(fullPath.slice(route.length).replace(/#.*$/, ''))
  return { route, options, fullPath }
}
