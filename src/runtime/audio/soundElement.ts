/** The part of the browser's audio element that `Sound` uses. Tests replace it by their own. */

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

/** Makes new players use the elements that `create` returns; without `create`, the browser's own. */
export function setSoundElementFactory(create?: Factory): void {
  factory = create
}

export function createSoundElement(): SoundElement {
  if (factory) return factory()
  return new Audio() as SoundElement
}
