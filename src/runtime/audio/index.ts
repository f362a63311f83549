/** The app's sound players: one for songs, which lives as long as the app, and any number for clips. */
import { effectScope } from 'vue'
import { hideNowPlaying, showNowPlaying, type MediaControls } from './mediaSession'
import { Sound, type PlayerEvent, type PlayerEventDetail, type SoundPlayer } from './sound'
import { setSoundElementFactory, type SoundElement } from './soundElement'

export type { PlayerEvent, PlayerEventDetail, SoundPlayer }
export { setSoundElementFactory, type SoundElement }

export interface BackgroundPlayer extends SoundPlayer {
  title: string
  singer: string
  albumName: string
  coverUrl: string
}

export interface ClipPlayer extends SoundPlayer {
  autoplay: boolean
  /** Kept for phones that have such a switch; a browser has none. */
  obeyMuteSwitch: boolean
  mediaId: string
  destroy(): void
}

class BackgroundSound extends Sound implements BackgroundPlayer {
  title = ''
  singer = ''
  albumName = ''
  coverUrl = ''

  private readonly controls: MediaControls = {
    play: () => void this.play(),
    pause: () => this.pause(),
    previous: () => this.tell('prev'),
    next: () => this.tell('next'),
    seek: (seconds) => this.seek(seconds),
  }

  /** This player outlives every page, and so do its handlers, even those added in a page's set-up. */
  override on(event: PlayerEvent, handler: (detail: PlayerEventDetail) => void): () => void {
    return effectScope(true).run(() => super.on(event, handler))!
  }

  protected override tell(event: PlayerEvent, more?: Partial<PlayerEventDetail>): void {
    if (event === 'play') {
      const { title, singer: artist, albumName: album, coverUrl } = this
      showNowPlaying(this.controls, { title, artist, album, coverUrl })
    }
    super.tell(event, more)
  }

  reset(): void {
    this.release()
    this.title = this.singer = this.albumName = this.coverUrl = ''
    hideNowPlaying(this.controls)
  }
}

class ClipSound extends Sound implements ClipPlayer {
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

  protected override describe(): PlayerEventDetail {
    return { ...super.describe(), mediaId: this.mediaId }
  }

  destroy(): void {
    this.release()
  }
}

const backgroundPlayer = new BackgroundSound()

export function getBackgroundPlayer(): BackgroundPlayer {
  return backgroundPlayer
}

export function createClipPlayer(): ClipPlayer {
  return new ClipSound()
}

/** Silence, no handlers and the browser's own elements again (tests). */
export function resetAudio(): void {
  backgroundPlayer.reset()
  setSoundElementFactory()
}
