/** Lets one sound play at a time: a song, or a secondary sound such as a preview. */

const exclusiveAudioSources = new Set<() => void>()
let pauseMain = () => {}

/** Registers how the song player is paused when a secondary sound starts. */
export function setMainPlayerPause(pause: () => void): void {
  pauseMain = pause
}

export const pauseMainPlayer = (): void => pauseMain()

/** Registers the pause of a secondary sound. Returns a function that removes it. */
export function registerExclusiveAudio(pause: () => void): () => void {
  exclusiveAudioSources.add(pause)
  return () => void exclusiveAudioSources.delete(pause)
}

/** Call this before a secondary sound starts. It pauses all others. */
export function claimExclusiveAudio(own: () => void): void {
  for (const pause of exclusiveAudioSources) if (pause !== own) pause()
  pauseMainPlayer()
}

/** Call this before a song starts. It pauses all secondary sounds. */
export function pauseOtherAudio(): void {
  for (const pause of exclusiveAudioSources) pause()
}
