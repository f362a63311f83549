import { buildEnv } from './buildEnv'

/** A still picture of a video among the app's own files; nobody makes one of others. */
export function videoPosterUrl(url: string): string | undefined {
  const [, host = ''] = /^https:\/\/([^/:?#]+)(?::\d+)?(?:[/?#]|$)/i.exec(url) ?? []
  const name = host.toLowerCase()
  const isOwn = [...buildEnv.MEDIA_HOSTS, buildEnv.STORE_DOMAIN].includes(name)
  if (!isOwn && !name.endsWith(`.${buildEnv.STORE_DOMAIN}`)) return undefined
  const [, address = '', fragment = ''] = /^([^#]*)(.*)$/s.exec(url)!
  const joint = address.includes('?') ? '&' : '?'
  return `${address}${joint}ci-process=snapshot&time=1&format=jpg${fragment}`
}
