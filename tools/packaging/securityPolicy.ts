/** The `Content-Security-Policy` for `index.html`, with the servers that the build's settings name. */
import { createHash } from 'node:crypto'
import type { Environment } from './settings.ts'

/**
 * Matches only script tags without attributes, which are the inline ones; those with a `src` on
 * this site fall under 'self'. The hash covers the exact text between the tags, spaces and line
 * breaks included, so the HTML passed in must be the final one.
 */
const scriptsIn = (html: string) =>
  [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(([, code = '']) => {
    const digest = createHash('sha256').update(code).digest('base64')
    return `'sha256-${digest}'`
  })

export function securityPolicy(html: string, env: Environment): string {
  const origins = (...names: string[]) =>
    names.flatMap((name) => (env[name] ? [new URL(env[name]).origin] : []))
  const store = env.VITE_STORE_DOMAIN ? [`https://*.${env.VITE_STORE_DOMAIN}`] : []
  const servers = origins('VITE_API_ORIGIN', 'VITE_AGENT_ORIGIN', 'VITE_LOG_ORIGIN')
  const pictures = origins(
    'VITE_API_ORIGIN',
    'VITE_H5_ORIGIN',
    'VITE_MEDIA_ORIGIN',
    'VITE_BANNER_ORIGIN',
    'VITE_PLACEHOLDER_ORIGIN',
  )
  // Those on this machine. All others have https.
  const plain = [...servers, ...pictures].filter((origin) => origin.startsWith('http:'))
  const sockets = plain.map((origin) => origin.replace('http', 'ws'))
  const media = ["'self'", 'data:', 'blob:', ...pictures, ...store]
  const sources: Record<string, string[]> = {
    'default-src': ["'none'"],
    'script-src': ["'self'", ...scriptsIn(html), "'wasm-unsafe-eval'"],
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': media,
    'media-src': media,
    // Any server, because the app checks whether the sites that ads open can be reached.
    'connect-src': ["'self'", 'data:', 'blob:', 'https:', 'wss:', ...plain, ...sockets],
    'font-src': ["'self'", 'data:'],
    'worker-src': ["'self'", 'blob:'],
    'frame-src': ['https:'],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
    'frame-ancestors': ["'self'"],
  }
  // The set drops repeated sources: the API's origin is in both `servers` and `pictures`, so a
  // local one would otherwise appear twice.
  return Object.entries(sources)
    .map(([name, from]) => [name, ...new Set(from)].join(' '))
    .join('; ')
}
