/** Tells whether the server has paused creation or limited the service. */
import { computed, readonly, ref, shallowRef } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onReachable } from '@/runtime/network'
import { apiClient } from '@/services/base/apiClient'
import { isSuccess } from '@/services/base/unwrap'

export interface DegradationStatus {
  degraded: boolean
  /** 1: nothing can be created. 2: only a notice, which the user may close. */
  level: number
  title: string
  content: string
}

const FRESH_FOR = 120_000
/** Time in ms to read a whole sentence. */
const TOLD_FOR = 2_500

const allIsWell: DegradationStatus = { degraded: false, level: 0, title: '', content: '' }

const info = shallowRef(allIsWell)
const isLoading = ref(false)
let degradationFetchedAt = 0
/** The last request has failed. */
let isUnknown = false

export const degradationInfo = readonly(info)
export const isDegraded = computed(() => info.value.degraded)
export const degradationLevel = computed(() => info.value.level)
export const isCreationBlocked = computed(() => isDegraded.value && degradationLevel.value === 1)
export const degradationLoading = readonly(isLoading)

/** Returns true, and tells the user, while nothing can be created. */
export function refuseWhileCreationBlocked(): boolean {
  if (!isCreationBlocked.value) return false
  const { content, title } = info.value
  const text = content || title || translate('chat.composer.maintenance_notice')
  showToast(text, { duration: TOLD_FOR })
  return true
}

/** Never rejects. If the server doesn't answer, nothing is blocked, so that an outage isn't made worse. */
export async function fetchDegradationStatus(force = false): Promise<void> {
  const startedAt = Date.now()
  if (isLoading.value || (!force && startedAt - degradationFetchedAt < FRESH_FOR)) return
  isLoading.value = true
  try {
    const answer = await apiClient.get<DegradationStatus | undefined>(
      '/serv/api/v1/config/service-degradation',
    )
    info.value = (isSuccess(answer) && answer.data) || allIsWell
    isUnknown = false
  } catch (error) {
    console.error('[ServiceDegradation] the state of the service is unknown', error)
    info.value = allIsWell
    isUnknown = true
  }
  degradationFetchedAt = startedAt
  isLoading.value = false
}
onReachable(() => void (isUnknown && fetchDegradationStatus(true)))
