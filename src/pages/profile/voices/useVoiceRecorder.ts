/** Records a sample, from the permission for the microphone to a file that is long enough. */
import { computed, onScopeDispose, ref } from 'vue'
import { removeLocalFile } from '@/composables/media/processing/workFiles'
import {
  confirmPermissionPurpose,
  markPermissionPurposeSatisfied,
} from '@/composables/media/permissionPurpose'
import { claimExclusiveAudio } from '@/composables/player/exclusiveAudio'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { onPageHide } from '@/runtime/lifecycle'
import { getRecorder, type Recording } from '@/runtime/recorder'
import { asRecord } from '@/utils/serverFields'
import { latestOnly } from '@/utils/latestOnly'
import { TimeoutError, withinTime } from '@/utils/withinTime'
import {
  checkSampleDuration,
  defaultVoiceFileName,
  probeVoiceSampleDuration,
  type VoiceSample,
  voiceAudioExtension,
  VoiceSampleError,
} from './userVoiceAudio'
import type { VoiceAccessState } from './useVoiceAccess'

const STARTED_WITHIN = 15_000
const SAVED_WITHIN = 2_500
/** Time in ms kept free before the longest length, as recordings may turn out a little longer. */
const MARGIN = 500
/**
 * Shorter than a second, so the displayed second changes at most about 0.3 seconds late.
 */
const TICK = 300

export type RecorderPhase = 'idle' | 'starting' | 'recording' | 'saving'

/**
 * `recording` settles when the recorder stops or fails. `isStarted` stays pending if the recorder
 * never starts, so it needs a time limit.
 */
interface Take {
  isStarted: Promise<void>
  recording: Promise<Recording>
}

/**
 * The handlers are attached before `start`, so that no early event is missed, and are all removed
 * once the recording settles.
 */
function beginTake(duration: number): Take {
  const recorder = getRecorder()
  const handlers: (() => void)[] = []
  const isStarted = new Promise<void>((resolve) => void handlers.push(recorder.onStart(resolve)))
  const recording = new Promise<Recording>((resolve, reject) => {
    handlers.push(recorder.onStop(resolve), recorder.onError(reject))
  }).finally(() => handlers.forEach((off) => off()))
  recorder.start({
    duration,
    sampleRate: 44_100,
    numberOfChannels: 1,
    encodeBitRate: 128_000,
    format: 'mp3',
  })
  return { isStarted, recording }
}

/** Tells whether the microphone was refused, is missing, or failed. */
function failureKey(error: unknown): PlainMessageKey {
  const { reason } = asRecord(error)
  if (reason === 'refused') return 'profile.voice_manager.recording_permission_error'
  return reason === 'unavailable'
    ? 'profile.voice_manager.recording_unsupported'
    : 'profile.voice_manager.record_start_failed'
}

export function useVoiceRecorder(
  { access, ensureCreateAccess, errorText }: VoiceAccessState,
  /** Call `fail("")` to clear the message. */
  { keep, fail }: { keep(sample: VoiceSample): void; fail(text: string): void },
) {
  const phase = ref<RecorderPhase>('idle')
  const elapsed = ref(0)
  const begin = latestOnly()
  let ticker: ReturnType<typeof setInterval> | undefined
  let isDropped = false
  // The running `finish`, kept so that `stop` can wait for it.
  let saving: Promise<void> | undefined

  function rest(): void {
    clearInterval(ticker)
    phase.value = 'idle'
  }

  async function asSample({ tempFilePath: path, ...told }: Recording): Promise<VoiceSample> {
    if (!path) {
      throw new VoiceSampleError(translate('profile.voice_manager.recording_file_failed'))
    }
    // The measured length is preferred; the recorder's own figure serves only if the file can't be
    // probed.
    const durationMs = await probeVoiceSampleDuration(path).catch(() => told.duration)
    // Throws for an unsuitable length, and `finish` then deletes the file and shows the reason.
    checkSampleDuration(durationMs, access.value.limits)
    const extension = voiceAudioExtension(path) || 'mp3'
    const name = defaultVoiceFileName(extension)
    // `copy` names the file to delete when the sample is replaced, here the recording itself.
    return { path, name, extension, durationMs, size: told.fileSize, copy: path }
  }

  /** Keeps the earlier sample if the new one is too short or can't be read. */
  async function finish(recording: Promise<Recording>): Promise<void> {
    // Declared outside `try` so that the error branch can delete the file.
    let path = ''
    try {
      const recorded = await recording
      path = recorded.tempFilePath
      clearInterval(ticker)
      phase.value = 'saving'
      if (isDropped) return void removeLocalFile(path)
      const sample = await asSample(recorded)
      // Checked a second time, as the scope may end while `asSample` is probing the file.
      if (isDropped) return void removeLocalFile(path)
      keep(sample)
      fail('')
    } catch (error) {
      void removeLocalFile(path)
      if (!isDropped) fail(errorText(error, failureKey(error)))
    } finally {
      rest()
    }
  }

  async function start(): Promise<void> {
    if (phase.value !== 'idle') return
    const isLatest = begin()
    phase.value = 'starting'
    fail('')
    claimExclusiveAudio(() => {})
    try {
      // The page may be hidden during either wait, so each is followed by a check that this start
      // is still wanted.
      if (!(await ensureCreateAccess()) || !isLatest()) return
      if (!(await confirmPermissionPurpose('voiceCloneRecord')) || !isLatest()) return
      const { minDurationMs, maxDurationMs } = access.value.limits
      // A longest length of 60,000 ms gives a take of 59,500 ms. The margin never pushes it below
      // the shortest length.
      const take = beginTake(Math.max(minDurationMs, maxDurationMs - MARGIN))
      // Gives true on a start and false if the recording ends first. A recorder error rejects and
      // goes to the outer `catch`, while a timeout gets its own message here.
      const hasStarted = await withinTime(
        Promise.race([take.isStarted.then(() => true), take.recording.then(() => false)]),
        STARTED_WITHIN,
      ).catch((error: unknown) => {
        if (!(error instanceof TimeoutError)) throw error
        fail(translate('profile.voice_manager.recorder_timeout'))
        return false
      })
      if (!hasStarted || !isLatest()) {
        // The recorder may still deliver a file for this abandoned take, so its removal is
        // arranged before the stop. The empty `catch` keeps a late recorder error from becoming an
        // unhandled rejection.
        take.recording.then(({ tempFilePath }) => removeLocalFile(tempFilePath)).catch(() => {})
        return getRecorder().stop()
      }
      markPermissionPurposeSatisfied('voiceCloneRecord')
      listen(take)
    } catch (error) {
      fail(errorText(error, failureKey(error)))
    } finally {
      // After `listen` the phase is "recording" and belongs to `finish`; only a start that got no
      // further is reset.
      if (phase.value === 'starting') rest()
    }
  }

  function listen({ recording }: Take): void {
    const startedAt = Date.now()
    phase.value = 'recording'
    elapsed.value = 0
    // A drop applies to one take and must not discard the next.
    isDropped = false
    ticker = setInterval(() => {
      elapsed.value = Math.floor((Date.now() - startedAt) / 1000)
    }, TICK)
    saving = finish(recording)
  }

  /** Resolves when the sample is ready, or after a time limit. */
  async function stop({ drop = false } = {}): Promise<void> {
    // "saving" is let through so that a second call waits for the same sample, and so that a drop
    // can still arrive while the file is being checked.
    if (phase.value !== 'recording' && phase.value !== 'saving') return
    if (drop) isDropped = true
    if (phase.value === 'recording') {
      // Set before the recorder is stopped, so a repeated call doesn't stop it twice.
      phase.value = 'saving'
      clearInterval(ticker)
      getRecorder().stop()
    }
    // `listen` sets `saving` in the same run as the phase, so it exists here. Reaching the limit
    // only frees the phase; `finish` carries on and may still deliver the sample.
    await withinTime(saving!, SAVED_WITHIN).catch(rest)
  }

  // Hiding the page ends the take but keeps what was recorded, whereas the end of the scope below
  // drops it.
  function leave(): void {
    begin() // cancels a start that is still running
    void stop()
  }
  onPageHide(leave)
  onScopeDispose(() => {
    begin()
    void stop({ drop: true })
  })

  return {
    phase,
    elapsed,
    isOn: computed(() => phase.value !== 'idle'),
    start,
    stop,
  }
}
