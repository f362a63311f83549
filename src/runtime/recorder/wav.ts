const HEADER_BYTES = 44

/** A WAV file of 16-bit mono samples. */
export function createWav(frames: Uint8Array[], sampleRate: number): Blob {
  const length = frames.reduce((sum, frame) => sum + frame.length, 0)
  const header = new DataView(new ArrayBuffer(HEADER_BYTES))
  const text = (at: number, signs: string) =>
    [...signs].forEach((sign, index) => header.setUint8(at + index, sign.charCodeAt(0)))

  text(0, 'RIFF')
  header.setUint32(4, HEADER_BYTES - 8 + length, true)
  text(8, 'WAVEfmt ')
  header.setUint32(16, 16, true) // length of the format part
  header.setUint16(20, 1, true) // PCM
  header.setUint16(22, 1, true) // channels
  header.setUint32(24, sampleRate, true)
  header.setUint32(28, sampleRate * 2, true) // bytes a second
  header.setUint16(32, 2, true) // bytes a sample
  header.setUint16(34, 16, true) // bits a sample
  text(36, 'data')
  header.setUint32(40, length, true)
  return new Blob([header.buffer, ...(frames as BlobPart[])], { type: 'audio/wav' })
}
