/** Badges: enamel on metal, one motif for each series, a nobler rim with each level. */
const metals = [
  ['#d49a7a', '#6b3a26'],
  ['#eceff4', '#7b8494'],
  ['#fff0c2', '#a97a2a'],
] as const

const motifs = {
  songs: ['#2f7f86', 'M39 66a7 6 0 1 1-4-6V35l26-6v29a7 6 0 1 1-4-6V37l-18 4z'],
  plays: ['#6a4fc4', 'M41 32l26 18-26 18z'],
  days: [
    '#c4553f',
    'M51 27c10 9 16 17 16 26a17 17 0 0 1-34 0c0-6 4-11 8-14 0 4 2 6 5 7-1-7 1-13 5-19z',
  ],
  wave: ['#1d5d9b', 'M28 43h5v14h-5zM37 37h5v26h-5zM47 30h6v40h-6zM58 37h5v26h-5zM67 43h5v14h-5z'],
} as const

export type MedalMotif = keyof typeof motifs
export const isMedalMotif = (name: string): name is MedalMotif => Object.hasOwn(motifs, name)

const blend = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x2="1" y2="1"><stop stop-color="${from}"/>` +
  `<stop offset="1" stop-color="${to}"/></linearGradient>`

/** `level` counts from 1. */
export function drawMedal(motif: MedalMotif, level: number): string {
  const [light, dark] = metals[Math.min(level, metals.length) - 1] ?? metals[0]
  const [enamel, drawing] = motifs[motif]
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="192" height="192" viewBox="0 0 100 100"><defs>' +
    `${blend('a', light, dark)}${blend('b', dark, light)}${blend('c', '#fff', light)}</defs>` +
    '<circle cx="50" cy="50" r="49" fill="url(#a)"/><circle cx="50" cy="50" r="42" fill="url(#b)"/>' +
    `<circle cx="50" cy="50" r="38" fill="${enamel}"/>` +
    '<path fill="#fff" opacity=".14" d="M13 46a38 38 0 0 1 74 0q-37 14-74 0z"/>' +
    `<path fill="url(#c)" d="${drawing}"/></svg>`
  )
}

/** The name of a membership on a sign that is four times as wide as high. */
export function drawMembershipSign(name: string, isRunning: boolean): string {
  const colour = isRunning ? '#e9c98a' : '#95959b'
  return (
    '<svg xmlns="http://www.w3.org/2000/svg" width="320" height="80" viewBox="0 0 80 20">' +
    `<rect width="80" height="20" rx="6" fill="${colour}" fill-opacity=".16"/>` +
    `<path fill="none" stroke="${colour}" stroke-width="1.4" stroke-linejoin="round" ` +
    'd="M9.5 14.5L7.8 6.8l4.4 3 3.3-4.3 3.3 4.3 4.4-3-1.7 7.7z"/>' +
    `<text x="49" y="13.8" text-anchor="middle" fill="${colour}" font-size="10.5" font-weight="600" ` +
    `font-family="system-ui,Roboto,sans-serif">${name}</text></svg>`
  )
}
