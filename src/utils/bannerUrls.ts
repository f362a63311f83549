/** The house's own pictures, in the languages that they are drawn in. */
import { buildEnv } from './buildEnv'

const languageOf = (locale: string) => locale.trim().toLowerCase().split(/[-_]/)[0]!

const bannerUrl = (name: string, language: string) =>
  `${buildEnv.BANNER_URL}/${name}-${language}.svg`

function inLanguage(name: string, locale: string, drawn: string[]): string {
  const language = languageOf(locale)
  return bannerUrl(name, drawn.includes(language) ? language : 'en')
}

/** The English one takes the place of one that could not be loaded. */
export function getReferralBannerUrl(locale: string, failed: readonly string[] = []): string {
  const url = inLanguage('referral', locale, ['zh', 'ja', 'ko', 'ms'])
  return failed.includes(url) ? bannerUrl('referral', 'en') : url
}

export const getChartBannerUrl = (locale: string): string =>
  inLanguage('chart', locale, ['zh', 'ja', 'ko'])

/** White, on a clear ground. */
export const brandLogoUrl = `${buildEnv.BANNER_URL}/logo.svg`
