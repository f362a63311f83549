import { buildEnv } from './buildEnv'

/** Returns a still picture of one of the app's own videos. Others have none. */
export function videoPosterUrl(url: string): string | undefined {
  const [, host = ''] = /^https:\/\/([^/:?#]+)(?::\d+)?(?:[/?#]|$)/i.exec(url) ?? []
  const name = host.toLowerCase()
  const isOwn = [...buildEnv.MEDIA_HOSTS, buildEnv.STORE_DOMAIN].includes(name)
  if (!isOwn && !name.endsWith(`.${buildEnv.STORE_DOMAIN}`)) return undefined
  const [, address = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(url)!
  const joint = address.includes('?') ? '&' : '?'
  return `${address}${joint}ci-process=snapshot&time=1&format=jpg${fragment}`
}
