/*
 * Encodes three tiny shots with FFmpeg, joins them with a song and repaints part of the film,
 * reading the results back to compare length, cuts and sound. A second test needs no video: it
 * checks which motifs are chosen for lines in English, Chinese and Arabic.
 */
import { expect, it } from 'vitest'
import type { FilmShot } from '../../director/film'
import { arrange } from '../arrangement'
import { soundLength } from '../soundLength'
import { encodeShot, joinShots, readVideo, repaint } from '.'
import { motifsOf } from './motifs'

/**
 * Without stanzas, `arrange` fills in a stock order of sections, so the song has music but no
 * lines.
 */
const song = { arrangement: arrange('film', 'folk', []) }
const person = {
  ground: '#888',
  skin: '#e8b48f',
  hair: '#3a2318',
  cut: 'bob',
  cloth: '#d9694a',
} as const
const small = { ratio: '9:16', isSmall: true } as const

/**
 * Each shot starts where the one before it ends. Together they cover a sideways move and both
 * zooms, with and without a person.
 */
const shots: FilmShot[] = [
  { start: 0, end: 0.72, scene: 'city', light: 'night', move: 'left', person },
  { start: 0.72, end: 1.49, scene: 'house', light: 'night', move: 'closer' },
  { start: 1.49, end: 2.2, scene: 'dune', light: 'dusk', move: 'away', person },
]

it('joins shots into a film with the song’s sound, and keeps cuts and sound when it repaints the film', async () => {
  const encoded = await Promise.all(shots.map((shot) => encodeShot(shot, small)))
  const film = await joinShots(encoded, { song, start: 10, end: 12.2 })
  const facts = await readVideo(film)
  expect(facts).toMatchObject({ width: 240, height: 428 })
  expect(facts.duration).toBeCloseTo(2.2, 1)
  expect(facts.cuts).toHaveLength(2)
  for (const [index, cut] of facts.cuts.entries()) {
    // Cuts fall on whole frames, so they can miss the planned time slightly.
    expect(Math.abs(cut - shots[index + 1]!.start)).toBeLessThan(0.05)
  }
  expect(await soundLength(film)).toBeCloseTo(2.2, 1)

  // Runs past the end of the video, which then starts again.
  const painted = await repaint(film, { person, start: 1.5, end: 3, ...small })
  const remade = await joinShots([painted], { video: film, start: 0, end: 1.5 })
  const { duration, cuts } = await readVideo(remade)
  expect(duration).toBeCloseTo(1.5, 1)
  // The film lasts 2.2 seconds and repainting starts at 1.5, so it runs out after 0.7 seconds, and
  // the jump back to its beginning shows as a cut.
  expect(cuts[0]).toBeCloseTo(0.7, 1)
  expect(await soundLength(remade)).toBeCloseTo(1.5, 1)
})

it.each([
  [
    ['Tin roof, tin roof, hold the heat', 'One drop, then two'],
    ['roof', 'umbrella'],
  ],
  [
    ['外婆的收音机', '锅里煮着一朵桂花'],
    ['radio', 'cup'],
  ],
  [
    ['فنجانها فيه طريق', 'والقطّ يحرس الميزان'],
    ['cup', 'cat'],
  ],
])('chooses motifs that the lines %j name', (lines, motifs) => {
  // The order counts too: the motifs follow the lines that name them.
  expect(motifsOf(lines, lines.join(' '))).toEqual(motifs)
})
