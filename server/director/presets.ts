/** The app's own sample films, which users can choose as references for new ones. */
import { drawCover } from '../media/covers'
import type { SceneName } from '../media/scenes'
import type { VideoFacts } from '../media/film'
import type { Light } from './film'

/**
 * Holds the sample films as plain data and derives from it their addresses, covers, app records
 * and analysis facts. The films themselves are rendered elsewhere from the same scenes, light and
 * lengths, so a change to a preset affects both the film and the facts reported for it.
 */
export interface Preset {
  id: number
  title: string
  scenes: SceneName[]
  light: Light
  /** Length of each shot, in seconds. */
  lengths: number[]
}

export const presets: readonly Preset[] = [
  {
    id: 1,
    title: 'Last train home',
    scenes: ['train', 'city', 'window', 'stairs'],
    light: 'night',
    lengths: [2, 1, 1, 2, 1, 1, 2],
  },
  {
    id: 2,
    title: 'One cup, one window',
    scenes: ['cup', 'window', 'leaves', 'candle'],
    light: 'dusk',
    lengths: [4, 4, 4],
  },
  {
    id: 3,
    title: 'Down to the sea',
    scenes: ['road', 'dune', 'wave', 'lighthouse'],
    light: 'day',
    lengths: [3, 2, 3, 4],
  },
  {
    id: 4,
    title: 'Everybody’s birthday',
    scenes: ['balloon', 'lanterns', 'fruit', 'candle'],
    light: 'dusk',
    lengths: [1.5, 1.5, 1, 1, 1.5, 1.5, 2],
  },
  {
    id: 5,
    title: 'First snow',
    scenes: ['snow', 'house', 'peaks', 'umbrella'],
    light: 'day',
    lengths: [5, 3, 4],
  },
  {
    id: 6,
    title: 'Radio in the yard',
    scenes: ['radio', 'cactus', 'roof', 'kite'],
    light: 'day',
    lengths: [2, 2, 1, 1, 2, 2],
  },
]

/**
 * Undefined for an unknown id, which callers must handle: choosing such a preset as a source is
 * refused with 404.
 */
export const presetOf = (id: number): Preset | undefined =>
  presets.find((preset) => preset.id === id)

/**
 * mediaBytes recognises films by this folder and reads the id from the file name, so both must
 * change together.
 */
export const presetUrl = ({ id }: Preset, ending: 'mp4' | 'svg'): string =>
  `https://media.qova.example/director/presets/${id}.${ending}`

/**
 * The first scene in the list is the one on the cover, so the order of scenes matters.
 */
export const drawPreset = ({ id, scenes }: Preset): string =>
  drawCover(id, { scene: scenes[0]!, variant: id })

export const presetRecord = (preset: Preset) => ({
  id: preset.id,
  title: preset.title,
  cover_url: presetUrl(preset, 'svg'),
})

const skies: Record<Light, string[]> = {
  day: ['#7fc1ea', '#f3f0df'],
  dusk: ['#4a3a78', '#c9785a'],
  night: ['#0a1030', '#2b3f78'],
}

/** Returns the facts that an analysis of the sample film would find, without making the film. */
export function presetFacts({ light, lengths }: Preset): VideoFacts {
  // Running totals: lengths 4, 4, 4 give ends 4, 8, 12.
  const ends = lengths.map((_, index) =>
    lengths.slice(0, index + 1).reduce((sum, length) => sum + length, 0),
  )
  // The last end is the duration and not a cut, so that example has cuts at 4 and 8 only. Width
  // and height match the 9:16 ratio in which the film is made.
  return {
    duration: ends.at(-1)!,
    width: 480,
    height: 854,
    cuts: ends.slice(0, -1),
    colours: skies[light],
  }
}
