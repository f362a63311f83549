import { runFfmpeg } from './ffmpeg'

const RATE = 8000

/** The length of a sound, or of a video's sound, in seconds. */
export async function soundLength(sound: Uint8Array): Promise<number> {
  const samples = await runFfmpeg({
    args: ['-i', 'sound', '-vn', '-ac', '1', '-ar', String(RATE), '-f', 'u8', 'samples'],
    inputs: { sound },
    output: 'samples',
  })
  return samples.length / RATE
}
