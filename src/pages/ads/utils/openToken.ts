/** The one-time token that signs in a web page. Addresses are shared without it. */
import { decoded } from '@/runtime/navigation'

const NAME = 'open_token'

const isToken = (parameter: string) => decoded(parameter.split('=', 1)[0]!) === NAME

/** Removes the token from an address, also behind the "#", where some pages keep parameters. */
export function stripOpenToken(url: string): string {
  return url
    .split('#')
    .map((piece) => {
      const start = piece.indexOf('?')
      if (start < 0) return piece
      const kept = piece
        .slice(start + 1)
        .split('&')
        .filter((parameter) => !isToken(parameter))
        .join('&')
      return piece.slice(0, start) + (kept && `?${kept}`)
    })
    .join('#')
}

export function addOpenToken(url: string, token: string): string {
  const [page = '', ...rest] = stripOpenToken(url).split('#')
  const query = `${page.includes('?') ? '&' : '?'}${NAME}=${encodeURIComponent(token)}`
  return [page + query, ...rest].join('#')
}
