/** The creation of a voice: its sample, its name, and the one request that is paid for. */
import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { removeLocalFile } from '@/composables/media/processing/workFiles'
import { renewSession } from '@/composables/renewSession'
import { useAction } from '@/composables/useAction'
import type { useAudioPreview } from '@/composables/player/useAudioPreview'
import { onLogout } from '@/composables/useAuth'
import { type PlainMessageKey, currentLocale, translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { isUnanswered } from '@/services/base/refusal'
import { unwrapLoosely } from '@/services/base/unwrap'
import { uploadFile } from '@/services/uploadService'
import {
  type UserVoice,
  type UserVoiceCreateRequest,
  userVoicesApi,
  type VoiceSource,
  type VoiceSourceSong,
} from '@/services/userVoicesApi'
import { latestOnly } from '@/utils/latestOnly'
import { randomText } from '@/utils/randomText'
import {
  checkSampleDuration,
  LONGEST_VOICE_NAME,
  pickVoiceSampleFile,
  type VoiceSample,
} from './userVoiceAudio'
import { voiceErrorKey } from './voiceErrors'
import { asGateKey, findVoiceGate, showVoiceGate } from './voiceGate'
import { useSongClip } from './useSongClip'
import type { VoiceAccessState } from './useVoiceAccess'
import { useVoiceRecorder } from './useVoiceRecorder'

const READY_FOR = 1_500
const FAILED_FOR = 2_400

/**
 * A song has no entry among the samples, as `useSongClip` holds its state.
 */
type SampleSource = Exclude<VoiceSource, 'song'>

const newRequestId = () => `voice_${Date.now()}_${randomText(8)}`
/**
 * Blank text gives the default name. Spreading the string splits it by code points, so the cut
 * can't leave half of an emoji's surrogate pair at the end.
 */
const nameOf = (text: string) =>
  [...(text.trim() || translate('profile.voice_manager.new_voice_name'))]
    .slice(0, LONGEST_VOICE_NAME)
    .join('')

const outcomes = {
  succeeded: ['profile.voice_manager.the_sound_is_ready', READY_FOR],
  failed: ['profile.voice_manager.this_time_it_was_unsuccessful_and', FAILED_FOR],
  processing: ['profile.voice_manager.the_sample_has_been_submitted_and', READY_FOR],
} as const

export type VoiceCreationState = ReturnType<typeof useVoiceCreation>

export function useVoiceCreation(
  access: VoiceAccessState,
  preview: ReturnType<typeof useAudioPreview>,
  { created, refused }: { created(voice?: UserVoice): void; refused(): void },
) {
  const source = ref<VoiceSource>('record')
  const name = ref('')
  const error = ref('')
  const samples = reactive<Partial<Record<SampleSource, VoiceSample>>>({})
  const stage = ref<'idle' | 'checking' | 'submitting'>('idle')
  const progress = ref(0)
  const clip = useSongClip(() => access.access.value.limits)
  const begin = latestOnly()
  // Stays the same when a submit is repeated after most failures, so that both attempts carry one
  // id. `clear` replaces it for the next voice, and so does the one failure key that `submit`
  // checks for.
  let requestId = newRequestId()

  const fail = (text: string) => void (error.value = text)
  // Shows nothing if the user cancelled, or if `renewSession` has dealt with the failure.
  const failWith = (failure: unknown, fallback: PlainMessageKey) => {
    if (!wasCancelled(failure) && !renewSession(failure)) fail(access.errorText(failure, fallback))
  }

  /** Replaces the sample and deletes the old one's file. */
  function setSample(kind: SampleSource, sample?: VoiceSample): void {
    // The preview may be playing the very file that is deleted next, so it stops first.
    if (preview.activeKey.value === `local:${kind}`) preview.stop()
    void removeLocalFile(samples[kind]?.copy)
    samples[kind] = sample
  }

  const recorder = useVoiceRecorder(access, {
    keep: (sample) => setSample('record', sample),
    fail,
  })

  const isBusy = computed(() => stage.value !== 'idle')
  const hasSource = computed(() =>
    source.value === 'song' ? clip.isValid.value : Boolean(samples[source.value]),
  )
  // A running recorder blocks submitting even if an earlier sample exists, because the new take
  // may replace that sample and delete its file.
  const canSubmit = computed(
    () => hasSource.value && name.value.trim() !== '' && !isBusy.value && !recorder.isOn.value,
  )

  watch(source, (now) => {
    preview.stop()
    fail('')
    // Songs are requested only once the user turns to them.
    if (now === 'song') clip.loadSongs()
  })

  /** Ignores further taps while the server is asked, as each would open a file chooser. */
  const { run: mayPick, isBusy: isPickDelayed } = useAction(
    access.ensureCreateAccess,
    'profile.voice_manager.unable_to_read_sound_permissions_please',
  )
  async function pickFile(): Promise<void> {
    // The cheap checks come first, so the server isn't asked while a submit or a recording is
    // under way.
    if (isBusy.value || recorder.isOn.value || !(await mayPick())) return
    fail('')
    preview.stop()
    try {
      // The limits are read after `mayPick`, which may have just loaded them.
      const sample = await pickVoiceSampleFile(access.access.value.limits)
      setSample('upload', sample)
      // A name already typed is kept. Otherwise "Demo.MP3" suggests "Demo".
      if (!name.value.trim()) name.value = nameOf(sample.name.replace(/\.(mp3|wav)$/i, ''))
    } catch (failure) {
      failWith(failure, 'profile.voice_manager.audio_selection_failed')
    }
  }

  function selectSong(song: VoiceSourceSong): void {
    preview.stop()
    fail('')
    clip.select(song)
    const { title } = song
    // Choosing another song doesn't replace a name that is already there, even one suggested by
    // the song before.
    if (name.value.trim()) return
    name.value = nameOf(title ? translate('profile.voice_manager.voice_from_song', { title }) : '')
  }

  async function uploadSample(kind: SampleSource): Promise<Partial<UserVoiceCreateRequest>> {
    const { path, extension, durationMs, name: fileName } = samples[kind]!
    const { limits } = access.access.value
    // `isPayable` has just reloaded the limits, so a sample that was accepted earlier may no
    // longer fit them.
    checkSampleDuration(durationMs, limits)
    const audio_url = await uploadFile(
      path,
      { type: 'voice' },
      (percent) => void (progress.value = percent),
      {
        fileName,
        fileType: extension === 'wav' ? 'audio/wav' : 'audio/mpeg',
        maxFileSizeBytes: limits.maxFileSizeBytes,
      },
    )
    return { audio_url, audio_duration_ms: Math.round(durationMs) }
  }

  function clipOfSong(): Partial<UserVoiceCreateRequest> {
    const { id, title = '', styles, tags } = clip.song.value!
    const { start, end } = clip.clip.value
    return {
      song_id: Number(id),
      vocal_start_s: start,
      vocal_end_s: end,
      styles: styles || tags || '',
      describe: title,
    }
  }

  /** Checks that the user may create a voice and can pay for it. If not, tells them why. */
  async function isPayable(): Promise<boolean> {
    // Loads the options even if they are known, since `ensureCreateAccess` alone would settle for
    // the earlier ones, and the cost or the right to submit may have changed.
    try {
      await access.load()
    } catch (failure) {
      failWith(failure, 'profile.voice_manager.commerce_check_failed')
      return false
    }
    if (!(await access.ensureCreateAccess())) return false
    const { commerce } = access.access.value
    const gate = findVoiceGate(commerce)
    // A gate explains the obstacle in its own way, so no error text is set along with it.
    if (gate) showVoiceGate(gate, commerce)
    else if (!commerce.canSubmit) {
      // The server's reason is shown only to readers of Simplified Chinese, and only if it
      // contains a Chinese character. Everyone else gets the translated general message.
      const isReadable =
        currentLocale() === 'zh-Hans' && /[\u4E00-\u9FA5]/.test(commerce.blockedReason)
      fail(
        isReadable
          ? commerce.blockedReason
          : translate('profile.voice_manager.unable_to_submit_the_sound_at'),
      )
    } else return true
    return false
  }

  // Runs in two stages: "checking" asks whether the voice can be paid for, "submitting" uploads
  // the sample if there is one and sends the request. Each failure ends in a gate, a message or
  // silence, and the sample stays for another attempt.
  async function submit(): Promise<void> {
    if (!canSubmit.value) return
    const isCurrent = begin()
    // The source can change during the waits below, so the one chosen at the start is used
    // throughout.
    const from = source.value
    fail('')
    stage.value = 'checking'
    try {
      // Returning here still runs `finally`, which sets the stage back to idle.
      if (!(await isPayable()) || !isCurrent()) return
      stage.value = 'submitting'
      progress.value = 0
      preview.stop()
      const sample = from === 'song' ? clipOfSong() : await uploadSample(from)
      const answer = await userVoicesApi.create({
        client_request_id: requestId,
        name: name.value.trim(),
        audio_source_from: from,
        ...sample,
      })
      const voice = unwrapLoosely(answer, [0], '')
      // Once the scope is gone, an accepted request no longer clears fields or shows a toast.
      if (isCurrent()) finish(voice)
    } catch (failure) {
      if (!isCurrent()) return
      const key = voiceErrorKey(failure)
      // The next attempt is then a new request rather than a repeat of this one.
      if (key === 'USER_VOICE_REQUEST_FAILED') requestId = newRequestId()
      const gate = asGateKey(key)
      // A gate replaces the error text, and `refused` isn't called.
      if (gate) return showVoiceGate(gate, access.access.value.commerce, failure)
      const refusal =
        from === 'song'
          ? 'profile.voice_manager.clip_submit_failed'
          : 'profile.voice_manager.audio_submit_failed'
      // Without an answer it is unknown whether the request arrived, so the text suggests a retry
      // instead of reporting a refusal.
      failWith(failure, isUnanswered(failure) ? 'common.network_retry_hint' : refusal)
      refused()
    } finally {
      if (isCurrent()) stage.value = 'idle'
    }
  }

  // Calling `setSample` without a sample also stops its preview and deletes its file.
  function clear(): void {
    setSample('record')
    setSample('upload')
    clip.reset()
    name.value = ''
    requestId = newRequestId()
    fail('')
  }

  /** `voice` is missing when the server has accepted the request without returning a record. */
  function finish(voice?: UserVoice): void {
    clear()
    // Two cases fall back to "processing": a missing record or status, through the first `??`, and
    // a status that isn't in the table, through the second.
    const [key, duration] = outcomes[voice?.status ?? 'processing'] ?? outcomes.processing
    showToast(translate(key), { duration })
    // A record without an id is passed on as no record, as the caller couldn't refer to it.
    created(voice?.id ? voice : undefined)
  }

  onLogout(clear)
  onScopeDispose(() => {
    // Outdates a running submit, so that its end touches nothing after the scope is gone.
    begin()
    clear()
  })
  watch(preview.errorMessage, (message) => {
    // Previews started here have keys beginning with "local:" or "song:". An error under a
    // "voice:" key isn't about this form and is left out.
    if (message && !preview.activeKey.value.startsWith('voice:')) fail(message)
  })

  return {
    source,
    name,
    error,
    samples,
    stage,
    progress,
    clip,
    recorder,
    isBusy,
    hasSource,
    canSubmit,
    pickFile,
    isPickDelayed,
    removeSample(kind: SampleSource): void {
      setSample(kind)
      fail('')
    },
    selectSong,
    submit,
    toggleSample(kind: SampleSource): void {
      const sample = samples[kind]
      // Playback is refused while recording, as the microphone could pick it up.
      if (!sample || recorder.isOn.value) return
      fail('')
      preview.toggle({
        key: `local:${kind}`,
        src: sample.path,
        startTime: 0,
        endTime: sample.durationMs / 1000,
      })
    },
    toggleSong(): void {
      const { id, audio_url: src } = clip.song.value ?? {}
      if (!src) return
      fail('')
      // The song can be played even while its length is unknown or the clip is invalid. No range
      // is chosen in that case, and both times are 0.
      const { start, end } = clip.isValid.value ? clip.clip.value : { start: 0, end: 0 }
      preview.toggle({ key: `song:${id}`, src, startTime: start, endTime: end })
    },
  }
}
