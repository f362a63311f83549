/** Code that works on a component's elements directly, beside the component. */
import type { Ref } from 'vue'

export interface RenderOwner {
  /** Calls a function of the component by name; failures are ignored. */
  callMethod(name: string, argument?: unknown): void
}
export interface RenderModule<O> {
  mounted?(root: HTMLElement): void
  updateOptions?(now: O, before: O | undefined, owner: RenderOwner, root: HTMLElement): void
  beforeUnmount?(): void
}

export function useRenderModule<O extends object>(
  _root: Ref<HTMLElement | null>,
  _module: RenderModule<O>,
  _options: () => O,
  // oxlint-disable-next-line typescript/no-explicit-any -- each method takes an argument of its own
  _owner: Record<string, (argument: any) => void> = {},
): void {}
