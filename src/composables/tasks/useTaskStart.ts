/** Starts tasks from the tasks centre: tells the server of those that it counts, then opens the task's page. */
import { ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { useLeadOn } from '@/composables/navigation/useLeadOn'
import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import { parseQuery } from '@/runtime/navigation'
import { unwrapLoosely } from '@/services/base/unwrap'
import { taskService, type TaskSession } from '@/services/taskService'
import { asRecord, positiveWhole } from '@/utils/serverFields'
import type { TaskDestination } from '@/utils/taskReturnContext'
import {
  buildTaskAnalyticsContext,
  type TaskCard,
  taskCardKey,
  type TaskScope,
} from '@/utils/tasks'
import { openDestination, openTaskDestination } from './openTaskDestination'

/** The server may also confirm a start with 200, as in HTTP. */
const STARTED = 200

/** Returns the destination in the card, or asks the server for it if the server has to know of the start. */
async function begin({ code, destination, progress_mode }: TaskCard): Promise<TaskSession> {
  // A card in `attributed` mode goes to the server even when it already holds a destination, since
  // the start itself has to be recorded.
  const isCounted = progress_mode === 'attributed'
  // This path makes no request and returns no `session_token` or `expires_at`. The caller turns
  // both into null.
  if (destination && !destination.requires_backend_call && !isCounted) return { destination }
  const refusal = translate('profile.tasks_center.failed_to_go_to_task_page')
  return unwrapLoosely(await taskService.start(code), [STARTED], refusal)
}

/**
 * Shows the destination's message with a single button, then opens its `url` if the user confirms.
 * Without a `url` the message is all that happens.
 */
async function tellFirst(destination: TaskDestination): Promise<void> {
  const { confirmed } = await showModal({
    title: translate('common.tip'),
    content: destination.friendly_message,
    confirmText: destination.friendly_action || translate('common.rename_modal.ok'),
    showCancel: false,
  })
  const { url, mode } = destination
  // `switchTab` is kept, and any other or missing mode becomes `navigateTo`.
  if (confirmed && url)
    await openDestination({ url, mode: mode === 'switchTab' ? mode : 'navigateTo' }, url)
}

export function useTaskStart({
  scope,
  track,
  leaving,
}: {
  scope(): TaskScope
  track(event: string, card: TaskCard, extra: object): void
  /** Runs just before the page of a task opens. */
  leaving(): void
}) {
  const { isOnTop } = useLeadOn()
  const startingKey = ref('')

  // `useAction` ignores a tap while a start is running, so `startingKey` names at most one card at
  // a time.
  const { run: start } = useAction(async (card: TaskCard) => {
    startingKey.value = taskCardKey(card)
    try {
      const { destination, session_token, expires_at } = await begin(card)
      // The user may have moved on while the server was answering. Opening the task now would pull
      // them away from where they are.
      if (!isOnTop()) return
      if (!destination) {
        const words = 'profile.tasks_center.task_configuration_is_abnormal_please_contact'
        return showToast(translate(words))
      }
      // The `await` keeps a failure of the message inside this `try`, so that it is tracked below.
      if (destination.friendly_message) return await tellFirst(destination)

      const { code = '', url } = destination
      // Splitting `/pages/a?song_id=12#top` at `?` and `#` gives the query `song_id=12` as the
      // second piece, so `song_id` is 12. An address with neither sign gives an empty query and a
      // `song_id` of null.
      const facts = {
        destination_code: code,
        song_id: positiveWhole(parseQuery(url.split(/[?#]/)[1] ?? '').song_id) ?? null,
      }
      track('task_destination_open', card, facts)
      leaving()
      await openTaskDestination({
        taskCode: card.code,
        actionType: card.action_type,
        dwellSeconds: card.action_type === 'page_dwell' ? positiveWhole(card.target) : undefined,
        destination,
        sessionToken: session_token ?? null,
        expiresAt: expires_at ?? null,
        returnRoute: '/pages/profile/tasks-center',
        analyticsContext: { ...buildTaskAnalyticsContext(scope(), card), ...facts },
      })
    } catch (cause) {
      // The thrown value can be of any type, so its message is read through `asRecord`, with an
      // empty text if there is none.
      const error_message = String(asRecord(cause).message ?? '')
      track('task_destination_failed', card, { error_message })
      // Thrown again so that `useAction` can show the failure to the user.
      throw cause
    } finally {
      // Also reached by the early returns above, so no card stays marked as starting.
      startingKey.value = ''
    }
  }, 'profile.tasks_center.the_task_cannot_be_started_temporarily')

  return { start, startingKey }
}
