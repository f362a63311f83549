/** Tests the band's notes as a MIDI file, and the sung melody as sheet music with words. */
import { expect, it } from 'vitest'
import { createWorld } from '../../world/world'
import { barParts, melodyOf } from './melody'
import { midiOf } from './midi'
import { playerOf } from './players'
import { writeScore } from './score'

const songs = [...createWorld(0).songs.values()]
const sung = songs.filter(({ arrangement }) => arrangement.lines.length > 0)

/** Each struck key and its time, in ticks. */
function struckKeys(file: Uint8Array): [at: number, key: number][] {
  const struck: [number, number][] = []
  let place = 22 // after the headers of the file and of its only track
  const next = () => file[place++]!
  const variable = () => {
    let value = 0
    // Starting with 128 makes the loop read at least one byte. Each byte adds 7 bits, and its
    // highest bit says that another follows: 0x81 0x48 gives 1 * 128 + 72 = 200.
    for (let byte = 128; byte & 128;) value = (value << 7) | ((byte = next()) & 127)
    return value
  }
  for (let at = variable(); ; at += variable()) {
    const kind = next()
    if (kind === 0xff) {
      // The end of the track is the only way out of the loop.
      if (next() === 0x2f) return struck
      // The length needs a line of its own: `place += variable()` would take the old `place`
      // before the bytes of the length are read, and then lose that move.
      const length = variable()
      place += length
    } else if ((kind & 0xf0) === 0xc0) next()
    else {
      const key = next()
      // A strength of 0 means that the key is released, so it is not counted.
      if (next() > 0) struck.push([at, key])
    }
  }
}

it('writes every note of a player into the MIDI file, at the right time', () => {
  const { arrangement } = sung[0]!
  const notes = writeScore(arrangement).filter((note) => playerOf(note) === 'bass')
  const beat = 60 / arrangement.tempo
  // A beat has 480 ticks. At a tempo of 120 a beat lasts 0.5 seconds, so a note at 1.25 seconds
  // belongs at tick 1200.
  const expected = notes.map(({ at, pitch }) => [Math.round((at / beat) * 480), pitch])
  expect(struckKeys(midiOf(arrangement, 'bass', notes))).toEqual(expected)
})

it('fills every bar of the sheet music, and leaves out no word', () => {
  for (const { arrangement, title } of sung) {
    const melody = melodyOf(arrangement)
    for (let bar = 0; bar < melody.bars; bar++) {
      const length = barParts(melody, bar).reduce((sum, part) => sum + part.length, 0)
      expect(length, `${title}, bar ${bar}`).toBe(melody.barLength)
    }
    const words = arrangement.lines.map(({ text }) => text).join('')
    const written = melody.notes.map(({ syllable }) => syllable).join('')
    // Spaces are left out on both sides, because only the letters and their order have to match.
    expect(written.replace(/\s/g, '')).toBe(words.replace(/\s/g, ''))
    expect(melody.notes.every(({ pitch }) => pitch > 50 && pitch < 90)).toBe(true)
  }
})
