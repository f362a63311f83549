// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { onAppHide, onAppShow } from '../lifecycle'
import { listSignInProviders } from '../signin'
import { openStage, resetRuntime } from '../testing'
import { askOutcome, closeSimulation, setOutcome } from './index'

beforeEach(resetRuntime)

it('uses a preset outcome for as many flows as it was set for', async () => {
  const off = setOutcome('wallet', 'paid')
  // The lookup takes the newest matching preset that has uses left, so this one answers first. Its
  // count then drops from 1 to 0, and the second flow falls back to the older preset, which has no
  // limit.
  setOutcome('wallet', 'failed', 1)
  expect(await askOutcome('wallet', '¥ 18')).toBe('failed')
  expect(await askOutcome('wallet', '¥ 18')).toBe('paid')
  off()
})

it('doesn’t use up a preset outcome at a step that can’t end that way', async () => {
  // With a single use, the preset would be gone before `logIn` if the earlier step had counted it.
  setOutcome('carrierSignIn', 'done', 1)
  const [carrier] = await listSignInProviders()
  await carrier!.preLogIn!()
  expect(await carrier!.logIn()).toHaveProperty('openid')
})

it('asks for the outcome on a sheet, with the app in the background until the answer', async () => {
  openStage()
  const order: string[] = []
  onAppHide(() => order.push('hide'))
  onAppShow(() => order.push('show'))
  const answer = askOutcome('wallet', '¥ 18')
  const button = await vi.waitUntil(
    () => document.querySelector<HTMLButtonElement>('[data-outcome=pending]'),
    { timeout: 10_000 }, // the sheet's code is only loaded now
  )
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('¥ 18')
  // The tap's place in the log shows that the app comes back only after the answer.
  order.push('tap')
  button.click()
  expect(await answer).toBe('pending')
  expect(order).toEqual(['hide', 'tap', 'show'])
})

it('doesn’t show a view that the app has closed before its code was loaded', async () => {
  openStage()
  const load = () => {
    // Runs while the flow still waits for the code, when closing can only set a flag. The flag is
    // checked before a layer is added.
    closeSimulation()
    return import('./SimulationSheet.vue')
  }
  expect(await askOutcome('carrierSignIn', '', { load, props: {} })).toBe('cancelled')
})
