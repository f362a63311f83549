// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getTopPage, reLaunch } from '@/runtime/navigation'
import { openStage, resetRuntime } from '@/runtime/testing'
import { toast } from '@/runtime/feedback/messages'
import { taskService } from '@/services/taskService'
import { loadTaskReturnContext, type TaskDestination } from '@/utils/taskReturnContext'
import { openTaskDestination } from './openTaskDestination'

// Every test starts with home on top, so `getTopPage` shows whether a destination has opened. The
// membership page is registered but is no tab, which the failing modes below rely on.
beforeEach(async () => {
  const component = async () => ({ default: { render: () => null } })
  openStage({
    entry: 'home',
    tabs: ['home', 'discover'],
    pages: ['home', 'discover', 'pages/features/membership'].map((route) => ({ route, component })),
    defaultTitle: '',
    timeoutMs: 1,
    originMap: {},
    privacyTexts: {},
  })
  await reLaunch('/home')
})
afterEach(resetRuntime)

const leaveFor = (destination: Partial<TaskDestination>) =>
  openTaskDestination({
    taskCode: 'look',
    actionType: 'page_dwell',
    destination: { url: '', mode: 'navigateTo', ...destination },
    sessionToken: 'session',
    expiresAt: null,
    returnRoute: '/tasks',
    analyticsContext: {},
  })

it('tells the membership page which task has led to it', async () => {
  await leaveFor({ code: 'membership', url: '/pages/features/membership?plan=2' })
  // The plan from the destination's own query has to survive next to the added task details.
  expect(getTopPage()?.options).toMatchObject({
    plan: '2',
    entry: 'task_center',
    task_code: 'look',
  })
  expect(loadTaskReturnContext()).toMatchObject({ taskCode: 'look', returnEntryVisible: true })
})

// In order: an address outside the app, a tab opened as an ordinary page, an ordinary page opened
// as a tab, and no address.
it.each([
  { url: 'https://elsewhere.example/' },
  { url: '/home', mode: 'navigateTo' as const },
  { url: '/pages/features/membership', mode: 'switchTab' as const },
  { url: '' },
])('says that $url ($mode) does not open, and closes the task session', async (destination) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const close = vi.spyOn(taskService, 'closeSession').mockResolvedValue({ status: 20000, data: {} })
  await leaveFor(destination)
  expect(toast.value?.text).toContain('Cannot be opened')
  // The context is stored before the page opens, so null here means that it was removed again.
  expect(loadTaskReturnContext()).toBeNull()
  // The session is closed because the task carries a session token.
  expect(close).toHaveBeenCalledOnce()
  expect(getTopPage()?.route).toBe('home')
})
