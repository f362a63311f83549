/** The phone in the hands of a test. Never imported by the app. */
import type { Component } from 'vue'
import { unavailable } from './error'
import type { PageChannel } from './navigation'

export interface MountedPage {
  element: HTMLElement
  show(): void
  hide(): void
  pressBack(): boolean
  unload(): void
}

export function resetRuntime(): void {}
export async function mountPage(
  _component: Component,
  _options: { query?: Record<string, string>; opener?: PageChannel } = {},
): Promise<MountedPage> {
  throw unavailable('mountPage')
}
export function setAppVisible(_visible: boolean): void {}
export function sendIntent(_link: string): void {}
export function deliverPush(_message: unknown): void {}
