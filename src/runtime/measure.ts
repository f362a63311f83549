/** Where things are on the stage, in px inside it. */
import { readonly, ref, type ComponentPublicInstance, type Ref } from 'vue'

export interface Box {
  left: number
  top: number
  right: number
  bottom: number
  width: number
  height: number
}
export interface WindowSize {
  windowWidth: number
  windowHeight: number
}
export type Scope = Element | ComponentPublicInstance | null
export type ScrolledBox = Box & {
  scrollTop: number
  scrollLeft: number
  scrollHeight: number
}

export async function measure(
  _selector: string | Element,
  _scope?: Scope,
): Promise<Box | undefined> {
  return undefined
}
export async function measureAll(_selector: string, _scope?: Scope): Promise<Box[]> {
  return []
}
export async function measureTogether<K extends string>(
  _targets: Record<K, string>,
  _scope?: Scope,
): Promise<Record<K, ScrolledBox | undefined>> {
  return {} as Record<K, undefined>
}
export function observeVisibility(
  _target: string | Element,
  _options: { thresholds?: number[]; scope?: Scope },
  _handler: (ratio: number) => void,
): () => void {
  return () => {}
}
export function getWindowSize(): WindowSize {
  return { windowWidth: 390, windowHeight: 844 }
}
export function onWindowResize(_handler: (size: WindowSize) => void): () => void {
  return () => {}
}
export async function scrollPageTo(_target: string | number, _duration = 300): Promise<void> {}
/** Screen units: 750 make the width of the window. */
export function unitsToPx(units: number): number {
  return (units * getWindowSize().windowWidth) / 750
}
export function onNextFrame(_handler: (time: number) => void): () => void {
  return () => {}
}
export const prefersReducedMotion: Readonly<Ref<boolean>> = readonly(ref(false))
