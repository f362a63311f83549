/*
 * Tests the recorder through its public events with a fake `getUserMedia`, and the WAV header
 * directly. The recorder is shared by the whole module, so it is reset after each test to drop
 * handlers and any running capture.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { getRecorder, resetRecorder } from '.'
import { createWav } from './wav'

afterEach(resetRecorder)

const askForMicrophone = (answer: () => Promise<unknown>) =>
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: answer } })

it('reports a refused microphone as "auth deny permission"', async () => {
  // The browser's refusal is recognised by the error's name alone.
  askForMicrophone(() => Promise.reject(Object.assign(new Error(), { name: 'NotAllowedError' })))
  const failed = new Promise((resolve) => getRecorder().onError(resolve))
  getRecorder().start({ duration: 1000 })
  await expect(failed).resolves.toMatchObject({ errMsg: 'recorder:fail auth deny permission' })
})

it('reports an empty recording and frees the microphone if stopped before recording', async () => {
  const track = { stop: vi.fn<() => void>() }
  let grant: (stream: unknown) => void
  askForMicrophone(() => new Promise((resolve) => (grant = resolve)))
  const stopped = new Promise((resolve) => getRecorder().onStop(resolve))
  getRecorder().start({ duration: 1000 })
  // No audio port exists yet, so stopping closes the capture at once and reports zero frames.
  getRecorder().stop()
  await expect(stopped).resolves.toEqual({ tempFilePath: '', duration: 0, fileSize: 0 })

  // A late grant must still release the microphone: `open` sees that the capture is over and stops
  // the tracks.
  grant!({ getTracks: () => [track] })
  await vi.waitFor(() => expect(track.stop).toHaveBeenCalled())
})

it('writes the right lengths into the header of a WAV file', async () => {
  const bytes = await createWav([new Uint8Array(4), new Uint8Array(2)], 22_050).arrayBuffer()
  const header = new DataView(bytes)
  // 44 header bytes and 6 of samples make 50; the RIFF length leaves out the first 8, giving 42.
  const lengths = [bytes.byteLength, header.getUint32(4, true), header.getUint32(40, true)]
  expect(lengths).toEqual([50, 42, 6])
})
