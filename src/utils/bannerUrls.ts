/** QOVA's own pictures, each in the languages for which it was drawn. */
import { buildEnv } from './buildEnv'

const languageOf = (locale: string) => locale.trim().toLowerCase().split(/[-_]/)[0]!

const bannerUrl = (name: string, language: string) =>
  `${buildEnv.BANNER_URL}/${name}-${language}.svg`

function inLanguage(name: string, locale: string, drawn: string[]): string {
  const language = languageOf(locale)
  return bannerUrl(name, drawn.includes(language) ? language : 'en')
}

/** Returns the English picture if the translated one is among those that have `failed` to load. */
export function getReferralBannerUrl(locale: string, failed: readonly string[] = []): string {
  const url = inLanguage('referral', locale, ['zh', 'ja', 'ko', 'ms'])
  return failed.includes(url) ? bannerUrl('referral', 'en') : url
}

export const getChartBannerUrl = (locale: string): string =>
  inLanguage('chart', locale, ['zh', 'ja', 'ko'])

/** White, on a transparent background. */
export const brandLogoUrl = `${buildEnv.BANNER_URL}/logo.svg`
