/** The task for which the user has left the tasks centre, with the way back. */
import { appEvents } from '@/runtime/events'
import { getOpenPages, getTopPage, navigateBack, navigateTo } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { onUserChanged, readAuthToken } from './authToken'
import { parseDateTime } from './time'

export const TASK_RETURN_CONTEXT_KEY = 'task_center_return_context_v1'

declare module '@/runtime/events' {
  interface AppEvents {
    'task-center-return-context-changed': undefined
  }
}

const TASK_CENTER = '/pages/profile/tasks-center'
const LIFETIME = 6 * 3_600_000

export interface TaskDestination {
  url: string
  mode: 'switchTab' | 'navigateTo' | 'redirectTo'
  code?: string
  /** True if the server must be told before the page opens. */
  requires_backend_call?: boolean
  /** Shown in a dialog before the page opens. `friendly_action` is the text of its button. */
  friendly_message?: string
  friendly_action?: string
}

export const defaultTaskDestination: TaskDestination = {
  url: '/pages/discover/index',
  mode: 'switchTab',
}

export interface TaskReturnContext {
  taskCode: string
  actionType: string
  /** The time that the user must spend on the page, for tasks of the type "page_dwell". */
  dwellSeconds?: number
  destination: TaskDestination
  sessionToken: string | null
  /** A time in the server's own format. */
  expiresAt: string | null
  returnRoute: string
  analyticsContext: Record<string, unknown>
  openedAt: number
  returnEntryVisible: boolean
}

export function notifyTaskReturnContextChanged(): void {
  appEvents.emit('task-center-return-context-changed')
}

export function clearTaskReturnContext(): void {
  storage.remove(TASK_RETURN_CONTEXT_KEY)
  notifyTaskReturnContextChanged()
}

let owner = readAuthToken()

// Clears the task when another user signs in, as it belongs to the one before.
onUserChanged(() => {
  const before = owner
  owner = readAuthToken()
  if (before && owner) clearTaskReturnContext()
})

export function loadTaskReturnContext(): TaskReturnContext | null {
  const context = storage.get<TaskReturnContext>(TASK_RETURN_CONTEXT_KEY)
  if (!context?.taskCode || !context.actionType || !context.openedAt) return null
  const now = Date.now()
  const expiry = parseDateTime(context.expiresAt)
  if (now - context.openedAt <= LIFETIME && !(now >= expiry)) return context
  clearTaskReturnContext()
  return null
}

/** Hides the button that leads back to the tasks centre, until the user opens the task again. */
export function hideTaskReturnEntry(): void {
  const context = storage.get<TaskReturnContext>(TASK_RETURN_CONTEXT_KEY)
  if (!context?.taskCode || context.returnEntryVisible === false) return
  storage.keep(TASK_RETURN_CONTEXT_KEY, { ...context, returnEntryVisible: false })
  notifyTaskReturnContextChanged()
}

/** The page of an address: "https://host/pages/a?b=1" → "/pages/a". */
export function taskDestinationPath(url?: string | null): string {
  const path = (url ?? '')
    .trim()
    .replace(/^https?:\/\/[^/?#]*/i, '')
    .split(/[?#]/, 1)[0]!
    .replace(/^\/+/, '')
  return path && `/${path}`
}

export function isOnTaskDestinationPage(context: TaskReturnContext): boolean {
  const destination = taskDestinationPath(context.destination?.url)
  const page = getTopPage()
  return destination !== '' && taskDestinationPath(page?.route || page?.fullPath) === destination
}

/** Returns to the tasks centre if it is open, or opens a new one. */
export async function returnToTaskCenter(): Promise<void> {
  const route = loadTaskReturnContext()?.returnRoute || TASK_CENTER
  clearTaskReturnContext()
  const pages = getOpenPages()
  const index = pages.findIndex((page) => taskDestinationPath(page.route) === route)
  const distance = index < 0 ? 0 : pages.length - 1 - index
  try {
    if (distance > 0) return await navigateBack(distance)
  } catch {
    // The stack has changed meanwhile.
  }
  try {
    await navigateTo(route)
  } catch (error) {
    console.warn('[Tasks] the tasks centre did not open', error)
  }
}
