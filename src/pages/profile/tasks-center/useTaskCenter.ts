/** The tasks centre: its cards and the balance, and what their buttons do. The server decides what is done. */
import { computed, ref, shallowRef, watch } from 'vue'
import { openDestination, openTaskDestination } from '@/composables/tasks/openTaskDestination'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { useTimedLeave } from '@/composables/useTimedLeave'
import { localeRevision, translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import { onPageShow, onPageUnload } from '@/runtime/lifecycle'
import { getOpenPages, navigateBack, parseQuery, redirectTo } from '@/runtime/navigation'
import { unwrap, unwrapLoosely } from '@/services/base/unwrap'
import { clearEffectiveShares, retryPendingEffectiveShares } from '@/services/effectiveShares'
import { trackLogservEvent } from '@/services/logserv'
import { taskService } from '@/services/taskService'
import { onUserChanged } from '@/utils/authToken'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord, positiveWhole } from '@/utils/serverFields'
import { clearTaskReturnContext, type TaskDestination } from '@/utils/taskReturnContext'
import {
  buildTaskAnalyticsContext,
  CHECK_IN_ACTION,
  isStreakBroken,
  type TaskCard,
  taskCardKey,
  type TaskCenterData,
  type TaskScope,
} from '@/utils/tasks'
import { claimedText, isActionable, SHARE_TASK } from './taskTexts'

const SNAPSHOT_LIFETIME = 600_000
const SOON = 250
/** A start may also be confirmed with the status of HTTP. */
const STARTED = 200

/** The cards as they were when a task was left for: the page may be another one by the way back. */
let snapshot: { tasks: TaskCard[]; at: number } | undefined
onUserChanged(() => (snapshot = undefined))

function takeSnapshot(): TaskCard[] {
  const { tasks, at } = snapshot ?? { tasks: [], at: 0 }
  snapshot = undefined
  const age = Date.now() - at
  return age >= 0 && age <= SNAPSHOT_LIFETIME ? tasks : []
}

const messageOf = (error: unknown) => ({ error_message: String(asRecord(error).message ?? '') })

export function useTaskCenter() {
  const { currentUser, loadUser } = useAuth()
  const tasks = shallowRef<TaskCard[]>()
  /** Undefined until the server has said so. */
  const isOpen = ref<boolean>()
  const error = shallowRef<unknown>()
  const claimingKey = ref('')
  const startingKey = ref('')
  let scope: TaskScope = {}
  let wasViewTracked = false
  const begin = latestOnly()
  /** By card: how it stood when it was last seen. */
  const seen = new Map<string, Pick<TaskCard, 'status' | 'progress'>>()

  const leave = useTimedLeave(() =>
    getOpenPages().length > 1 ? navigateBack() : redirectTo('/pages/profile/credit-history'),
  )

  const track = (event: string, card?: TaskCard, extra: object = {}) =>
    trackLogservEvent(event, {
      ...buildTaskAnalyticsContext(scope, card),
      source_page: 'tasks-center',
      ...extra,
    })

  function notice(card: TaskCard): void {
    const key = taskCardKey(card)
    const { status, progress = 0 } = card
    const before = seen.get(key)
    seen.set(key, { status, progress })
    if (!before) return
    if (before.status === 'in_progress' && (status === 'completed' || status === 'claimed')) {
      track('task_complete', card, {
        progress,
        target: card.target,
        completion_observation: 'server_state_transition',
      })
    }
    if (card.action_type === CHECK_IN_ACTION && progress < (before.progress ?? 0)) {
      track('task_streak_reset', card, {
        previous_progress: before.progress,
        current_progress: progress,
      })
    }
  }

  function show(data: TaskCenterData): void {
    const { experiment, audience_context: audience, visible, visibility_reason = '' } = data
    scope = { experiment, audience }
    isOpen.value = visible !== false
    if (!isOpen.value) {
      tasks.value = []
      track('task_center_blocked_view', undefined, { visibility_reason })
      showToast(translate('profile.tasks_center.the_mission_center_is_not_open'))
      return leave(SOON)
    }
    if (!wasViewTracked) track('task_center_view', undefined, { visibility_reason })
    wasViewTracked = true
    const cards = data.tasks ?? []
    const isShareDone = ({ code, claimable, status }: TaskCard) =>
      code === SHARE_TASK && (claimable || status === 'claimed')
    if (cards.some(isShareDone)) clearEffectiveShares()
    cards.forEach(notice)
    tasks.value = cards
  }

  /** What is known stays on screen meanwhile, and after a failure. */
  async function load(): Promise<void> {
    const isLatest = begin()
    error.value = undefined
    void loadUser(true)
    try {
      const data = unwrap(await taskService.getCenter()) ?? {}
      if (isLatest()) show(data)
    } catch (cause) {
      if (!isLatest()) return
      console.warn('[Tasks] the centre did not load', cause)
      error.value = cause
    }
  }

  onPageShow(async () => {
    if (seen.size === 0) {
      for (const card of takeSnapshot()) {
        seen.set(taskCardKey(card), { status: card.status, progress: card.progress })
      }
    }
    snapshot = undefined
    wasViewTracked = false
    // In this order: the request still names the session that it ends.
    taskService.closeSession().catch(() => {})
    clearTaskReturnContext()
    const loaded = load()
    if (await retryPendingEffectiveShares()) {
      await loaded
      await load()
    }
  })
  watch(localeRevision, load)
  onPageUnload(() => void begin())
  onUserChanged(() => {
    begin()
    tasks.value = undefined
    seen.clear()
  })

  const { run: claim } = useAction(async (card: TaskCard) => {
    if (!card.claimable) return
    track('task_claim_click', card)
    claimingKey.value = taskCardKey(card)
    try {
      const { rewards, current_credit } = unwrap(await taskService.claim(card.code))
      track('task_claim_success', card, {
        reward_types: rewards.map(({ reward_type }) => reward_type),
        reward_amounts: rewards.map(({ reward_amount }) => reward_amount),
      })
      if (current_credit !== undefined && currentUser.value) {
        currentUser.value = { ...currentUser.value, credit: current_credit }
      }
      showToast(claimedText(rewards))
    } catch (cause) {
      track('task_claim_failed', card, messageOf(cause))
      throw cause
    } finally {
      // Also after a failure: the answer may be all that was lost.
      await load()
      claimingKey.value = ''
    }
  }, 'profile.tasks_center.failed_to_collect_please_try_again')

  const { run: checkIn, isBusy: isCheckingIn } = useAction(async (card: TaskCard) => {
    if ((card.progress ?? 0) >= (card.target ?? 0)) return
    const startsOver = isStreakBroken(card)
    track('task_checkin_click', card)
    try {
      const answer = unwrap(await taskService.checkIn(card.code)) ?? {}
      const { progress, completed = false, already_checked_in: wasDone } = answer
      track('task_checkin_success', card, { progress, target: card.target, completed })
      if (wasDone) track('task_checkin_duplicate', card)
      const words = startsOver
        ? 'profile.tasks_center.sign_in_successful_restarted_from_day'
        : 'profile.tasks_center.sign_in_successfully'
      showToast(translate(wasDone ? 'profile.tasks_center.signed_in_today' : words))
    } catch (cause) {
      track('task_checkin_failed', card, messageOf(cause))
      throw cause
    } finally {
      await load()
    }
  }, 'profile.tasks_center.sign_in_failed_please_try_again')

  async function tellFirst(destination: TaskDestination): Promise<void> {
    await showModal({
      title: translate('common.tip'),
      content: destination.friendly_message,
      confirmText: destination.friendly_action || translate('common.rename_modal.ok'),
      showCancel: false,
    })
    const { url, mode } = destination
    if (url) await openDestination({ url, mode: mode === 'switchTab' ? mode : 'navigateTo' }, url)
  }

  const { run: start } = useAction(async (card: TaskCard) => {
    if (claimingKey.value) return
    startingKey.value = taskCardKey(card)
    try {
      let destination = card.destination
      let sessionToken: string | null = null
      let expiresAt: string | null = null
      const isCounted = card.progress_mode === 'attributed'
      if (!destination || destination.requires_backend_call || isCounted) {
        const session = unwrapLoosely(
          await taskService.start(card.code),
          [STARTED],
          translate('profile.tasks_center.failed_to_go_to_task_page'),
        )
        destination = session.destination
        sessionToken = session.session_token ?? null
        expiresAt = session.expires_at ?? null
      }
      if (!destination) {
        const words = 'profile.tasks_center.task_configuration_is_abnormal_please_contact'
        return showToast(translate(words))
      }
      if (destination.friendly_message) return await tellFirst(destination)

      const { code = '', url } = destination
      const facts = {
        destination_code: code,
        song_id: positiveWhole(parseQuery(url.split(/[?#]/)[1] ?? '').song_id) ?? null,
      }
      track('task_destination_open', card, facts)
      snapshot = { tasks: tasks.value ?? [], at: Date.now() }
      await openTaskDestination({
        taskCode: card.code,
        actionType: card.action_type,
        dwellSeconds: card.action_type === 'page_dwell' ? positiveWhole(card.target) : undefined,
        destination,
        sessionToken,
        expiresAt,
        returnRoute: '/pages/profile/tasks-center',
        analyticsContext: { ...buildTaskAnalyticsContext(scope, card), ...facts },
      })
    } catch (cause) {
      track('task_destination_failed', card, messageOf(cause))
      throw cause
    } finally {
      startingKey.value = ''
    }
  }, 'profile.tasks_center.the_task_cannot_be_started_temporarily')

  return {
    tasks,
    isOpen,
    error,
    credits: computed(() => currentUser.value?.credit),
    claimingKey,
    startingKey,
    isCheckingIn,
    load,
    claim,
    checkIn,
    /** The button of a row. */
    tap(card: TaskCard) {
      track('task_click', card)
      if (card.claimable) void claim(card)
      else if (isActionable(card)) void start(card)
    },
  }
}
