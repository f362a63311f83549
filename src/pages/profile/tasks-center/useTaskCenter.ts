/**
 * The tasks centre: its cards, the balance, and the actions of the buttons. The server decides which tasks
 * are done.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { useTaskStart } from '@/composables/tasks/useTaskStart'
import { tellFailure, useAction } from '@/composables/useAction'
import { onLogout, useAuth } from '@/composables/useAuth'
import { useOwnPage } from '@/composables/navigation/useOwnPage'
import { useTimedLeave } from '@/composables/navigation/useTimedLeave'
import { localeRevision, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageUnload } from '@/runtime/lifecycle'
import { getOpenPages, navigateBack, redirectTo } from '@/runtime/navigation'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { clearEffectiveShares, retryPendingEffectiveShares } from '@/services/effectiveShares'
import { logservClient } from '@/services/logserv'
import { taskService } from '@/services/taskService'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord } from '@/utils/serverFields'
import { clearTaskReturnContext } from '@/utils/taskReturnContext'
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

/**
 * Ten minutes in milliseconds. An older snapshot is ignored, so a change seen much later isn't
 * tracked as the result of that visit.
 */
const SNAPSHOT_LIFETIME = 600_000
const SOON = 250

/** The cards as they were when the user left for a task. Kept here, as the page may close meanwhile. */
let snapshot: { tasks: TaskCard[]; at: number } | undefined
// Otherwise the next user's cards would be compared with those of the one who logged out.
onLogout(() => (snapshot = undefined))

/**
 * Hands the snapshot out once. Without one, the time 0 makes the age far too large and the list is
 * empty. A negative age means that the clock was set back, and the snapshot is dropped too.
 */
function takeSnapshot(): TaskCard[] {
  const { tasks, at } = snapshot ?? { tasks: [], at: 0 }
  snapshot = undefined
  const age = Date.now() - at
  return age >= 0 && age <= SNAPSHOT_LIFETIME ? tasks : []
}

const messageOf = (error: unknown) => ({ error_message: String(asRecord(error).message ?? '') })

/**
 * Each arrival on the page runs arrive, which loads the cards, and show puts them on screen after
 * notice has compared them with the last seen state. Claims and check-ins change their card at
 * once through patch and then load again, so the server has the last word.
 */
export function useTaskCenter() {
  const { currentUser, loadUser } = useAuth()
  // A shallow ref notices only a new array, so the cards must be replaced and not changed in
  // place, as patch does.
  const tasks = shallowRef<TaskCard[]>()
  /** Undefined until the server has answered. */
  const isOpen = ref<boolean>()
  const error = shallowRef<unknown>()
  const claimingKeys = reactive(new Set<string>())
  // The end of the queue of claims. Each new claim is chained to it.
  let lastClaim = Promise.resolve()
  let scope: TaskScope = {}
  let wasViewTracked = false
  // Each call outdates the loads begun before. Calling it without using the result just cancels
  // the load under way.
  const begin = latestOnly()
  /** The last seen state of each card. */
  const seen = new Map<string, Pick<TaskCard, 'status' | 'progress'>>()

  // If this is the only open page, there is nothing to go back to, so the credit history takes its
  // place.
  const leave = useTimedLeave(() =>
    getOpenPages().length > 1 ? navigateBack() : redirectTo('/pages/profile/credit-history'),
  )

  const track = (event: string, card?: TaskCard, extra: object = {}) =>
    logservClient.track(event, {
      ...buildTaskAnalyticsContext(scope, card),
      source_page: 'tasks-center',
      ...extra,
    })

  // Tracks what changed since the card was last seen. The first sight of a card only records it,
  // as there is nothing to compare with. The new state is stored before the events go out, so the
  // same change is not reported by the next load.
  function notice(card: TaskCard): void {
    const key = taskCardKey(card)
    const { status, progress = 0 } = card
    const before = seen.get(key)
    seen.set(key, { status, progress })
    if (!before) return
    // A card can go straight from in progress to claimed between two loads, and that also counts
    // as completed.
    if (before.status === 'in_progress' && (status === 'completed' || status === 'claimed')) {
      track('task_complete', card, {
        progress,
        target: card.target,
        completion_observation: 'server_state_transition',
      })
    }
    // Progress of a check-in only falls when the streak starts over, for example from 5 to 1.
    if (card.action_type === CHECK_IN_ACTION && progress < (before.progress ?? 0)) {
      track('task_streak_reset', card, {
        previous_progress: before.progress,
        current_progress: progress,
      })
    }
  }

  function show(data: TaskCenterData): void {
    const { experiment, audience_context: audience, visible, visibility_reason = '' } = data
    // Must come before the first event below, as track reads the scope to build its context.
    scope = { experiment, audience }
    // Only an explicit false closes the centre. A missing value means open.
    isOpen.value = visible !== false
    if (!isOpen.value) {
      tasks.value = []
      track('task_center_blocked_view', undefined, { visibility_reason })
      showToast(translate('profile.tasks_center.the_mission_center_is_not_open'))
      return leave(SOON)
    }
    // One view is counted for each arrival. Reloads after a claim or a check-in find the flag set.
    if (!wasViewTracked) track('task_center_view', undefined, { visibility_reason })
    wasViewTracked = true
    const cards = data.tasks ?? []
    const isShareDone = ({ code, claimable, status }: TaskCard) =>
      code === SHARE_TASK && (claimable || status === 'claimed')
    // Once the server has acknowledged the share, the records kept for it are no longer needed.
    if (cards.some(isShareDone)) clearEffectiveShares()
    cards.forEach(notice)
    tasks.value = cards
  }

  /** Keeps the known cards on screen while loading, and after a failure. */
  async function load(): Promise<void> {
    const isLatest = begin()
    error.value = undefined
    // The balance is refreshed alongside and not awaited, so it can't hold up the tasks.
    void loadUser(true)
    try {
      const data = unwrap(await taskService.getCenter()) ?? {}
      // An answer that a newer load, a logout or the closing of the page has overtaken is dropped,
      // so old cards never replace newer ones.
      if (isLatest()) show(data)
    } catch (cause) {
      // renewSession comes first in the condition, so the session is looked after even when the
      // load itself is outdated. Only the latest load may show its error.
      if (renewSession(cause) || !isLatest()) return
      console.warn('[Tasks] the centre did not load', cause)
      error.value = cause
    }
  }

  async function arrive(): Promise<void> {
    // An empty map means that this page has seen no cards yet, so the snapshot of the closed page
    // serves as the earlier state. A page that stayed open compares with its own memory.
    if (seen.size === 0) {
      for (const card of takeSnapshot()) {
        seen.set(taskCardKey(card), { status: card.status, progress: card.progress })
      }
    }
    snapshot = undefined
    wasViewTracked = false
    // Must run before the context is cleared, as the request takes the task session's token from there.
    taskService.closeSession().catch(() => {})
    clearTaskReturnContext()
    // The cards appear without waiting for the pending shares. If those changed something, a
    // second load fetches the result, after the first has ended.
    const loaded = load()
    if (await retryPendingEffectiveShares()) {
      await loaded
      await load()
    }
  }
  const { hasFailed: isUserUnknown } = useOwnPage(() => void arrive())
  // Loads the tasks even if the user's data failed to load: only the balance is missing then.
  watch(isUserUnknown, (isUnknown) => isUnknown && void arrive())
  // The cards carry texts from the server, so a new language needs a new load and not just a new
  // rendering.
  watch(localeRevision, load)
  // Without this a late answer could still show a toast or leave a page that is already closed.
  onPageUnload(() => void begin())
  onLogout(() => {
    // Drops the load under way first, so its answer can't bring back the cards of the user who has
    // logged out.
    begin()
    tasks.value = undefined
    seen.clear()
  })

  /** Shows the server's last change at once. The next load brings the rest. */
  function patch(card: TaskCard, changes: Partial<TaskCard>): void {
    const key = taskCardKey(card)
    // Builds a new array and a new card, which makes the shallow ref update. If the tasks were
    // cleared meanwhile, it stays undefined.
    tasks.value = tasks.value?.map((one) =>
      taskCardKey(one) === key ? { ...one, ...changes } : one,
    )
  }

  // Claims one card and tells the user the outcome. It catches its own failures, which the queue
  // relies on: a rejected promise in lastClaim would keep every later claim from running.
  async function collect(card: TaskCard): Promise<void> {
    try {
      const { rewards, current_credit } = await surely(
        `claim task ${taskCardKey(card)}`,
        () => taskService.claim(card.code),
        async () => {
          const { tasks: cards = [] } = unwrap(await taskService.getCenter())
          // If the card is still claimable, the claim didn't get through, and undefined says so.
          // If it isn't, the card's own rewards stand in for the answer that was lost.
          const isOpen = cards.some(
            (one) => taskCardKey(one) === taskCardKey(card) && one.claimable,
          )
          return isOpen ? undefined : { rewards: card.rewards ?? [] }
        },
      )
      track('task_claim_success', card, {
        reward_types: rewards.map(({ reward_type }) => reward_type),
        reward_amounts: rewards.map(({ reward_amount }) => reward_amount),
      })
      // A task that is still in progress can have a reward to claim as well. It keeps its status,
      // so the user can go on with it.
      patch(card, {
        claimable: false,
        pending_reward_count: 0,
        status: card.status === 'completed' ? 'claimed' : card.status,
      })
      // Compared with undefined because a balance of 0 is valid. The user is replaced by a copy
      // with the new balance, without waiting for the next load.
      if (current_credit !== undefined && currentUser.value) {
        currentUser.value = { ...currentUser.value, credit: current_credit }
      }
      showToast(claimedText(rewards))
    } catch (cause) {
      track('task_claim_failed', card, messageOf(cause))
      tellFailure(cause, 'profile.tasks_center.failed_to_collect_please_try_again')
    } finally {
      // Reloads even after a failure, as perhaps only the answer was lost.
      void load()
    }
  }

  /** Runs one claim after the other, however fast the user taps. */
  async function claim(card: TaskCard): Promise<void> {
    const key = taskCardKey(card)
    // The key is added before anything is awaited, so a second tap on the same card finds it and
    // ends here.
    if (!card.claimable || claimingKeys.has(key)) return
    track('task_claim_click', card)
    claimingKeys.add(key)
    // The await below takes the promise of this very claim. Later taps put a new one in lastClaim,
    // but this card's key is released as soon as its own turn is over.
    lastClaim = lastClaim.then(() => collect(card))
    await lastClaim
    claimingKeys.delete(key)
  }

  const { run: checkIn, isBusy: isCheckingIn } = useAction(async (card: TaskCard) => {
    // A finished challenge has nothing left to check in for, so no request is sent.
    if ((card.progress ?? 0) >= (card.target ?? 0)) return
    const startsOver = isStreakBroken(card)
    track('task_checkin_click', card)
    try {
      const ask = () => taskService.checkIn(card.code)
      // The check is a second request to check in. If the lost one had worked, this one reports a
      // duplicate, so the flag is set to false and the user reads of a success rather than of a
      // day already signed in.
      const answer = await surely(`check in ${card.code}`, ask, async () => ({
        ...unwrap(await ask()),
        already_checked_in: false, // by the request whose answer was lost
      }))
      const { progress, completed = false, already_checked_in: wasDone } = answer
      track('task_checkin_success', card, { progress, target: card.target, completed })
      if (wasDone) track('task_checkin_duplicate', card)
      // If the answer has no progress, the card keeps its old number until the next load.
      patch(card, {
        checked_in_today: true,
        streak_broken: false,
        progress: progress ?? card.progress,
      })
      const words = startsOver
        ? 'profile.tasks_center.sign_in_successful_restarted_from_day'
        : 'profile.tasks_center.sign_in_successfully'
      showToast(translate(wasDone ? 'profile.tasks_center.signed_in_today' : words))
    } catch (cause) {
      track('task_checkin_failed', card, messageOf(cause))
      // Passed on so that useAction can tell the user. The reload below runs in either case.
      throw cause
    } finally {
      void load()
    }
  }, 'profile.tasks_center.sign_in_failed_please_try_again')

  const { start, startingKey } = useTaskStart({
    scope: () => scope,
    track,
    // Called when the user leaves for a task. It keeps the cards as shown now, so the next arrival
    // can tell which of them were finished meanwhile.
    leaving: () => (snapshot = { tasks: tasks.value ?? [], at: Date.now() }),
  })

  return {
    tasks,
    isOpen,
    error,
    credits: computed(() => currentUser.value?.credit),
    isUserUnknown,
    // The set is reactive, so a button that asks here is updated when its key is added or removed.
    isClaiming: (card: TaskCard) => claimingKeys.has(taskCardKey(card)),
    isStarting: (card: TaskCard) => startingKey.value === taskCardKey(card),
    isCheckingIn,
    load,
    claim,
    checkIn,
    /** Handles a tap on a row's button. */
    tap(card: TaskCard) {
      track('task_click', card)
      // Claiming comes first, as a card can be claimable and in progress at once. No task is
      // started while a claim is running, even one of another card, so the user isn't taken to
      // another page before its outcome is shown.
      if (card.claimable) void claim(card)
      else if (isActionable(card) && claimingKeys.size === 0) void start(card)
    },
  }
}
