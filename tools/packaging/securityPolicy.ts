/** The `Content-Security-Policy` for `index.html`, with the servers that the build's settings name. */
import { createHash } from 'node:crypto'
import type { Environment } from './settings.ts'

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
  const sockets = servers.map((origin) => origin.replace(/^http/, 'ws'))
  const pictures = origins(
    'VITE_API_ORIGIN',
    'VITE_H5_ORIGIN',
    'VITE_MEDIA_ORIGIN',
    'VITE_BANNER_ORIGIN',
    'VITE_PLACEHOLDER_ORIGIN',
  )
  const media = ["'self'", 'data:', 'blob:', ...pictures, ...store]
  const sources: Record<string, string[]> = {
    'default-src': ["'none'"],
    'script-src': ["'self'", ...scriptsIn(html), "'wasm-unsafe-eval'"],
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': media,
    'media-src': media,
    'connect-src': [...media, ...servers, ...sockets],
    'font-src': ["'self'", 'data:'],
    'worker-src': ["'self'", 'blob:'],
    'frame-src': ['https:'],
    'base-uri': ["'none'"],
    'form-action': ["'none'"],
    'frame-ancestors': ["'self'"],
  }
  return Object.entries(sources)
    .map(([name, from]) => [name, ...new Set(from)].join(' '))
    .join('; ')
}
