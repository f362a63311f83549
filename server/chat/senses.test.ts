/*
 * Checks what is learned from pictures and recordings, using media made on the spot: shapes drawn
 * as PNG, a few bytes of a photo's header, and sine tones joined by ffmpeg. The expected values
 * follow from what each test puts in, so no sample files are needed.
 */
import { expect, it } from 'vitest'
import { runFfmpeg } from '../media/ffmpeg'
import { lookAt, takenAt } from '../media/pictureLook'
import { pngOf } from '../media/png'
import { hearTune } from '../media/tune'

const picture = (shapes: string) =>
  pngOf(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48">${shapes}</svg>`)

it('finds the colours of a picture, and where they are', async () => {
  // The white circle is expected as light from the right, not as a third colour.
  const beach = `<path fill="#2a62b8" d="M0 0h48v24H0z"/><path fill="#7a4a1c" d="M0 24h48v24H0z"/>
    <circle fill="#fff" cx="40" cy="8" r="5"/>`
  expect(await lookAt(await picture(beach))).toEqual({
    colours: ['brown', 'blue'],
    halves: { above: 'blue', below: 'brown' },
    light: 'right',
  })
  const leaf = '<path fill="#2f9e44" d="M0 0h48v48H0z"/>'
  expect(await lookAt(await picture(leaf))).toEqual({ colours: ['green'] })
})

it('reads the month and hour of a photo from its metadata, if it has any', () => {
  // In latin1 each character becomes one byte. UTF-8 would turn `\xff` into two and spoil the
  // header.
  const head = Buffer.from('\xff\xd8\xff\xe1Exif\0\0MM 2024:07:12 20:15:03\0', 'latin1')
  expect(takenAt(head)).toEqual({ month: 7, hour: 20 })
  expect(takenAt(Buffer.from('nothing'))).toBeUndefined()
})

it.each([
  { tones: [220, 262, 330], heard: { notes: 3, ends: 'higher', isLow: false } },
  { tones: [196, 147], heard: { notes: 2, ends: 'lower', isLow: true } },
  { tones: [0], heard: { notes: 0, ends: 'home' } },
])('hears $heard.notes notes in $tones', async ({ tones, heard }) => {
  const inputs = tones.flatMap((tone) => ['-f', 'lavfi', '-i', `sine=${tone || 1}:d=1`])
  // Tone 0 means silence: its input is a 1 Hz sine, muted here by volume 0.
  const joined = `concat=n=${tones.length}:v=0:a=1,volume=${tones[0] ? 4 : 0}`
  const args = [...inputs, '-filter_complex', joined, '-f', 'wav', 'hum.wav']
  const hum = await runFfmpeg({ args, output: 'hum.wav' })
  expect(await hearTune(hum)).toMatchObject({ seconds: tones.length, ...heard })
})
