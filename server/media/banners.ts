/** Pictures of what the house itself shows: its chart, its offers, its invitations. */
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

/** Three times as wide as high, for the end of its name: the middle of the picture. */
const WIDE = '-wide'

export function drawBanner(name: string): string | undefined {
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
