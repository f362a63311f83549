/** Tells whether a draft still has its conversation's source, and whether songs were made from it. */
import { computed, ref, shallowRef, watch } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { type ContinuationDraft, getContinuationDraft } from '@/services/continuationService'
import { isContinuationDocumentChanged, isSameContinuationSource } from '@/utils/chat/draftSource'
import type { LyricsDraft } from '@/utils/chat/types'
import { latestOnly } from '@/utils/latestOnly'
import { hasTaskFailed } from './failedTasks'
import { useReferenceControls } from './referenceControls'

export function useDraftSource(
  draft: () => LyricsDraft,
  isActive: () => boolean,
  isWritten: () => boolean,
) {
  const controls = useReferenceControls()
  const record = shallowRef<ContinuationDraft>()
  const isReading = ref(false)
  const begin = latestOnly()

  const isMismatch = computed(() => {
    const { sourceSelectorAvailable, context } = controls
    return (
      Boolean(sourceSelectorAvailable && context) && !isSameContinuationSource(draft(), context!)
    )
  })

  /** The last order of songs from this draft. */
  const accepted = computed(() =>
    controls.acceptedDrafts?.get(draft().continuation?.draft_id ?? ''),
  )
  /**
   * Id of the task that makes songs from this draft. Undefined if the draft was changed since, or the task
   * has failed.
   */
  const generatedTask = computed(() => {
    const known = record.value
      ? { taskId: record.value.generation_task_id, document: record.value.document }
      : accepted.value
    const isChanged = known && isContinuationDocumentChanged(draft(), known.document)
    const task = known ? known.taskId : draft().continuation?.accepted_task_id
    return isChanged || hasTaskFailed(task) ? undefined : task
  })

  // Asks the server whether an outdated draft was already made into songs.
  watch(
    [isMismatch, () => draft().continuation?.draft_id, () => controls.sessionId, isActive],
    async ([mismatch, draftId, sessionId, active]) => {
      const isLatest = begin()
      const held = record.value?.document.continuation
      const isOwn = held?.draft_id === draftId && held?.session_id === sessionId
      if (!isOwn) record.value = undefined
      isReading.value = false
      const isKnown = record.value?.generation_task_id
      const { flow_version, session_id } = draft().continuation ?? {}
      // No songs can be ordered here from another conversation's draft, so its state isn't requested.
      const isContinuation = flow_version === 1 && session_id === sessionId
      if (!mismatch || !draftId || !sessionId || !active || isKnown || !isContinuation) return
      isReading.value = true
      try {
        const answer = await getContinuationDraft(sessionId, draftId)
        if (isLatest()) record.value = answer
      } catch (error) {
        console.warn('[Draft] its state could not be read', error)
        if (isLatest()) showToast(translate('chat.draft.production_status_unavailable'))
      } finally {
        if (isLatest()) isReading.value = false
      }
    },
    { immediate: true },
  )

  return {
    controls,
    isWritten,
    accepted,
    generatedTask,
    isLoading: computed(() => Boolean(controls.sourceSelectorAvailable && !controls.context)),
    isReading,
    isOutdated: computed(() => isMismatch.value && !generatedTask.value),
  }
}
