/** Opens the page on which a task is done, and remembers the way back to the tasks centre. */
import { appendEvidenceContext } from '@/composables/evidence/evidenceEntry'
import { appendMembershipContext } from '@/composables/membership/membershipEntry'
import { translate } from '@/locales/translate'
import { wasCancelled } from '@/runtime/error'
import { showToast } from '@/runtime/feedback'
import { redirectTo, switchTab } from '@/runtime/navigation'
import { storage } from '@/runtime/storage'
import { openPage } from '@/services/openPage'
import { taskService } from '@/services/taskService'
import {
  clearTaskReturnContext,
  notifyTaskReturnContextChanged,
  TASK_RETURN_CONTEXT_KEY,
  type TaskDestination,
  type TaskReturnContext,
} from '@/utils/taskReturnContext'

/**
 * The two omitted fields are filled in at the moment the task is opened.
 */
type OpenedTask = Omit<TaskReturnContext, 'openedAt' | 'returnEntryVisible'>

/**
 * Only the membership and evidence destinations get details of where the user came from. For other
 * codes the address is used as it is.
 */
function addressOf({ code, url }: TaskDestination, task_code: string): string {
  const entry = {
    entry: 'task_center',
    source_page: 'tasks-center',
    from_page: 'tasks-center',
    trigger: 'task_destination',
    task_code,
  }
  if (code === 'membership') return appendMembershipContext(url, entry)
  return code === 'evidence' ? appendEvidenceContext(url, entry) : url
}

export function openDestination({ mode }: TaskDestination, url: string): Promise<void> {
  if (mode === 'redirectTo') return redirectTo(url)
  // Any mode other than the two named ones ends up as a tab switch.
  return mode === 'navigateTo' ? openPage(url) : switchTab(url)
}

/** Never rejects. If the page doesn't open, the user is told and the task doesn't begin. */
export async function openTaskDestination(task: OpenedTask): Promise<void> {
  const { destination, taskCode } = task
  try {
    // Stored before the page opens, because the page looks for its task as soon as it is shown.
    storage.set(TASK_RETURN_CONTEXT_KEY, {
      ...task,
      openedAt: Date.now(),
      returnEntryVisible: true,
    } satisfies TaskReturnContext)
    notifyTaskReturnContextChanged()
  } catch (error) {
    // A failure to store does not keep the page from opening.
    console.warn('[Tasks] the way back is not remembered', error)
  }
  try {
    await openDestination(destination, addressOf(destination, taskCode))
  } catch (error) {
    // Not awaited, and its failure is swallowed, so closing the session can neither delay the
    // message nor make this function reject.
    if (task.sessionToken) taskService.closeSession().catch(() => {})
    // Comes before the check for cancelling, so that a cancelled opening leaves no task behind
    // either.
    clearTaskReturnContext()
    if (wasCancelled(error)) return // the user has gone elsewhere
    console.warn('[Tasks] the destination did not open', error)
    showToast(translate('ui.task_center_navigation.cannot_be_opened_temporarily_please_try'))
  }
}
