/** Banners for QOVA's own features: the chart, offers and invitations. */
import { drawCover, type CoverDesign } from './covers'

const languages = ['zh', 'en', 'ja', 'ko', 'ms']

const inAllLanguages = (name: string, scene: CoverDesign['scene']) =>
  languages.map((language, variant) => [`${name}-${language}`, { scene, variant }] as const)

const designs = new Map<string, CoverDesign>([
  ['chart-week', { scene: 'sunrays', variant: 1 }],
  ['ad-moon', { scene: 'lanterns', variant: 0 }],
  ['ad-road', { scene: 'road', variant: 1 }],
  ['ad-tide', { scene: 'tide', variant: 0 }],
  ['ad-tent', { scene: 'tent', variant: 0 }],
  ['invite', { scene: 'balloon', variant: 1 }],
  ...inAllLanguages('chart', 'sunrays'),
  ...inAllLanguages('referral', 'balloon'),
  ['community', { scene: 'tent', variant: 1 }],
])

/** The logo is white, because the app shows it on pictures. */
const logo =
  '<svg xmlns="http://www.w3.org/2000/svg" width="480" height="130" viewBox="0 0 96 26" fill="none" stroke="#f5f5f5" stroke-width="3.2" stroke-linecap="round" stroke-linejoin="round">' +
  '<circle cx="13" cy="13" r="9.5"/><path d="M14 14l8 8"/><circle cx="38" cy="13" r="9.5"/><path d="M53 4l8 18 8-18M75 22l8-18 8 18"/></svg>'

/** Banners that every build of the app includes, whichever server it uses. */
export const houseBanners = [
  'logo',
  'invite',
  'community',
  ...['chart', 'referral'].flatMap((name) => languages.map((language) => `${name}-${language}`)),
]

/** A name with this ending returns only the middle of the banner, three times as wide as high. */
const WIDE = '-wide'

export function drawBanner(name: string): string | undefined {
  if (name === 'logo') return logo
  const square = name.replace(WIDE, '')
  const design = designs.get(square)
  const drawing = design && drawCover([...designs.keys()].indexOf(square), design)
  return name.endsWith(WIDE)
    ? drawing?.replace(
        /width="\d+" height="\d+"/,
        'width="900" height="300" preserveAspectRatio="xMidYMid slice"',
      )
    : drawing
}
