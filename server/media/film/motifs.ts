/** Chooses the motif for each sung line. */
import { themeOf } from '../../agent/listen'
import { scenesOfTheme } from '../coverIdeas'
import type { SceneName } from '../scenes'
import { scenesNamed } from '../sceneWords'

/** Motifs that fit any text. */
const anywhere: SceneName[] = [
  'hills',
  'window',
  'road',
  'tide',
  'city',
  'sunrays',
  'leaves',
  'kite',
]

/**
 * A motif for each line: one that the line names, else one that fits the song. Neighbours differ, so that cuts are
 * visible. `about` holds the song's title, mood and lyrics.
 */
export function motifsOf(lines: readonly string[], about: string): SceneName[] {
  const theme = themeOf(about)
  const mood = [
    ...new Set([...scenesNamed(about), ...(theme ? scenesOfTheme[theme] : []), ...anywhere]),
  ]
  const named = lines.map(scenesNamed)
  const uses = new Map<SceneName, number>()
  const usesOf = (scene: SceneName) => uses.get(scene) ?? 0
  let last: SceneName | undefined
  return named.map((own, index) => {
    const next = named[index + 1]?.[0]
    const others = mood
      .filter((scene) => scene !== next)
      .toSorted((one, other) => usesOf(one) - usesOf(other))
    const scene = [...own, ...others].find((wanted) => wanted !== last)!
    uses.set(scene, usesOf(scene) + 1)
    last = scene
    return scene
  })
}
