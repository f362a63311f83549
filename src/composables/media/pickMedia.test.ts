// @vitest-environment jsdom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { type PermissionState, setDeviceProfile } from '@/runtime/device'
import { questions, toast } from '@/runtime/feedback/messages'
import { resetRuntime } from '@/runtime/testing'
import { type Plugins, replacePlugin } from '@/native'
import { addFile, fileExists } from '@/runtime/files'
import { pickFiles } from './pickFiles'
import { chooseImageWithPurpose } from './pickMedia'

beforeEach(() => {
  resetRuntime()
  // No file dialog exists here, so a click on the input answers itself with `cancel`. Each pick
  // that gets as far as the input therefore ends as cancelled. A plain function is needed because
  // `this` is the input.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    this.dispatchEvent(new Event('cancel'))
  })
})

/** Returns the explanation's text, if there is one, and answers it. */
async function pickAndAnswer(confirms: boolean): Promise<string | undefined> {
  // Turning the rejection into a value keeps it from being reported as unhandled while the test is
  // still looking for the question.
  const pick = chooseImageWithPurpose('uploadImage').catch((error: unknown) => error)
  // A timer runs after the pending promises, which gives the permission checks time to finish and
  // the modal time to appear.
  await new Promise((resolve) => setTimeout(resolve))
  const question = questions.at(-1)
  if (question?.kind !== 'modal') {
    await pick
    return undefined
  }
  question.answer(confirms ? '' : undefined)
  // Both answers end as cancelled: declining does so before the picker opens, and agreeing does so
  // through the input's `cancel` event.
  expect(await pick).toMatchObject({ cancelled: true })
  return question.options.content
}

describe('a picker', () => {
  it('explains its permissions on Android until the user has agreed once', async () => {
    setDeviceProfile({ os: 'android' })
    const opened = HTMLInputElement.prototype.click
    const text = await pickAndAnswer(false)
    expect(text?.split('\n')).toEqual([
      'Required permissions: Photos and storage, Camera',
      'Feature: Upload an image',
      'Photo and storage access lets you select photos on your device.',
      'Camera access lets you take photos.',
      'Purpose: Upload the image you choose for submission or content generation on this page.',
    ])
    // Declining must neither open the picker nor be remembered, which is why the next call shows
    // the same text again.
    expect(opened).not.toHaveBeenCalled()
    expect(await pickAndAnswer(true)).toBe(text)
    expect(await pickAndAnswer(true)).toBeUndefined()
    // The two clicks come from the pick that was agreed to and from the one after it, which asked
    // nothing.
    expect(opened).toHaveBeenCalledTimes(2)
  })

  // `READ_EXTERNAL_STORAGE` is left out on purpose of the case: one permission of the `image`
  // group is enough.
  const granted: Record<string, PermissionState> = {
    'android.permission.CAMERA': 'granted',
    'android.permission.READ_MEDIA_IMAGES': 'granted',
  }
  it.each([
    { os: 'ios' as const, permissions: {} },
    { os: 'android' as const, permissions: granted },
  ])('explains nothing on $os with the permissions $permissions', async (phone) => {
    setDeviceProfile(phone)
    expect(await pickAndAnswer(true)).toBeUndefined()
  })

  it('asks for another tap if the last one was too long ago', async () => {
    setDeviceProfile({ os: 'ios' })
    // `isActive: false` stands for a tap that is too old for the browser to open a file dialog, so
    // a modal has to collect a new one.
    vi.stubGlobal('navigator', { ...navigator, userActivation: { isActive: false } })
    const pick = chooseImageWithPurpose('uploadImage')
    await vi.waitFor(() => expect(questions.at(-1)?.kind).toBe('modal'))
    questions.at(-1)!.answer(undefined as never)
    await expect(pick).rejects.toMatchObject({ cancelled: true })
  })
})

// The sizes lie just above the limits: 20 MB is at most 20,971,520 bytes, and the score has
// 21,000,000. The last two rows show that 600 seconds are accepted and 601 are not.
it.each([
  { type: 'file', name: 'score.docx', told: 'Supported formats: PDF, MIDI, and MusicXML.' },
  { type: 'file', name: 'score.pdf', size: 21e6, told: 'Document upload size limit: 20MB.' },
  { type: 'audio', name: 'clip.mkv', told: 'Choose an audio file.' },
  { type: 'audio', name: 'song.FLAC', size: 11e6, told: 'Audio upload size limit: 10MB.' },
  { type: 'audio', name: 'talk.mp3', duration: 601, told: /must be 10 minutes or shorter/ },
  { type: 'audio', name: 'song.FLAC', duration: 600, told: undefined },
] as const)('$name picked as $type shows: $told', async ({ type, name, told, ...facts }) => {
  setDeviceProfile({ os: 'ios' })
  // The rows have different fields. Spreading them over undefined values gives both names a type,
  // and then the defaults apply to rows that lack them.
  const { size = 1000, duration = 0 } = { size: undefined, duration: undefined, ...facts }
  // A real file is stored so that its deletion can be checked afterwards.
  const path = addFile(new Blob(['x']), name)
  const chosen = { path, name, size, duration: duration * 1000, temporaryCopy: true }
  const plugin = {
    chooseFileFromModule: async () => chosen,
    // The plugin reports no length of its own, so the row's duration decides.
    readAudioDurationFromModule: () => 0,
  }
  const putBack = replacePlugin(
    'srFileChoose',
    plugin as Partial<Plugins['srFileChoose']> as Plugins['srFileChoose'],
  )
  const picked = await pickFiles(type)
  // The plugin is restored before the expectations, so a failing one doesn't leave the replacement
  // to the next row.
  putBack()
  expect(picked).toHaveLength(told ? 0 : 1)
  // A refused file's temporary copy must be gone, while an accepted one is still needed for the
  // upload.
  expect(await fileExists(path)).toBe(!told)
  if (told) expect(toast.value?.text).toMatch(told)
})
