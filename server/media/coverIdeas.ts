/** Suggests covers: motifs and colours that match a text. */
import { themeOf } from '../agent/listen'
import type { Theme } from '../agent/types'
import { hashText, randomFrom } from '../random'
import { type CoverDesign, coverColorOf } from './covers'
import { type SceneName, scenes } from './scenes'
import { scenesNamed } from './sceneWords'

/**
 * The order within a list carries no weight in `coverIdeas`, which shuffles it. The `Record` type
 * demands an entry for every theme.
 */
export const scenesOfTheme: Record<Theme, SceneName[]> = {
  love: ['candle', 'lanterns', 'tide', 'cup'],
  home: ['house', 'window', 'roof', 'fruit'],
  friends: ['tent', 'lanterns', 'road', 'radio'],
  little: ['kite', 'balloon', 'fish', 'planet'],
  pet: ['cat', 'fish', 'leaves', 'window'],
  leaving: ['plane', 'train', 'boat', 'road'],
  road: ['road', 'hills', 'sunrays', 'dune'],
  apart: ['plane', 'lighthouse', 'window', 'thread'],
  missing: ['lighthouse', 'umbrella', 'leaf', 'snow'],
  party: ['city', 'record', 'balloon', 'keys'],
  work: ['city', 'stairs', 'cup', 'train'],
  night: ['city', 'eclipse', 'candle', 'planet'],
  brave: ['peaks', 'wave', 'sunrays', 'kite'],
  birthday: ['balloon', 'candle', 'lanterns', 'cup'],
  wedding: ['lanterns', 'candle', 'boat', 'tide'],
  anniversary: ['candle', 'record', 'tide', 'cup'],
  lullaby: ['planet', 'window', 'snow', 'leaf'],
  graduation: ['kite', 'sunrays', 'stairs', 'road'],
  retirement: ['boat', 'fruit', 'hills', 'radio'],
  petGone: ['leaf', 'window', 'candle', 'hills'],
  sorry: ['umbrella', 'thread', 'window', 'candle'],
  thanks: ['fruit', 'sunrays', 'cup', 'house'],
  comfort: ['umbrella', 'lighthouse', 'cup', 'candle'],
  team: ['peaks', 'wave', 'kite', 'sunrays'],
  hometown: ['roof', 'hills', 'house', 'train'],
  feast: ['lanterns', 'balloon', 'house', 'snow'],
}

/** Positions of colours on the colour wheel, in degrees. */
const hues: [RegExp, number][] = [
  [/\bred\b|红/i, 5],
  [/orange|warm|sunset|summer|橙|暖/i, 25],
  [/yellow|gold|黄|金/i, 45],
  [/green|绿/i, 125],
  [/teal|turquoise|青/i, 175],
  [/blue|cold|night|sea|蓝|夜|海/i, 215],
  [/purple|violet|dream|紫|梦/i, 265],
  [/pink|rose|粉/i, 335],
]

/**
 * Expects "#rrggbb" and returns degrees from -180 to 180, so pure blue gives -120 rather than 240.
 * Greys have no hue and come out as 0, the same as red.
 */
function hueOf(colour: string): number {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(colour.slice(at, at + 2), 16))
  return (Math.atan2(Math.sqrt(3) * (green! - blue!), 2 * red! - green! - blue!) * 180) / Math.PI
}

/**
 * The shorter way round the wheel, which also copes with negative hues: -120 and 215 differ by
 * 335, so they are 25 degrees apart.
 */
const apart = (one: number, other: number) => {
  const turn = Math.abs(one - other) % 360
  return Math.min(turn, 360 - turn)
}

/** The colour scheme closest to the colour in the text. Without one, any scheme. */
function variantFor(scene: SceneName, text: string, seed: string, worn: CoverDesign): number {
  // Leaves out the scheme that the song wears now. `worn.variant` may exceed the number of
  // schemes, so it is wrapped first: 5 of 3 schemes means scheme 2. A motif needs at least two
  // schemes, or none would remain here.
  const variants = [...scenes[scene].schemes.keys()].filter(
    (variant, _, all) => scene !== worn.scene || variant !== worn.variant % all.length,
  )
  // The first matching row of `hues` wins, so "warm blue" counts as warm, at 25 degrees.
  const wanted = hues.find(([words]) => words.test(text))?.[1]
  // Hashing the seed with the motif repeats the same choice for the same request, yet lets each
  // motif land on a different scheme.
  if (wanted === undefined) return variants[hashText(seed + scene) % variants.length]!
  const distance = (variant: number) => apart(hueOf(coverColorOf({ scene, variant })), wanted)
  return variants.toSorted((one, other) => distance(one) - distance(other))[0]!
}

/**
 * Suggests `count` covers with different motifs: first those that the text names, then those of its theme. The motif of
 * the song's current cover (`worn`) gets other colours.
 */
export function coverIdeas(
  text: string,
  { count, seed, worn }: { count: number; seed: string; worn: CoverDesign },
): CoverDesign[] {
  // One random sequence serves both shuffles below, so their order is part of the result: swapping
  // them would change the suggestions for a given seed.
  const random = randomFrom(seed)
  const mixed = <T>(items: readonly T[]) =>
    items
      .map((item) => ({ item, place: random() }))
      .toSorted((one, other) => one.place - other.place)
      .map(({ item }) => item)
  const all = Object.keys(scenes) as SceneName[]
  const theme = themeOf(text)
  // All motifs come last as a reserve, for texts that name nothing and have no theme.
  const motifs = [...scenesNamed(text), ...mixed(theme ? scenesOfTheme[theme] : []), ...mixed(all)]
  // The set keeps the first appearance of a motif, so one that the text names stays in front
  // although it returns in the later lists. If `count` exceeds the number of motifs, fewer covers
  // come back.
  return [...new Set(motifs)]
    .slice(0, count)
    .map((scene) => ({ scene, variant: variantFor(scene, text, seed, worn) }))
}
