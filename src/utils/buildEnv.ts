/** The addresses and switches that the app was built with. */

const settings = import.meta.env as Record<string, string | undefined>

function origin(name: string, standard: string): string {
  return (settings[name] || standard).replace(/\/+$/, '')
}

const list = (name: string, standard: string) => (settings[name] || standard).split(',')

const apiOrigin = origin('VITE_API_ORIGIN', 'https://api.qova.example')
const siteOrigin = origin('VITE_H5_ORIGIN', 'https://www.qova.example')

export const buildEnv = {
  API_BASE_URL: apiOrigin,
  /** The agent's server. Default: the same as the API's. */
  AGENT_API_URL: origin('VITE_AGENT_ORIGIN', apiOrigin),
  H5_BASE_URL: siteOrigin,
  LOG_BASE_URL: origin('VITE_LOG_ORIGIN', apiOrigin),
  /** Badges and other pictures that the app names by their path. */
  MEDIA_URL: origin('VITE_MEDIA_ORIGIN', 'https://media.qova.example'),
  /** Hosts of the app's own files, apart from the object store. They can make still pictures of videos. */
  MEDIA_HOSTS: list('VITE_MEDIA_HOSTS', 'media.qova.example'),
  /** The object store's domain. A bucket's address has the bucket's name in front of it. */
  STORE_DOMAIN: settings.VITE_STORE_DOMAIN || 'store.qova.example',
  /** Web domains of the platforms whose videos can be imported by their links. */
  VIDEO_LINK_DOMAINS: list('VITE_VIDEO_LINK_DOMAINS', 'douyin.com,kuaishou.com'),
  /** QOVA's own pictures, which are part of every build. */
  BANNER_URL: origin('VITE_BANNER_ORIGIN', `${siteOrigin}/banners`),
  /** A service with blurred pictures that replace missing covers: `/seed/<text>/<width>/<height>`. */
  PLACEHOLDER_URL: origin('VITE_PLACEHOLDER_ORIGIN', 'https://media.qova.example/placeholders'),
  /** "minimax=https://…,getui=https://…": the partners' own privacy policies. */
  PARTNER_POLICIES: settings.VITE_PARTNER_POLICIES ?? '',
  /** The mini program that shared cards open in WeChat. Empty until there is one. */
  WECHAT_MINI_PROGRAM_ID: settings.VITE_WECHAT_MINI_PROGRAM_ID ?? '',
  /** The app's number in the App Store. Empty until there is one. */
  APP_STORE_ID: settings.VITE_APP_STORE_ID ?? '',
  /** The mini program that sells renewing plans. */
  MINI_PROGRAM_ID: settings.VITE_MINI_PROGRAM_ID || 'gh_sample',
  /** The stores' pages for cancelling subscriptions. */
  APPLE_SUBSCRIPTIONS_URL: `${origin('VITE_APPLE_STORE_ORIGIN', 'https://apps.apple.com')}/account/subscriptions`,
  GOOGLE_SUBSCRIPTIONS_URL: `${origin('VITE_GOOGLE_STORE_ORIGIN', 'https://play.google.com')}/store/account/subscriptions`,
  /** "true" or "false". If it is unset, the app's version code decides. */
  REQUEST_SIGNING_ENABLED: settings.VITE_REQUEST_SIGNING_ENABLED,
}
