/** The app's sound players: one for songs, which lives as long as the app, and any number for clips. */
import { ClipSound, type ClipPlayer } from './clip'
import { hideNowPlaying, showNowPlaying, type MediaControls } from './mediaSession'
import { Sound, type PlayerEvent, type PlayerEventDetail, type SoundPlayer } from './sound'
import { setSoundElementFactory, type SoundElement } from './soundElement'

export type { ClipPlayer, PlayerEvent, PlayerEventDetail, SoundPlayer }
export { setSoundElementFactory, type SoundElement }

export interface BackgroundPlayer extends SoundPlayer {
  title: string
  singer: string
  albumName: string
  coverUrl: string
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

  protected override tell(event: PlayerEvent, more?: Partial<PlayerEventDetail>): void {
    // repeated while the song plays, as its title may change
    if (event === 'play' || (event === 'timeupdate' && !this.paused)) {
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

const backgroundPlayer = new BackgroundSound()

export function getBackgroundPlayer(): BackgroundPlayer {
  return backgroundPlayer
}

export function createClipPlayer(): ClipPlayer {
  return new ClipSound()
}

/** Resets the song player, and uses the browser's own elements again, for tests. */
export function resetAudio(): void {
  backgroundPlayer.reset()
  setSoundElementFactory()
}
