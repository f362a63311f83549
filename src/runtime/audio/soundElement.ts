/** The part of the browser's audio element that the sound core uses. Tests put their own in its place. */

export interface SoundElement extends EventTarget {
  src: string
  currentTime: number
  readonly duration: number
  readonly paused: boolean
  readonly ended: boolean
  readonly readyState: number
  readonly error: { readonly code: number; readonly message: string } | null
  readonly buffered: { readonly length: number; end(index: number): number }
  playbackRate: number
  defaultPlaybackRate: number
  volume: number
  loop: boolean
  preload: string
  play(): Promise<void>
  pause(): void
  load(): void
  removeAttribute(name: string): void
}

type Factory = () => SoundElement

let factory: Factory | undefined

/** Puts another element in place for sounds made from now on; without one, the browser's own again. */
export function setSoundElementFactory(create?: Factory): void {
  factory = create
}

export function createSoundElement(): SoundElement {
  if (factory) return factory()
  return new Audio() as SoundElement
}
