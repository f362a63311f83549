/** Connects a component to a module that changes its elements directly, without Vue. */
import { onBeforeUnmount, onMounted, watch, type Ref } from 'vue'

export interface RenderOwner {
  /** Calls a function of the component by name; failures are ignored. */
  callMethod(name: string, argument?: unknown): void
}
export interface RenderModule<O> {
  mounted?(root: HTMLElement): void
  /** Called once after mounting, and then after each change of the options. */
  updateOptions?(now: O, before: O | undefined, owner: RenderOwner, root: HTMLElement): void
  beforeUnmount?(): void
}

export function useRenderModule<O extends object>(
  root: Ref<HTMLElement | null>,
  module: RenderModule<O>,
  options: () => O,
  // oxlint-disable-next-line typescript/no-explicit-any -- each method takes an argument of its own
  owner: Record<string, (argument: any) => void> = {},
): void {
  const caller: RenderOwner = {
    callMethod(name, argument) {
      try {
        owner[name]?.(argument)
      } catch (error) {
        console.warn(`[renderModule] "${name}" failed`, error)
      }
    },
  }
  let before: O | undefined

  function update(): void {
    if (!root.value) return
    const now = { ...options() }
    module.updateOptions?.(now, before, caller, root.value)
    before = now
  }

  onMounted(() => {
    if (!root.value) return
    module.mounted?.(root.value)
    update()
    watch(() => Object.values(options()), update, { flush: 'post' })
  })
  onBeforeUnmount(() => module.beforeUnmount?.())
}
