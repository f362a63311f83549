/** New badges to celebrate, one after the other. */
import { computed, shallowRef } from 'vue'
import { appEvents } from '@/runtime/events'
import { unwrap } from '@/services/base/unwrap'
import { badgeCelebrationApi } from '@/services/badgeService'
import { onUserChanged } from '@/utils/authToken'
import type { BadgeCelebration } from '@/utils/badges'
import { withinTime } from '@/utils/withinTime'
import { openCelebrationBadgeView } from './openBadge'

/** Longest time in ms from the tap until the badge's page opens. Later it would seem to open by itself. */
const LONGEST_WAIT = 1_000

/** Tells the server that the badge was celebrated. If that fails, it will be celebrated again. */
async function acknowledge({ id }: BadgeCelebration): Promise<void> {
  try {
    unwrap(await badgeCelebrationApi.acknowledge(id))
    appEvents.emit('badge-wall-updated')
  } catch (error) {
    console.warn('[FestivalBadge] the celebration stays pending', error)
  }
}

export function useCelebrations() {
  const waiting = shallowRef<BadgeCelebration[]>([])
  onUserChanged(() => (waiting.value = []))

  return {
    celebration: computed(() => waiting.value.at(0)),
    add: (celebrations: BadgeCelebration[]) =>
      void (waiting.value = [...waiting.value, ...celebrations]),
    /** Drops the waiting badges without showing them. */
    clear: () => void (waiting.value = []),
    async close(wantsView = false): Promise<void> {
      const [celebration, ...others] = waiting.value
      if (!celebration) return
      waiting.value = others
      const done = acknowledge(celebration)
      if (!wantsView) return
      await withinTime(done, LONGEST_WAIT).catch(() => {})
      openCelebrationBadgeView(celebration)
    },
  }
}
