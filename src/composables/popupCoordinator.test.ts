/*
 * Checks the popup queue through its public functions, with a mock listener that records each
 * order it is told. The queue is module state shared by the tests, so the mock's last call must
 * still name the popups that a test leaves behind, because the cleanup releases exactly those.
 */
import { afterEach, expect, it, vi } from 'vitest'
import {
  isTopPopup,
  type PopupEntry,
  registerPopup,
  releasePopup,
  subscribePopups,
} from './popupCoordinator'

const order = vi.fn<(popups: PopupEntry[]) => void>()
const ids = () => order.mock.lastCall![0].map((popup) => popup.id)

afterEach(() => {
  // The ids must be read before mockClear, which would leave no last call to read.
  for (const id of ids()) releasePopup(id)
  order.mockClear()
})

it('shows the popup with the highest priority first, and equal ones in order of arrival', () => {
  const stop = subscribePopups(order)
  expect(isTopPopup('anyone')).toBe(true)

  registerPopup('gift', 70)
  // The id is trimmed to "ad". Below, "none" becomes priority 0 and -5 is raised to 0, so "tip"
  // and "task" tie and stay in order of arrival.
  registerPopup(' ad ', 70)
  registerPopup('tip', 'none')
  registerPopup('task', -5)
  expect(ids()).toEqual(['gift', 'ad', 'tip', 'task'])

  registerPopup('gift', 70) // keeps its place
  expect(isTopPopup('gift')).toBe(true)
  releasePopup('gift')
  registerPopup('gift', 70) // comes last among equals
  expect(ids()).toEqual(['ad', 'gift', 'tip', 'task'])

  registerPopup('ad', 1)
  expect(ids()).toEqual(['gift', 'ad', 'tip', 'task'])
  expect(isTopPopup('stranger')).toBe(false)
  stop()
})

it('gives every listener the latest order, even if another listener has just changed it', () => {
  const stopFirst = subscribePopups(([first]) => {
    if (first?.id === 'consent') releasePopup('consent')
  })
  const stop = subscribePopups(order)
  // The first listener releases the popup during this very call. The mock still ends with an empty
  // list, because subscribers are given the current order and not the one that was announced.
  registerPopup('consent', 1000)
  expect(ids()).toEqual([])
  stopFirst()
  stop()
})

it('notifies no listener if nothing was registered or released', () => {
  const stop = subscribePopups(order)
  registerPopup('  ', 5)
  releasePopup('stranger')
  // This one call is the one that subscribing makes.
  expect(order).toHaveBeenCalledTimes(1)
  stop()
})
