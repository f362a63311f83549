/** Plays short previews with the media plugin. It has the same interface as the app's own clip player. */
import { translate } from '@/locales/translate'
import { toMs } from '@/native/media/messages'
import type { MediaNotificationPlugin, NativePlayerSnapshot } from '@/native/qovaMediaNotification'
import type { ClipPlayer, PlayerEvent, PlayerEventDetail } from '@/runtime/audio'
import { createEventBus } from '@/runtime/events'
import { toAbsolutePath } from '@/runtime/files'
import { normalizeNativePlayerSnapshot, parseSnapshot } from './nativePlayerSnapshot'

/** The part of a player that a preview needs. */
export type PreviewSound = Pick<
  ClipPlayer,
  | 'src'
  | 'mediaId'
  | 'startTime'
  | 'currentTime'
  | 'duration'
  | 'paused'
  | 'play'
  | 'pause'
  | 'stop'
  | 'seek'
  | 'on'
  | 'destroy'
>

/** Events by the plugin's reason for a state. */
const eventOfReason: Record<string, PlayerEvent> = {
  canplay: 'canplay',
  play: 'play',
  play_command: 'play',
  pause: 'pause',
  stop: 'stop',
  ended: 'ended',
  waiting: 'waiting',
  seeking: 'seeking',
  seeked: 'seeked',
  error: 'error',
}

/** All instances, as the plugin has only one preview player and one listener for them. */
const live = new Set<QovaPreviewAudioController>()

/**
 * Instances share one native player, so a command from one affects what the others report. Each
 * keeps its own handlers and its own copy of the last state.
 */
export class QovaPreviewAudioController implements PreviewSound {
  mediaId = ''
  startTime = 0
  private source = ''
  private snapshot = normalizeNativePlayerSnapshot()
  private readonly events = createEventBus<Record<PlayerEvent, PlayerEventDetail>>()

  constructor(private readonly plugin: MediaNotificationPlugin) {
    // Only the first instance registers the listener. Once the last one has been destroyed, the
    // set is empty and the next instance registers it again.
    if (!live.size) plugin.onQovaPreviewAudioStateChangeByJs(hearPlugin)
    live.add(this)
  }

  get src(): string {
    return this.source
  }

  /** `mediaId` and `startTime` must be set before. */
  set src(source: string) {
    // Kept as given, so the getter returns this and not the complete address that the plugin gets.
    this.source = source
    // Loading begins with the assignment. A later change of `startTime` has no effect until `src`
    // is set again.
    this.plugin.loadQovaPreviewAudioByJs({
      id: this.mediaId || source,
      title: translate('chat.reference_audio.listen'),
      url: toPluginUrl(source),
      startPositionMs: toMs(this.startTime),
    })
  }

  get currentTime(): number {
    return this.snapshot.positionMs / 1000
  }

  get duration(): number {
    return this.snapshot.durationMs / 1000
  }

  get paused(): boolean {
    return !this.snapshot.isPlaying
  }

  /**
   * Resolves as soon as the command is sent, not when sound is heard; the `play` event tells that.
   * An exception from the plugin becomes a rejection.
   */
  async play(): Promise<void> {
    this.plugin.playQovaPreviewAudioByJs()
  }

  pause(): void {
    this.plugin.pauseQovaPreviewAudioByJs()
  }

  stop(): void {
    this.plugin.stopQovaPreviewAudioByJs()
  }

  seek(seconds: number): void {
    this.plugin.seekQovaPreviewAudioByJs({ positionMs: toMs(seconds) })
  }

  on(event: PlayerEvent, handler: (detail: PlayerEventDetail) => void): () => void {
    return this.events.on(event, handler)
  }

  /**
   * Of two instances, the first to go leaves the player alone and the second releases it. Calling
   * this twice is harmless, as `delete` then returns false.
   */
  destroy(): void {
    this.events.clear()
    if (live.delete(this) && !live.size) this.plugin.releaseQovaPreviewAudioByJs()
  }

  /**
   * Called by `hearPlugin` with every readable message, whichever instance caused it.
   */
  take(snapshot: NativePlayerSnapshot): void {
    const before = this.snapshot
    if (snapshot.version > 0 && snapshot.version < before.version) return // overtaken by a newer one
    this.snapshot = snapshot
    const { positionMs, durationMs, trackId, reason, errorCode, errorMessage } = snapshot
    const detail = {
      position: positionMs / 1000,
      duration: durationMs / 1000,
      mediaId: trackId,
      errCode: errorCode ?? undefined,
      errMsg: errorMessage ?? undefined,
    }
    const event = eventOfReason[reason ?? '']
    // A reason missing from the table emits nothing here, but the state is stored all the same.
    if (event) this.events.emit(event, detail)
    // A seek from 0 to 5000 ms reported as `seeked` emits `seeked` and then `timeupdate`, both
    // with position 5.
    const hasMoved = before.positionMs !== positionMs || before.durationMs !== durationMs
    if (reason === 'timeupdate' || hasMoved) this.events.emit('timeupdate', detail)
  }
}

/**
 * Passes one snapshot object to all instances, so none of them may change it. An instance
 * destroyed by a handler during the loop is no longer reached.
 */
function hearPlugin(json: string): void {
  const message = parseSnapshot(json)
  if (!message) return
  const snapshot = normalizeNativePlayerSnapshot(message)
  for (const sound of live) sound.take(snapshot)
}

/** Makes a complete address, as the plugin doesn't accept relative ones. */
export function toPluginUrl(source: string): string {
  const url = source.trim()
  if (/^(https?|content|file):\/\//i.test(url)) return url
  const path = toAbsolutePath(url)
  return path.startsWith('/') ? `file://${path}` : path
}
