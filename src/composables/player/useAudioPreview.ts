/**
 * Plays a preview of a sound, or of a clip from it. Only one plays at a time, and the song player pauses
 * for it.
 */
import { computed, getCurrentScope, onScopeDispose, ref } from 'vue'
import { translate } from '@/locales/translate'
import { getPlugin } from '@/native'
import { createClipPlayer, type PlayerEvent, type PlayerEventDetail } from '@/runtime/audio'
import { showToast } from '@/runtime/feedback'
import { claimExclusiveAudio, registerExclusiveAudio } from './exclusiveAudio'
import { createPlayerIssueReporter, type PlayerIssueContext } from './issueReporter'
import { QovaPreviewAudioController, type PreviewSound } from './qovaPreviewAudioController'

/**
 * A preview goes from loading to playing, through seeking if the sound is not yet at its start.
 * The end of a sound or clip gives paused, not idle.
 */
export type PreviewStatus = 'idle' | 'loading' | 'seeking' | 'playing' | 'paused' | 'error'

/** The state of a source's own button. */
export type PreviewButtonState = 'loading' | 'playing' | 'paused' | undefined

export interface PreviewToggleOptions {
  /** Identifies the source among all on its screen. */
  key: string
  src: string
  /** In seconds. Unless the end is after the start, the sound plays to its own end. */
  startTime?: number
  endTime?: number
  /** Shown in place of the standard text when the sound fails. */
  errorMessage?: string
  showErrorToast?: boolean
  /** A second tap stops the sound instead of pausing it. */
  stopOnSameKey?: boolean
}

/** A source from its loading to its end. */
interface Preview {
  sound: PreviewSound
  options: PreviewToggleOptions
  start: number
  /** 0: to the end of the sound. */
  end: number
  /** True if it was paused before its end, so that the next tap continues it. */
  isResumable: boolean
  /**
   * The one pending look at the position during a seek. It is cleared before playing, pausing or
   * unloading.
   */
  seekCheck?: ReturnType<typeof setTimeout>
}

/**
 * In seconds. For a clip from 3, any position from 2.4 to 3.6 counts as its start.
 */
const SEEK_TOLERANCE = 0.6
/**
 * In ms: how long to wait for the seeked event before looking at the position without it.
 */
const SEEK_WITHIN = 1200
const LOOK_AGAIN_AFTER = 80
const LOOKS = 3
const BEFORE_END = 0.04

/**
 * Shared by all instances, so that two sounds loaded in the same millisecond still get different
 * media ids.
 */
let loads = 0

/**
 * Holds the state of one preview, driven mostly by the sound's events. A tap goes through toggle
 * to load, canplay leads to begin, and play starts the sound, if need be after a seek to the
 * start. Handlers and timers carry their own Preview and do nothing once it is no longer the
 * current one.
 */
export function useAudioPreview() {
  const activeKey = ref('')
  const status = ref<PreviewStatus>('idle')
  const currentTime = ref(0)
  const duration = ref(0)
  const errorMessage = ref('')
  const issueReporter = createPlayerIssueReporter()
  let preview: Preview | undefined

  const isBusy = () => ['loading', 'seeking', 'playing'].includes(status.value)

  // Reads the state as it is now, so failures are reported before fail changes the status;
  // afterwards playing would be false in the report.
  const issueContext = (): PlayerIssueContext => ({
    operationId: preview?.sound.mediaId ?? 'preview',
    player: 'native_preview',
    businessFile: 'src/composables/useAudioPreview',
    mediaKey: activeKey.value,
    sourceUrl: preview?.options.src ?? '',
    position: currentTime.value,
    playing: status.value === 'playing',
  })

  function fail(message: string, { showErrorToast }: Partial<PreviewToggleOptions> = {}): void {
    status.value = 'error'
    errorMessage.value = message
    if (showErrorToast) showToast(message)
  }

  // Leaves the visible state to its callers: stop clears it, load fills it for the next source.
  function unload(): void {
    const left = preview
    preview = undefined // its events are ignored from now on
    issueReporter.reset()
    if (!left) return
    clearTimeout(left.seekCheck)
    left.sound.stop()
    left.sound.destroy()
  }

  function stop(): void {
    unload()
    activeKey.value = ''
    errorMessage.value = ''
    status.value = 'idle'
    currentTime.value = 0
    duration.value = 0
  }

  function pause(): void {
    issueReporter.interruptProgress()
    if (!preview) return
    clearTimeout(preview.seekCheck)
    // Read before the sound is paused, while the status still tells. A pause during loading or
    // seeking cannot be resumed, since the start may not have been reached; the next tap loads
    // again.
    preview.isResumable = status.value === 'playing'
    preview.sound.pause()
    if (status.value !== 'error') status.value = 'paused'
  }

  async function play(of: Preview): Promise<void> {
    clearTimeout(of.seekCheck)
    of.isResumable = false
    // Claimed again here, because other audio may have started while this preview was paused.
    claimExclusiveAudio(stop)
    try {
      await of.sound.play()
    } catch (error) {
      // A pause or a new source rejects a pending play command with AbortError, which is no
      // failure. An error already shown by the error event is not reported twice.
      const isInterrupted = error instanceof Error && error.name === 'AbortError'
      if (of !== preview || isInterrupted || status.value === 'error') return
      issueReporter.error(error, issueContext(), 'play_command_failed')
      const standard = translate('ui.audio_preview.audio_playback_failed_please_try_again')
      fail(of.options.errorMessage || standard, of.options)
    }
  }

  function failSeek(of: Preview): void {
    const message = translate('ui.audio_preview.fragment_positioning_failed')
    issueReporter.error({ code: 'seek_failed', message }, issueContext())
    of.sound.pause()
    fail(translate('ui.audio_preview.fragment_positioning_failed_please_try_again'), of.options)
  }

  /** Plays once the sound is at the clip's start. Some phones get there late, some never. */
  function playFromStart(of: Preview, looks: number): void {
    // Both the seeked event and a timer lead here. Seeks made by the user, and a pause during the
    // search, end at this line because the status is not seeking.
    if (of !== preview || status.value !== 'seeking') return
    clearTimeout(of.seekCheck)
    // With a start at 3, a position of 3.4 plays and 2 does not. After seeked there are three
    // looks, 80 ms apart; after the long wait without it, a single look decides.
    if (Math.abs(of.sound.currentTime - of.start) <= SEEK_TOLERANCE) void play(of)
    else if (looks <= 1) failSeek(of)
    else of.seekCheck = setTimeout(() => playFromStart(of, looks - 1), LOOK_AGAIN_AFTER)
  }

  function begin(of: Preview, position: number): void {
    currentTime.value = of.start
    // The sound may already be at its start, as startTime was set before loading. A seek would
    // then be needless.
    if (Math.abs(position - of.start) <= 0.01) return void play(of)
    // Set before the seek, because playFromStart ignores a seeked event in any other status.
    status.value = 'seeking'
    of.sound.seek(of.start)
    of.seekCheck = setTimeout(() => playFromStart(of, 1), SEEK_WITHIN)
  }

  /** Returns to the start, so that the next tap plays it from there. */
  function finish(of: Preview): void {
    // Makes the next tap go through load instead of resuming at the end.
    of.isResumable = false
    currentTime.value = of.start
    status.value = 'paused'
  }

  function follow(of: Preview): void {
    const hear = (event: PlayerEvent, run: (detail: PlayerEventDetail) => void) =>
      of.sound.on(event, (detail) => {
        // An event that names another sound is dropped; one that names none is accepted.
        const isOwn = !detail.mediaId || detail.mediaId === of.sound.mediaId
        if (of === preview && isOwn) run(detail)
      })

    hear('canplay', ({ position, duration: length }) => {
      if (length > 0) duration.value = length
      // The event can come again, for instance after a seek, and also after a pause during
      // loading. Only the first one in loading may start the sound.
      if (status.value === 'loading') begin(of, position)
    })
    hear('seeked', () => playFromStart(of, LOOKS))
    hear('play', () => {
      status.value = 'playing'
    })
    hear('pause', () => {
      // Handles pauses that come from outside, such as by the system. After finish the status is
      // already paused, so the pause it brings about is ignored.
      if (!isBusy()) return
      // For a clip from 3, a pause at 3.2 can be resumed, while one at 3.04 starts over.
      of.isResumable = currentTime.value > of.start + 0.05
      status.value = 'paused'
    })
    hear('timeupdate', ({ position, duration: length }) => {
      if (length > 0) duration.value = length
      // Late updates after a pause or the end must not move the position shown.
      if (status.value !== 'playing') return
      currentTime.value = position
      if (issueReporter.hasPendingIssue()) issueReporter.progress(issueContext())
      // A clip from 3 to 5 goes on at 4.9 and ends at 4.97. Without an end after the start, the
      // ended event finishes the sound instead.
      if (of.end <= of.start || position < of.end - BEFORE_END) return
      // Comes before the pause, so that the pause event finds the status already changed and does
      // not make the preview resumable.
      finish(of)
      of.sound.pause()
      of.sound.seek(of.start)
    })
    hear('ended', () => finish(of))
    hear('error', (detail) => {
      issueReporter.error(detail, issueContext())
      clearTimeout(of.seekCheck)
      const standard = translate('ui.audio_preview.the_audio_cannot_be_played_please')
      fail(of.options.errorMessage || standard, of.options)
    })
  }

  function createSound(): PreviewSound {
    const plugin = getPlugin('qovaMediaNotification')
    return plugin ? new QovaPreviewAudioController(plugin) : createClipPlayer()
  }

  function load(options: PreviewToggleOptions): void {
    const { key, src, startTime = 0, endTime = 0 } = options
    // Comes before the check of the source, so that a tap on a missing one still silences the
    // previous sound.
    unload()
    if (!src) return fail(translate('ui.audio_preview.there_is_currently_no_audio_to'), options)
    claimExclusiveAudio(stop)
    const start = Math.max(0, startTime)
    activeKey.value = key
    status.value = 'loading'
    errorMessage.value = ''
    currentTime.value = start
    duration.value = 0
    try {
      const sound = createSound()
      const loaded: Preview = { sound, options, start, end: endTime, isResumable: false }
      // Must be set before any event arrives, as the handlers compare their Preview with it.
      preview = loaded
      sound.mediaId = `audio-preview:${++loads}:${Date.now()}`
      sound.startTime = start
      follow(loaded)
      // Assigned last: it starts the loading, and by then the id, the start and the handlers must
      // be in place.
      sound.src = src
    } catch (error) {
      issueReporter.error(error, issueContext(), 'player_init_failed')
      fail(translate('ui.audio_preview.the_current_device_does_not_support'), options)
    }
  }

  function toggle(options: PreviewToggleOptions): void {
    const isSame = options.key === activeKey.value
    // False for a clip that has reached its end, so a tap loads it again even with stopOnSameKey.
    const canResume = isSame && status.value === 'paused' && preview?.isResumable
    if (isSame && options.stopOnSameKey && (isBusy() || canResume)) stop()
    else if (isSame && status.value === 'playing') pause()
    else if (canResume) void play(preview!)
    else load(options)
  }

  /** Moves to a position within the clip. */
  function seek(seconds: number): void {
    const canSeek = status.value === 'playing' || status.value === 'paused'
    if (!preview || !canSeek || !Number.isFinite(seconds)) return
    const { start, end, sound } = preview
    // A clip from 3 to 5 turns 20 into 5 and 1 into 3. Without a clip end the sound's length is
    // the limit, and while that is unknown the seek is ignored.
    const last = end > start ? end : duration.value
    if (last <= start) return
    const target = Math.min(last, Math.max(start, seconds))
    try {
      sound.seek(target)
    } catch {
      fail(translate('ui.audio_preview.unable_to_adjust_the_progress_please'), preview.options)
      return
    }
    currentTime.value = target
    // Also holds for a preview that has finished: otherwise the next tap would load it again and
    // lose the chosen position.
    if (status.value === 'paused') preview.isResumable = true
  }

  function buttonState(key: string): PreviewButtonState {
    if (key !== activeKey.value || status.value === 'idle' || status.value === 'error') {
      return undefined
    }
    return status.value === 'seeking' ? 'loading' : status.value
  }

  const unregister = registerExclusiveAudio(stop)
  // Outside a component or effect scope nothing is cleaned up by itself, and the caller has to
  // call stop.
  if (getCurrentScope()) {
    onScopeDispose(() => {
      unregister()
      stop()
    })
  }

  return {
    activeKey,
    status,
    currentTime,
    duration,
    errorMessage,
    isPlaying: computed(() => status.value === 'playing'),
    buttonState,
    toggle,
    seek,
    pause,
    stop,
  }
}
