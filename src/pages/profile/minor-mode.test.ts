// @vitest-environment jsdom
import { afterEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { useMinorMode } from '@/composables/useMinorMode'
import { mountPage, resetRuntime } from '@/runtime/testing'
import { configService } from '@/services/configService'
import MinorMode from './minor-mode.vue'

afterEach(resetRuntime)

it('sends a code to a number that was pasted with spaces and dashes', async () => {
  // Stands in for the server's settings, so that the page mounts without a network.
  vi.spyOn(configService, 'getGlobalConfig').mockResolvedValue({})
  // Spying on this result reaches the page because useMinorMode hands out the same functions to
  // its callers.
  vi.spyOn(useMinorMode(), 'syncStatus').mockResolvedValue({ enabled: false })
  const send = vi.spyOn(useMinorMode(), 'sendCode').mockResolvedValue({ status: 20000 } as never)
  const { element } = await mountPage(MinorMode)
  const input = element.querySelector<HTMLInputElement>('input[type=tel]')!
  input.value = '138 0013-8000'
  // Setting the value from code fires no event, so the page wouldn't notice the number.
  input.dispatchEvent(new Event('input'))
  // Lets Vue render the typed number before the button is clicked.
  await nextTick()
  const buttons = [...element.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent?.trim() === 'Get code')!.click()
  expect(send).toHaveBeenCalledWith('13800138000', 'enable', expect.anything())
})
