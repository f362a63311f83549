/** All motifs for covers. */
import type { Scene } from './scene'
import { scenesLand } from './scenesLand'
import { scenesThings } from './scenesThings'
import { scenesTown } from './scenesTown'

/**
 * If two groups used the same name, the later one would win without an error.
 */
const all = { ...scenesLand, ...scenesTown, ...scenesThings }

/**
 * Grows with the groups, and sceneWords.ts then has to list words for the new motif.
 */
export type SceneName = keyof typeof all
export const scenes: Record<SceneName, Scene> = all
