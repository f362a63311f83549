/** The song that the user hears or has just heard, for chats that speak of "this song". */
export interface PlaybackHint {
  song_id: number
  playing: boolean
  updated_at: number
}

let hint: PlaybackHint | undefined

export const getPlaybackHint = (): PlaybackHint | undefined => hint

/** Removes the hint if the song has no valid id. */
export function updatePlaybackHint(songId: number, playing: boolean): void {
  const isKnown = Number.isSafeInteger(songId) && songId > 0
  hint = isKnown ? { song_id: songId, playing, updated_at: Date.now() } : undefined
}
