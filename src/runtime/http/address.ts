/** Turns the addresses that the app writes into addresses that the browser can load. */
import { getSharedFileUrl } from '@/runtime/files'

interface Mapping {
  origin: string
  /** The origin at the start of an address. */
  start: RegExp
  local: string
}

let mappings: Mapping[] = []

/**
 * Sets where the browser finds each public origin, such as `{ 'https://media.qova.example': '/media' }`. An
 * https origin also covers its sockets (wss), and a "*" stands for any subdomains.
 */
export function setOriginMap(map: Record<string, string>): void {
  const mapping = (origin: string, local: string): Mapping => {
    const pattern = origin.replaceAll('.', '\\.').replace('*', '[\\w.-]+')
    return { origin, start: new RegExp(`^${pattern}(?=[/?#]|$)`, 'i'), local }
  }
  mappings = Object.entries(map).flatMap(([from, to]) => {
    const origin = from.replace(/\/$/, '').toLowerCase()
    const local = to.replace(/\/$/, '')
    return [mapping(origin, local), mapping(origin.replace(/^http/, 'ws'), socketForm(local))]
  })
}

function socketForm(local: string): string {
  const absolute =
    local.startsWith('http') || typeof location === 'undefined' ? local : location.origin + local
  return absolute.replace(/^http/i, 'ws')
}

/**
 * Replaces public addresses by the origin map, and paths of files by addresses from the file store. Any
 * other address is returned as it is.
 */
export function resolveAddress(url: string): string {
  for (const { start, local } of mappings) {
    const origin = start.exec(url)?.[0]
    if (origin) return local + (url.slice(origin.length) || '/')
  }
  return getSharedFileUrl(url) ?? url
}

/** The reverse of `resolveAddress`: returns the public address of a page that the browser has loaded. */
export function publicAddress(loaded: string): string {
  for (const { origin, local } of mappings) {
    if (!local || !origin.startsWith('http')) continue
    const start = new URL(local, location.href).href.replace(/\/$/, '')
    if (!loaded.startsWith(start)) continue
    const rest = loaded.slice(start.length)
    if (/^([/?#]|$)/.test(rest)) return origin + rest
  }
  return loaded
}

/** The origin that a page of this address sees as its own. */
export function loadedOrigin(url: string): string {
  return new URL(resolveAddress(url), location.href).origin
}
