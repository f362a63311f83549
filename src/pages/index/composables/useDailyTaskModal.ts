/** Offers the daily credits until the user has taken them. */
import { ref, shallowRef } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { unwrap } from '@/services/base/unwrap'
import { dailyTaskService } from '@/services/dailyTaskService'
import { singleFlight } from '@/utils/singleFlight'
import { isDailyTaskModalSuppressed, suppressDailyTaskModalToday } from './dailyTaskModalThrottle'

export function useDailyTaskModal({ isDisabled }: { isDisabled(): boolean }) {
  const { loadUser } = useAuth()
  const showDailyTaskModal = ref(false)
  /** Undefined until the server has answered. */
  const dailyTaskCompletedToday = ref<boolean>()
  const dailyTaskInfo = shallowRef({ reward_credit: 0, validity_days: 0 })

  const ask = singleFlight(async () => {
    const user = await loadUser()
    if (!user || user.account_region === 'overseas' || isDailyTaskModalSuppressed()) return
    const status = unwrap(await dailyTaskService.checkDailyTask())
    dailyTaskInfo.value = status
    dailyTaskCompletedToday.value = Boolean(status.is_completed)
    showDailyTaskModal.value = !status.is_completed && status.show_claim_button !== false
  })

  return {
    showDailyTaskModal,
    dailyTaskCompletedToday,
    dailyTaskInfo,
    /** Rejects if the server doesn't tell whether the credits were taken. */
    async checkDailyTask() {
      if (!isDisabled() && !showDailyTaskModal.value) await ask()
    },
    closeDailyTaskModal: () => void (showDailyTaskModal.value = false),
    handleTaskClaimed() {
      suppressDailyTaskModalToday()
      dailyTaskCompletedToday.value = true
      void loadUser(true) // shows the new balance
    },
  }
}
