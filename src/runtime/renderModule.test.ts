// @vitest-environment jsdom
import { defineComponent, h, nextTick, reactive, ref } from 'vue'
import { expect, it, vi } from 'vitest'
import { useRenderModule, type RenderOwner } from './renderModule'
import { mountPage, resetRuntime } from './testing'

it('gives the module the options at first and after each change, and lets it call the component', async () => {
  resetRuntime()
  const options = reactive({ width: 1 })
  const seen: unknown[] = []
  const resized = vi.fn<(width: number) => void>()
  let caller: RenderOwner | undefined
  await mountPage(
    defineComponent(() => {
      const root = ref<HTMLElement | null>(null)
      const module = {
        updateOptions(now: { width: number }, before: object | undefined, owner: RenderOwner) {
          seen.push([now.width, before])
          caller = owner
        },
      }
      useRenderModule(root, module, () => options, { resized })
      return () => h('canvas', { ref: root })
    }),
  )
  // Changes the object in place. The module still gets `{ width: 1 }` as the earlier options,
  // because `update` hands over a shallow copy each time.
  options.width = 2
  // The watcher runs after rendering, so the second entry exists only after this tick.
  await nextTick()
  expect(seen).toEqual([
    [1, undefined],
    [2, { width: 1 }],
  ])
  caller?.callMethod('resized', 5)
  // A name the component doesn't offer is skipped without throwing; otherwise the test would fail
  // here.
  caller?.callMethod('unknown')
  expect(resized).toHaveBeenCalledWith(5)
})
