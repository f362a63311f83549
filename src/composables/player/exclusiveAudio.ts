/** Lets one sound play at a time: the songs, or a preview beside them. */

const exclusiveAudioSources = new Set<() => void>()
let pauseMain = () => {}

/** Registers the song player, which other sounds also pause. */
export function setMainPlayerPause(pause: () => void): void {
  pauseMain = pause
}

export const pauseMainPlayer = (): void => pauseMain()

/** Adds the pause of a secondary sound; returns "take it out". */
export function registerExclusiveAudio(pause: () => void): () => void {
  exclusiveAudioSources.add(pause)
  return () => void exclusiveAudioSources.delete(pause)
}

/** A secondary sound is about to start: everything but it falls silent. */
export function claimExclusiveAudio(own: () => void): void {
  for (const pause of exclusiveAudioSources) if (pause !== own) pause()
  pauseMainPlayer()
}

/** A song is about to start. */
export function pauseOtherAudio(): void {
  for (const pause of exclusiveAudioSources) pause()
}
