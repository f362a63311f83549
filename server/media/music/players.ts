/** Finds out who plays a note. A singer has a sound for each vowel, and a drummer one for each drum. */
import { writeScore, type Note } from './score'
import type { Arrangement } from '../arrangement'
import type { Instrument } from './tones'

export type Player = 'voice' | 'drums' | Exclude<Instrument, `voice${string}`>

/** Tunes with words belong to the voice, even if the style plays them on an instrument. */
export function playerOf({ isSung, pitch, sound }: Note): Player {
  if (isSung) return 'voice'
  return pitch === undefined ? 'drums' : (sound as Player)
}

export const playerNames: Record<Player, string> = {
  voice: 'Vocals',
  drums: 'Drums',
  guitar: 'Guitar',
  nylon: 'Nylon guitar',
  oud: 'Oud',
  piano: 'Piano',
  keys: 'Electric piano',
  organ: 'Organ',
  synth: 'Synth',
  pad: 'Strings',
  bass: 'Bass',
  synthBass: 'Synth bass',
  flute: 'Flute',
  reed: 'Reed',
  bell: 'Bell',
  saw: 'Lead synth',
}

export const playersOf = (arrangement: Arrangement): Player[] => [
  ...new Set(writeScore(arrangement).map(playerOf)),
]
