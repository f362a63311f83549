/** The phone's media session: a player with a queue of its own, a preview player and a sleep clock. */
import { addConsoleTools } from '@/runtime/device'
import { getPresetOutcome } from '@/runtime/simulation'
import { PreviewPlayer, type PreviewSource } from './media/preview'
import { MediaQueue, type NativeQueuePayload, type PlaybackMode } from './media/queue'
import { SleepClock, type SleepCommand } from './media/sleepClock'
import type { NativePlayerSnapshot, TextListener } from './media/messages'

export type { NativePlayerSnapshot, PreviewSource, NativeQueuePayload, PlaybackMode, SleepCommand }

/** The `requestId` is repeated in the snapshot that the command causes. */
interface Command {
  /**
   * Optional, so a call without an id passes `undefined` on to the queue.
   */
  requestId?: string
}

/** Listeners get JSON text. */
export interface MediaNotificationPlugin {
  initQovaPlayerByJs(): void
  releaseQovaPlayerByJs(): void
  /**
   * Returns the snapshot as an object, while the listeners and the preview's getter deal in JSON
   * text.
   */
  getQovaStateByJs(): NativePlayerSnapshot
  onQovaPlayerStateChangeByJs(listener: TextListener): void

  setQovaQueueByJs(command: NativeQueuePayload): void
  playQovaPlayerByJs(command?: Command): void
  pauseQovaPlayerByJs(command?: Command): void
  previousQovaPlayerByJs(command?: Command): void
  nextQovaPlayerByJs(command?: Command): void
  stopQovaPlayerByJs(command?: Command): void
  seekQovaPlayerByJs(command: Command & { positionMs: number }): void
  setQovaPlaybackRateByJs(command: Command & { rate: number }): void
  setQovaPlaybackModeByJs(command: Command & { mode: PlaybackMode }): void
  setQovaFavoriteStateByJs(command: Command & { liked: boolean }): void

  setQovaLyricsButtonActiveByJs(command: { active: boolean }): void
  canShowQovaFloatingLyricsByJs(): boolean
  showQovaFloatingLyricsByJs(command: { text: string }): boolean
  updateQovaFloatingLyricsByJs(command: { text: string }): void
  hideQovaFloatingLyricsByJs(): void

  loadQovaPreviewAudioByJs(source: PreviewSource): void
  playQovaPreviewAudioByJs(): void
  pauseQovaPreviewAudioByJs(): void
  stopQovaPreviewAudioByJs(): void
  seekQovaPreviewAudioByJs(command: { positionMs: number }): void
  /** JSON text of a snapshot. */
  getQovaPreviewAudioStateByJs(): string
  releaseQovaPreviewAudioByJs(): void
  onQovaPreviewAudioStateChangeByJs(listener: TextListener): void

  setQovaSleepTimerByJs(command: SleepCommand): void
  /** Sends {token, event}: "finished" if playback has ended, "deadline" if the app should check its own clock. */
  onQovaSleepTimerEventByJs(listener: TextListener): void
}

/**
 * Creates one queue, one preview player and one sleep clock, and returns methods that close over
 * them. All calls on the same plugin therefore act on the same three objects, while a second call
 * of this function would give a separate set with its own listeners and playback. The methods hold
 * no state themselves.
 */
export function createMediaNotification(): MediaNotificationPlugin {
  const queue = new MediaQueue()
  const preview = new PreviewPlayer()
  // The clock is given the very queue that the player commands drive, so a sleep command concerns
  // that playback. The preview player isn't passed to it.
  const sleepClock = new SleepClock(queue)

  const buttons = {
    play: () => queue.play(),
    pause: () => queue.pause(),
    previous: () => queue.previous(),
    next: () => queue.next(),
    favorite: () => queue.request('favorite_request'),
    lyrics: () => queue.request('lyrics_request'),
  }
  // The type of `name` binds only typed callers. In the console, a name that isn't a key of
  // `buttons` throws a TypeError, because there is no function to call.
  addConsoleTools({ mediaButton: (name: keyof typeof buttons) => buttons[name]() })

  return {
    // The argument is true only if simulations are built in and the preset for the player is
    // "broken". Without simulations the preset isn't even looked up, and the queue gets false.
    initQovaPlayerByJs: () =>
      queue.init(
        import.meta.env.VITE_SIMULATIONS === 'on' && getPresetOutcome('player') === 'broken',
      ),
    releaseQovaPlayerByJs: () => queue.release(),
    getQovaStateByJs: () => queue.getState(),
    onQovaPlayerStateChangeByJs: (listener) => queue.listen(listener),

    setQovaQueueByJs: (command) => queue.setQueue(command),
    // The default `{}` is needed because the command may be left out, and destructuring
    // `undefined` would throw. `seek` has no such default, as it can't do without `positionMs`.
    playQovaPlayerByJs: ({ requestId } = {}) => queue.play(requestId),
    pauseQovaPlayerByJs: ({ requestId } = {}) => queue.pause(requestId),
    previousQovaPlayerByJs: ({ requestId } = {}) => queue.previous(requestId),
    nextQovaPlayerByJs: ({ requestId } = {}) => queue.next(requestId),
    stopQovaPlayerByJs: ({ requestId } = {}) => queue.stop(requestId),
    seekQovaPlayerByJs: ({ positionMs, requestId }) => queue.seek(positionMs, requestId),
    setQovaPlaybackRateByJs: ({ rate }) => queue.setRate(rate),
    setQovaPlaybackModeByJs: ({ mode }) => queue.setMode(mode),

    // A browser's media controls have no such buttons, and nothing can float above other apps.
    setQovaFavoriteStateByJs() {},
    setQovaLyricsButtonActiveByJs() {},
    // False here and from the show method tells the caller that no lyrics float, so the update and
    // hide methods have nothing to do.
    canShowQovaFloatingLyricsByJs: () => false,
    showQovaFloatingLyricsByJs: () => false,
    updateQovaFloatingLyricsByJs() {},
    hideQovaFloatingLyricsByJs() {},

    loadQovaPreviewAudioByJs: (source) => preview.load(source),
    playQovaPreviewAudioByJs: () => preview.play(),
    pauseQovaPreviewAudioByJs: () => preview.pause(),
    stopQovaPreviewAudioByJs: () => preview.stop(),
    seekQovaPreviewAudioByJs: ({ positionMs }) => preview.seek(positionMs),
    // Turned into text here, as `getState` gives an object and the interface promises JSON.
    getQovaPreviewAudioStateByJs: () => JSON.stringify(preview.getState()),
    releaseQovaPreviewAudioByJs: () => preview.release(),
    onQovaPreviewAudioStateChangeByJs: (listener) => preview.listen(listener),

    setQovaSleepTimerByJs: (command) => sleepClock.set(command),
    onQovaSleepTimerEventByJs: (listener) => sleepClock.listen(listener),
  }
}
