/*
 * Stores return contexts, moves a fake clock or changes the token, and checks whether the context
 * survives and whether its removal is announced. Storage, events and the token are the real
 * modules, while navigation is mocked, so that a test can choose the open pages and see which way
 * back is taken.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { appEvents } from '@/runtime/events'
import { getOpenPages, getTopPage, navigateBack, navigateTo } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { writeAuthToken } from './authToken'
import {
  isOnTaskDestinationPage,
  loadTaskReturnContext,
  returnToTaskCenter,
  TASK_RETURN_CONTEXT_KEY,
  type TaskReturnContext,
} from './taskReturnContext'

vi.mock('@/runtime/navigation', () => ({
  getOpenPages: vi.fn<typeof getOpenPages>(() => []),
  getTopPage: vi.fn<typeof getTopPage>(),
  navigateBack: vi.fn<typeof navigateBack>(),
  navigateTo: vi.fn<typeof navigateTo>(),
}))

/**
 * Noon in UTC is 20:00 in UTC+8, so an expiry of "20:30:00" without a zone comes 1800 s later.
 */
const NOW = Date.UTC(2026, 0, 1, 12)
const context = { taskCode: 'listen', actionType: 'page_dwell', openedAt: NOW }
const announced = vi.fn<() => void>()

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
  // The mock is shared by all tests here, so its calls would add up without this.
  announced.mockClear()
  // Vitest runs a function returned from `beforeEach` as cleanup after the test.
  return appEvents.on('task-center-return-context-changed', announced)
})
afterEach(() => vi.useRealTimers())

describe('the task that the user left for', () => {
  // The lifetime includes its last moment, 6 h, but a context is already invalid at the very
  // instant of its expiry. An expiry that can't be parsed, such as "soon" or a number of seconds,
  // is NaN and sets no limit, so only the lifetime counts.
  it.each([
    { change: {}, after: 6 * 3600, isValid: true },
    { change: {}, after: 6 * 3600 + 1, isValid: false },
    { change: { expiresAt: '2026-01-01 20:30:00' }, after: 1799, isValid: true }, // in the server's time zone
    { change: { expiresAt: '2026-01-01 20:30:00' }, after: 1800, isValid: false },
    { change: { expiresAt: '2026-01-01T12:30:00Z' }, after: 1800, isValid: false },
    { change: { expiresAt: 'soon' }, after: 1800, isValid: true },
    { change: { expiresAt: 1_767_270_600 }, after: 1800, isValid: true },
  ])('with $change is valid after $after s: $isValid', ({ change, after, isValid }) => {
    storage.set(TASK_RETURN_CONTEXT_KEY, { ...context, ...change })
    vi.advanceTimersByTime(after * 1000)
    // Loading comes first because it is what removes an outdated context and emits the event that
    // the next two lines check.
    expect(loadTaskReturnContext() !== null).toBe(isValid)
    expect(storage.get(TASK_RETURN_CONTEXT_KEY) !== undefined).toBe(isValid)
    expect(announced).toHaveBeenCalledTimes(isValid ? 0 : 1)
  })

  it.each([
    { before: '', isKept: true }, // some tasks begin with signing in
    { before: 'a', isKept: false },
  ])('is kept when the token changes from $before to b: $isKept', ({ before, isKept }) => {
    // The first token must be written before the context is stored, as the context is cleared only
    // when one non-empty token replaces another.
    writeAuthToken(before)
    storage.set(TASK_RETURN_CONTEXT_KEY, context)
    writeAuthToken('b')
    expect(loadTaskReturnContext() !== null).toBe(isKept)
    writeAuthToken('')
  })

  it('is ignored if its record is incomplete, but stays stored', () => {
    storage.set(TASK_RETURN_CONTEXT_KEY, { ...context, actionType: '' })
    expect(loadTaskReturnContext()).toBeNull()
    expect(storage.get(TASK_RETURN_CONTEXT_KEY)).toBeDefined()
  })

  it.each([
    { url: 'https://www.qova.example/pages/a/b?c=1#d', isThere: true },
    { url: '/pages/a', isThere: false },
    { url: '', isThere: false },
  ])('with the destination $url has its page on top: $isThere', ({ url, isThere }) => {
    // The route has no leading slash, unlike the path in the destination; both are brought to
    // "/pages/a/b" before they are compared.
    vi.mocked(getTopPage).mockReturnValue({ id: 1, route: 'pages/a/b', options: {}, fullPath: '' })
    const destination = { url, mode: 'navigateTo' }
    expect(isOnTaskDestinationPage({ ...context, destination } as TaskReturnContext)).toBe(isThere)
  })
})

describe('the way back to the tasks centre', () => {
  const open = (...routes: string[]) =>
    vi
      .mocked(getOpenPages)
      .mockReturnValue(routes.map((route, id) => ({ id, route, options: {}, fullPath: route })))

  it('goes back if the tasks centre is open', async () => {
    open('pages/index/index', 'pages/profile/tasks-center', 'pages/a', 'pages/b')
    await returnToTaskCenter()
    // The centre is at index 1 of 4 pages, so the distance is 4 - 1 - 1 = 2.
    expect(navigateBack).toHaveBeenCalledWith(2)
    expect(navigateTo).not.toHaveBeenCalled()
  })

  it("opens the tasks centre if it isn't open", async () => {
    open('pages/index/index', 'pages/a')
    await returnToTaskCenter()
    expect(navigateTo).toHaveBeenCalledWith('/pages/profile/tasks-center')
  })
})
