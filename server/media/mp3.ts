/** Recordings as MP3 files. Each takes some seconds, so they are made when first requested. */
import type { Arrangement } from './arrangement'
import { runFfmpeg } from './ffmpeg'
import { keptLately } from './keptLately'
import type { Part } from './music/mix'
import { recordingName, recordingOf } from './recording'

/**
 * Holds promises instead of finished bytes, so an entry can exist while its file is still being
 * encoded.
 */
const files = keptLately<Promise<Uint8Array>>(40)

async function encode(arrangement: Arrangement, part: Part): Promise<Uint8Array> {
  const sound = await recordingOf(arrangement, part).whole()
  // A single player is mixed down to one channel, for which 96 kbit/s are enough. The full song
  // and the band keep the recording's channels and get 160.
  const isOnePlayer = part !== 'all' && part !== 'band'
  const quality = isOnePlayer ? ['-ac', '1', '-b:a', '96k'] : ['-b:a', '160k']
  return runFfmpeg({
    args: ['-i', 'sound.wav', '-compression_level', '9', ...quality, 'song.mp3'],
    inputs: { 'sound.wav': sound },
    output: 'song.mp3',
  })
}

export const mp3Of = (arrangement: Arrangement, part: Part = 'all'): Promise<Uint8Array> =>
  files(recordingName(arrangement, part), () => encode(arrangement, part))
