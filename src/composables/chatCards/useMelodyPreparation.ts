/** A confirmed draft whose melody is still being prepared. Afterwards, the server makes the songs by itself. */
import { computed } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { getMelodyGeneration } from '@/services/melodyService'
import type { MelodyGeneration, MelodyReference } from '@/utils/chat/types'
import { useStatusPoller } from './useStatusPoller'

/** A score that could not be read isn't final, as the user may still solve the problem. */
const isFinal = ({ status, error }: MelodyGeneration) =>
  ['queued', 'cancelled'].includes(status) ||
  (status === 'failed' && error?.code !== 'SCORE_REFERENCE_FAILED')

export function useMelodyPreparation(id: () => string, isActive: () => boolean) {
  const { state, error, refresh } = useStatusPoller(id, getMelodyGeneration, isActive, isFinal)
  const hasStopped = computed(() => ['failed', 'cancelled'].includes(state.value?.status ?? ''))

  const title = computed(() => {
    let message: PlainMessageKey = 'chat.melody_preparation.preparing_melody'
    if (hasStopped.value) message = 'chat.melody_preparation.production_not_started_yet'
    else if (state.value?.resolution) message = 'chat.melody_preparation.creative_plan_reserved'
    return translate(message)
  })

  const text = computed(() => {
    const told = state.value
    if (error.value) return error.value
    if (hasStopped.value) {
      return told?.error?.message || translate('chat.melody_preparation.draft_preserved_hint')
    }
    const isUnsettled = told?.resolution && !told.resolution.candidates?.length
    return translate(
      isUnsettled
        ? 'chat.melody_preparation.plan_preserved_hint'
        : 'chat.melody_preparation.melody_preparation_hint',
    )
  })

  /** Requests the new state when the card of the melody reports that its problem is solved. */
  function followReference(melody: MelodyReference | undefined): void {
    if (melody && melody.status !== 'needs_input' && state.value?.resolution) void refresh()
  }

  return {
    title,
    text,
    /** Id of the melody with a problem that the user has to solve, or has solved. */
    reference: computed(() => (state.value?.resolution ? state.value.reference_id : undefined)),
    /** Set once the songs are being made. Their card then replaces this one. */
    taskId: computed(() => (state.value?.status === 'queued' ? state.value.task_id : undefined)),
    isRetryable: computed(() => Boolean(error.value)),
    followReference,
    refresh,
  }
}
