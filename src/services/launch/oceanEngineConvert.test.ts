/*
 * Replaces the native plugin with one that gives a fixed answer, then checks when the SDK is
 * started and which links it receives. Consent is first refused and given later, so the tests
 * follow the module's repeated checks on fake time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

beforeEach(() => {
  vi.resetModules() // the SDK is started only once per launch of the app
  vi.useFakeTimers()
  vi.spyOn(console, 'info').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => void vi.useRealTimers())

async function setUp(status: string) {
  // Imported after the module reset, so that profile and plugin are set in the same fresh modules
  // that the tested code loads.
  const { setDeviceProfile } = await import('@/runtime/device')
  const { replacePlugin } = await import('@/native')
  const answer = { success: status === 'ok', status, platform: 'ios', error_message: '' }
  const start = vi.fn(async () => answer)
  const analyse = vi.fn<(url: string) => typeof answer>(() => answer)
  replacePlugin('qovaOceanengineConvert', {
    initOceanEngineConvertNative: start,
    analyseOceanEngineDeeplinkNative: analyse,
  })
  setDeviceProfile({ os: 'ios', consent: 'refused' })
  const agree = () => setDeviceProfile({ consent: 'given' })
  return { ...(await import('./oceanEngineConvert')), start, analyse, agree }
}

it.each([
  { status: 'ok', starts: 1 },
  { status: 'sdk_not_available', starts: 1 },
  { status: 'busy', starts: 3 },
])('waits for consent, then starts the SDK $starts times if it answers "$status"', async (kit) => {
  const { initOceanEngineConvert, start, agree } = await setUp(kit.status)
  await initOceanEngineConvert()
  // Stops one millisecond before the first consent check. The further 6,001 ms reach 9,000, so
  // starts are possible at 3,000, 6,000 and 9,000: three for "busy", one for an answer that ends
  // the attempts.
  await vi.advanceTimersByTimeAsync(2_999)
  expect(start).not.toHaveBeenCalled()
  agree()
  await vi.advanceTimersByTimeAsync(6_001)
  expect(start).toHaveBeenCalledTimes(kit.starts)
})

it('passes only the newest of the links from before consent to the SDK', async () => {
  const { analyseOceanEngineDeeplink, analyse, agree } = await setUp('ok')
  analyseOceanEngineDeeplink('qova://discover')
  analyseOceanEngineDeeplink('qova://song/player?id=7')
  // This check finds no consent and puts the link back to wait; the next one, after `agree`,
  // passes it on.
  await vi.advanceTimersByTimeAsync(3_000)
  expect(analyse).not.toHaveBeenCalled()
  agree()
  await vi.advanceTimersByTimeAsync(3_000)
  expect(analyse.mock.calls).toEqual([['qova://song/player?id=7']])
})
