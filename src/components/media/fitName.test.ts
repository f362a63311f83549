/*
 * Runs `fitName` on lines ten units wide, where each code point counts as one unit, so the
 * expected cuts can be counted by hand: "Straß…" takes 6 and ".mp4" 4, which fills one line
 * exactly.
 */
import { expect, it } from 'vitest'
import { fitName } from './fitName'

it.each([
  [1, 'hum.m4a', 'hum', '.m4a'],
  [1, 'Straßenbahnfahrt.mp4', 'Straß…', '.mp4'],
  [1, 'take.2.final.mp3', 'take.…', '.mp3'],
  [1, 'a name without one', 'a name wi…', ''],
  [1, '.hidden', '.hidden', ''],
  [1, '.hiddenfiles', '.hiddenfi…', ''],
  [1, '🎹🎹🎹🎹🎹🎹🎹🎹.wav', '🎹🎹🎹🎹🎹…', '.wav'],
  [1, 'Ready. This is no extension', 'Ready. Th…', ''],
  [2, 'hum of the bridges.m4a', 'hum of the bridg…', '.m4a'],
  [2, 'Straßenbahnfahrten.mp4', 'Straßenbahnfa…', '.mp4'],
  [2, 'hum for it.m4a', 'hum for it', '.m4a'],
])('on %i lines of ten characters, %s is shown as %s%s', (lines, name, stem, extension) => {
  const room = { lines, width: 10, widthOf: (text: string) => [...text].length }
  expect(fitName(name, room)).toEqual({ stem, extension })
})
