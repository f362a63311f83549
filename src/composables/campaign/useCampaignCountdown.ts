/** The time left for an offer. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import type { CampaignSlot } from '@/services/campaignService'

const DAY = 86_400

const twoDigits = (value: number) => String(value).padStart(2, '0')
/** Returns hours, minutes and seconds, e.g. "01", "02", "05". The hours may have more than two digits. */
export const clockParts = (seconds: number): string[] =>
  [Math.floor(seconds / 3_600), Math.floor((seconds % 3_600) / 60), seconds % 60].map(twoDigits)

export function useCampaignCountdown(
  campaign: () => CampaignSlot | undefined,
  onExpired: () => void,
) {
  const now = ref(Date.now())
  let syncedAt = now.value
  let synced = 0
  let isReported = false
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)

  const hasStarted = () => campaign()?.state?.has_started === true
  // Counts from the server's number, using only the time passed on the device: 90 seconds received
  // 12.7 s ago leave 78. An offer that hasn't started has 0 left, so tick checks hasStarted before
  // it reports an expiry.
  const remainingSeconds = computed(() => {
    const passed = Math.floor((now.value - syncedAt) / 1_000)
    return hasStarted() ? Math.max(0, synced - passed) : 0
  })

  function tick() {
    now.value = Date.now()
    if (!hasStarted() || remainingSeconds.value > 0 || isReported) return
    isReported = true
    stop()
    onExpired()
  }

  // The getter returns a new array each time, so when the campaign is replaced the count restarts,
  // even if the values are equal.
  watch(
    () => {
      const { campaign_code, state } = campaign() ?? {}
      return [campaign_code, state?.status, state?.remaining_seconds, state?.has_started]
    },
    () => {
      stop()
      synced = Math.max(0, Number(campaign()?.state?.remaining_seconds) || 0)
      isReported = false
      syncedAt = Date.now()
      // An offer that arrives with no time left is reported here, without starting a timer. On the
      // immediate first run, onExpired is thus called before useCampaignCountdown has returned.
      tick()
      if (hasStarted() && !isReported) timer = setInterval(tick, 1_000)
    },
    { immediate: true },
  )
  onScopeDispose(stop)

  return {
    remainingSeconds,
    /** "1 days 01:01:01"; empty when there is no time left. */
    countdownText: computed(() => {
      const seconds = remainingSeconds.value
      // 90,061 seconds are one day and 3,661 seconds, so the clock part is "01:01:01".
      const clock = clockParts(seconds % DAY).join(':')
      if (seconds < DAY) return seconds ? clock : ''
      const value1 = Math.floor(seconds / DAY)
      return translate('ui.campaign_countdown.days', { value1, value2: clock })
    }),
    /** "25:01:01" */
    countdownTextCompact: computed(() =>
      remainingSeconds.value ? clockParts(remainingSeconds.value).join(':') : '',
    ),
  }
}
