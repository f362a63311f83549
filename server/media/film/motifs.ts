/** Which motif is seen while a line is sung. */
import { themeOf } from '../../agent/listen'
import { scenesOfTheme } from '../coverIdeas'
import type { SceneName } from '../scenes'
import { scenesNamed } from '../sceneWords'

/** What a text without a theme may always show. */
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
 * One for each line: what it names, else what the song is about. Neighbours differ, so that a cut is seen.
 * `about` is the song in words: its title, mood and lyrics.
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
