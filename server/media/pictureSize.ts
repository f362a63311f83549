import { runFfmpeg } from './ffmpeg'

/** The size of a picture in any format, as people see it: after the rotation that the file asks for. */
export async function pictureSize(picture: Uint8Array): Promise<{ width: number; height: number }> {
  const told = await runFfmpeg({
    args: ['-i', 'picture', '-frames:v', '1', '-vf', 'showinfo', '-f', 'null', '-'],
    inputs: { picture },
    output: 'log.txt',
  })
  const [, width, height] = / s:(\d+)x(\d+)/.exec(new TextDecoder().decode(told)) ?? []
  if (!width) throw new Error('This is no picture')
  return { width: Number(width), height: Number(height) }
}
