/** A player for any sound apart from the main player's song, e.g. a preview or a recording. */
import { getCurrentScope, onScopeDispose } from 'vue'
import { Sound, type PlayerEvent, type PlayerEventDetail, type SoundPlayer } from './sound'

export interface ClipPlayer extends SoundPlayer {
  autoplay: boolean
  /** Only matters on phones with a mute switch. A browser has none. */
  obeyMuteSwitch: boolean
  /** Returned in every event, so that late ones from an earlier source can be recognised. */
  mediaId: string
  destroy(): void
}

export class ClipSound extends Sound implements ClipPlayer {
  autoplay = false
  obeyMuteSwitch = false
  mediaId = ''

  override get src(): string {
    return super.src
  }

  override set src(source: string) {
    super.src = source
    if (source && this.autoplay) void this.play()
  }

  override on(event: PlayerEvent, handler: (detail: PlayerEventDetail) => void): () => void {
    const off = super.on(event, handler)
    if (getCurrentScope()) onScopeDispose(off)
    return off
  }

  protected override describe(): PlayerEventDetail {
    return { ...super.describe(), mediaId: this.mediaId }
  }

  destroy(): void {
    this.release()
  }
}
