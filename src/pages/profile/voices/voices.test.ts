/*
 * Checks the rules for voices: clip ranges, picked samples, access, error texts and payment gates.
 * Only the native plugin is replaced, so picking a sample runs through the real chooser, checks
 * and clean-up with files added to the app's own file store. Error cases go through buildApiError
 * to get the shape the app's requests produce. Gate cases start from raw server fields and pass
 * through readVoiceAccess, so they cover its standard values as well. Expected texts are the
 * English ones.
 */
import { describe, expect, it, vi } from 'vitest'
import { fileExists, addFile } from '@/runtime/files'
import { buildApiError } from '@/services/base/apiError'
import { UploadError } from '@/services/upload/uploadTypes'
import { type Clip, firstClip, isClipValid, moveClip, moveEnd, moveStart } from './clipRange'
import {
  formatVoiceDuration,
  pickVoiceSampleFile,
  voiceAudioExtension,
  voiceAudioLimits,
} from './userVoiceAudio'
import { readVoiceAccess } from './voiceAccess'
import { voiceErrorKey, voiceErrorText } from './voiceErrors'
import { findVoiceGate } from './voiceGate'

/**
 * Vitest moves vi.mock above the imports, so the object its factory uses has to be hoisted too.
 */
const chooser = vi.hoisted(() => ({
  chooseFileFromModule: vi.fn(),
  readAudioDurationFromModule: vi.fn(),
}))
vi.mock('@/native', () => ({ getPlugin: () => chooser }))

describe('a clip of a song', () => {
  // In seconds. The clip below is 30 long, which leaves room to hit both the limits on length and
  // the ends of the song.
  const song = { duration: 200, shortest: 10, longest: 180 }
  const clip: Clip = { start: 20, end: 50 }

  // Moving one edge stops where 10 s would remain: a start dragged to 48 halts at 40, as the end
  // is 50. Moving the whole clip keeps its 30 s, so 190 becomes 170 to 200.
  it.each([
    { move: moveStart, to: 48, gives: [40, 50] },
    { move: moveStart, to: -5, gives: [0, 50] },
    { move: moveEnd, to: 22, gives: [20, 30] },
    { move: moveEnd, to: 999, gives: [20, 200] },
    { move: moveClip, to: 190, gives: [170, 200] },
    { move: moveClip, to: -3, gives: [0, 30] },
  ])('stays within its limits when dragged to $to s', ({ move, to, gives: [start, end] }) => {
    expect(move(clip, to, song)).toEqual({ start, end })
  })

  // The first clip takes 30 s, more if the shortest allowed is longer, and never more than the
  // song has. A song of 6 s can't reach the shortest 10, so its clip is invalid.
  it.each([
    { duration: 25, shortest: 10, end: 25, valid: true },
    { duration: 200, shortest: 10, end: 30, valid: true },
    { duration: 200, shortest: 40, end: 40, valid: true },
    { duration: 6, shortest: 10, end: 6, valid: false },
  ])('starts as 0 to $end s for a song of $duration s', ({ duration, shortest, end, valid }) => {
    const bounds = { duration, shortest, longest: 180 }
    expect(firstClip(bounds)).toEqual({ start: 0, end })
    expect(isClipValid(firstClip(bounds), bounds)).toBe(valid)
  })
})

describe('a picked sample', () => {
  // Resolves in both cases: `told` is the sample if it was accepted and the error's message if
  // not.
  const pick = async (name: string, size: number, durationMs: number) => {
    const path = addFile(new Blob(['sound']), name)
    // Marked as a temporary copy, so the app has to delete the file when it refuses the sample.
    chooser.chooseFileFromModule.mockResolvedValue({ path, name, size, temporaryCopy: true })
    chooser.readAudioDurationFromModule.mockReturnValue(durationMs)
    // Lowered from the standard 20 MB to 8 MB, the number the message must then name.
    const limits = { ...voiceAudioLimits, maxFileSizeBytes: 8_388_608 }
    const told = await pickVoiceSampleFile(limits).catch((error: Error) => error.message)
    return { told, isKept: await fileExists(path) }
  }

  // Each sample breaks one rule only. 9,437,184 bytes are 9 MB, and 200,000 ms are written as 3
  // min 20 sec next to the limit.
  it.each([
    { name: 'a.wav', size: 9_437_184, ms: 20_000, says: 'no larger than 8MB' },
    { name: 'a.m4a', size: 1, ms: 20_000, says: 'standard MP3 / WAV file' },
    { name: 'a.mp3', size: 1, ms: 6_000, says: 'shorter than 10 sec (6 sec)' },
    { name: 'a.mp3', size: 1, ms: 200_000, says: 'cannot exceed 3 min (3 min 20 sec)' },
  ])(
    'of $name, $size bytes and $ms ms is refused and deleted',
    async ({ name, size, ms, says }) => {
      const { told, isKept } = await pick(name, size, ms)
      expect(told).toContain(says)
      expect(isKept).toBe(false)
    },
  )

  it('comes with its name, type and length, or is rejected as cancelled if none was picked', async () => {
    // The extension is found despite its capitals, while the name stays as picked. An accepted
    // copy must survive, as it is still to be used.
    expect(await pick('Hum.MP3', 7, 12_000)).toMatchObject({
      told: { name: 'Hum.MP3', extension: 'mp3', durationMs: 12_000 },
      isKept: true,
    })
    // An empty path stands for a user who closed the picker.
    chooser.chooseFileFromModule.mockResolvedValue({ path: '', name: '', size: 0 })
    await expect(pickVoiceSampleFile(voiceAudioLimits)).rejects.toMatchObject({ cancelled: true })
  })

  it('gets its type from its name, and has its length written in words', () => {
    // A query and a hash are cut off before the extension is read, and "wav" without a dot is a
    // name, not an extension.
    const names = ['a.MP3?sig=1#t', 'a.m4a', 'wav', 'b.wav']
    expect(names.map(voiceAudioExtension)).toEqual(['mp3', '', '', 'wav'])
    // 90,400 ms round to 90 s, which makes 1 min 30 sec. NaN is written like 0.
    expect([180_000, 90_400, 0, NaN].map(formatVoiceDuration)).toEqual([
      '3 min',
      '1 min 30 sec',
      '0 sec',
      '0 sec',
    ])
  })
})

describe('an error with voices', () => {
  const fallback = 'profile.voice_manager.rename_failed'
  const refusal = (body: object) => buildApiError({ data: { status: 40000, ...body } })
  const tell = (error: unknown) => voiceErrorText(error, fallback, voiceAudioLimits)

  // "Failed to fetch" holds a word from the hints, yet gives the fallback: no server sent it, so
  // voiceErrorBody leaves it out. The same Chinese text is shown with a code and replaced without
  // one, as the language here isn't Chinese.
  it.each([
    {
      of: refusal({ errorKey: 'USER_VOICE_LIMIT_REACHED', msg: 'Five is all' }),
      says: 'Five is all',
    },
    { of: refusal({ errorKey: 'VOICE_PROVIDER_BUSY' }), says: 'temporarily busy' },
    { of: refusal({ data: { error_code: 'VOICE_MULTIPLE_SPEAKERS' } }), says: 'Multiple voices' },
    { of: refusal({ msg: 'Sample is too short' }), says: 'valid duration' },
    { of: refusal({ errorKey: 'SOMETHING_NEW', msg: '请稍后再试' }), says: '请稍后再试' },
    { of: refusal({ errorKey: 'SOMETHING_NEW', msg: 'Try later' }), says: 'Rename failed' },
    { of: refusal({ msg: '请稍后再试' }), says: 'Rename failed' },
    { of: buildApiError({ errMsg: 'request:fail Failed to fetch' }), says: 'Rename failed' },
    {
      of: new UploadError('No connection', { code: 'UPLOAD_NETWORK_FAILED' }),
      says: 'No connection',
    },
  ])('is shown as "$says"', ({ of, says }) => expect(tell(of)).toContain(says))

  it('has its code read from any of the server’s fields', () => {
    // Hyphens and spaces both become underscores.
    expect(voiceErrorKey(refusal({ data: { error_code: 'need-vip' } }))).toBe('NEED_VIP')
    expect(voiceErrorKey(refusal({ detail: { errorKey: 'insufficient credit' } }))).toBe(
      'INSUFFICIENT_CREDIT',
    )
  })
})

// A missing current level counts as 0, hence NEED_VIP for a required level of 1. The empty record
// shows that gaps in the answer block nobody.
it.each([
  { commerce: { required_tier_level: 1 }, gate: 'NEED_VIP' },
  { commerce: { required_tier_level: 2, current_tier_level: 1 }, gate: 'NEED_TIER_UPGRADE' },
  { commerce: { payable_credit_cost: 60, available_credit: 50 }, gate: 'INSUFFICIENT_CREDIT' },
  { commerce: { can_submit: false, blocked_reason: 'need vip' }, gate: 'NEED_VIP' },
  { commerce: {}, gate: undefined },
])('finds what blocks a user with $commerce: $gate', ({ commerce, gate }) => {
  expect(findVoiceGate(readVoiceAccess({ commerce }).commerce)).toBe(gate)
})
