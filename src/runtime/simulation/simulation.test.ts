// @vitest-environment jsdom
import { beforeEach, expect, it, vi } from 'vitest'
import { onAppHide, onAppShow } from '../lifecycle'
import { listSignInProviders } from '../signin'
import { openStage, resetRuntime } from '../testing'
import { askOutcome, closeSimulation, setOutcome } from './index'

beforeEach(resetRuntime)

it('takes the preset outcome for as long as it holds', async () => {
  const off = setOutcome('wallet', 'paid')
  setOutcome('wallet', 'failed', 1)
  expect(await askOutcome('wallet', '¥ 18')).toBe('failed')
  expect(await askOutcome('wallet', '¥ 18')).toBe('paid')
  off()
})

it('saves a preset end for the step that it belongs to', async () => {
  setOutcome('carrierSignIn', 'done', 1)
  const [carrier] = await listSignInProviders()
  await carrier!.preLogIn!()
  expect(await carrier!.logIn()).toHaveProperty('openid')
})

it('asks on a sheet, with the app in the background meanwhile', async () => {
  openStage()
  const order: string[] = []
  onAppHide(() => order.push('hide'))
  onAppShow(() => order.push('show'))
  const answer = askOutcome('wallet', '¥ 18')
  const button = await vi.waitUntil(
    () => document.querySelector<HTMLButtonElement>('[data-outcome=pending]'),
    { timeout: 10_000 }, // the sheet's code comes with the first question
  )
  expect(document.querySelector('[role=dialog]')?.textContent).toContain('¥ 18')
  order.push('tap')
  button.click()
  expect(await answer).toBe('pending')
  expect(order).toEqual(['hide', 'tap', 'show'])
})

it('never shows a view that the app has closed while its code was on the way', async () => {
  openStage()
  const load = () => {
    closeSimulation()
    return import('./SimulationSheet.vue')
  }
  expect(await askOutcome('carrierSignIn', '', { load, props: {} })).toBe('cancelled')
})
