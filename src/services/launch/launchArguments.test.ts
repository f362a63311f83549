/*
 * Passes links through the runtime's launch argument and checks which ones reach the mocked
 * `openAppLink`. Fake time decides whether a repeated link still counts as the same one.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearLaunchArgument, getLaunchArgument } from '@/runtime/lifecycle'
import { setLaunchArgument } from '@/runtime/lifecycle/app'
import { openAppLink } from './appLinkOpener'
import { readLaunchArguments } from './launchArguments'

vi.mock('./appLinkOpener', () => ({ openAppLink: vi.fn<() => void>() }))
vi.mock('./oceanEngineConvert', () => ({ analyseOceanEngineDeeplink() {} }))

beforeEach(() => void vi.useFakeTimers())
afterEach(async () => {
  clearLaunchArgument()
  vi.useRealTimers()
  // Each new link starts a dynamic import of the advertising module; waiting here keeps it from
  // running on into the next test.
  await vi.dynamicImportSettled()
})

function arrive(link: string) {
  setLaunchArgument(link)
  readLaunchArguments()
}

it('opens a link once if the phone passes it twice, but again if it comes later', () => {
  arrive('qova://discover')
  // The spaces are trimmed before the comparison, so this equals the link just handled.
  arrive(' qova://discover ')
  expect(getLaunchArgument()).toBe('')
  expect(openAppLink).toHaveBeenCalledExactlyOnceWith('qova://discover')
  vi.advanceTimersByTime(3_000)
  arrive('qova://discover')
  expect(openAppLink).toHaveBeenCalledTimes(2)
})

it('ignores addresses that aren’t links to the app', () => {
  // Calls from the test above would otherwise still be counted.
  vi.mocked(openAppLink).mockClear()
  arrive('https://www.qova.example/pages/song/detail?id=7')
  expect(openAppLink).not.toHaveBeenCalled()
  arrive('https://www.qova.example/pages/song/share?id=7')
  expect(openAppLink).toHaveBeenCalledOnce()
})
