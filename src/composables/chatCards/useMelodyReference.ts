/** A melody that the server reads from a score. If it finds several, the user has to choose one. */
import { computed, readonly, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import { failureText } from '@/services/base/refusal'
import { getMelodyReference, resolveMelodyReference } from '@/services/melodyService'
import type { MelodyReference } from '@/utils/chat/types'
import { useMusicContinuation } from '../creationSource/useMusicContinuation'
import { useReferenceControls } from './referenceControls'
import type { PreviewTrack } from './usePlayerPreview'
import { refreshStatus, useStatusPoller } from './useStatusPoller'

const isLost = ({ status }: MelodyReference) => status === 'failed' || status === 'cancelled'

/**
 * The card has two inputs: its own polled `state`, and the melodies in the shared context, which
 * can trigger a request or supply a replacement. "needs_input" isn't final for the poller, as the
 * melody can still become ready.
 */
export function useMelodyReference(id: () => string, isActive: () => boolean) {
  const controls = useReferenceControls()
  const { updateMelodyReference } = useMusicContinuation()
  const { state, error, refresh } = useStatusPoller(
    id,
    getMelodyReference,
    isActive,
    (melody) => melody.status === 'ready' || isLost(melody),
  )
  // Also serves as a lock: while it is set, `choose` turns further choices down.
  const chosenId = ref('')
  const choiceError = ref('')

  watch(state, (melody) => {
    if (melody) updateMelodyReference(melody)
  })
  // requests the state when another part of the app has received a newer status of this melody
  watch(
    () => controls.context?.melody_references?.find((melody) => melody.id === id())?.status,
    (told) => {
      // A status equal to the polled one is ignored; otherwise a state that this card has itself
      // passed on could cause another request.
      if (told && told !== state.value?.status) void refresh()
    },
  )
  // Frees the lock for the new melody even if a choice for the old one is still under way.
  watch(id, () => {
    chosenId.value = ''
    choiceError.value = ''
  })

  /** A newer reading of the same score, if this one has failed or was cancelled. */
  const replacement = computed(() => {
    const melody = state.value
    // Without a source key nothing can be matched: two melodies that both lack one would otherwise
    // compare as equal.
    if (!melody?.source_key || !isLost(melody)) return undefined
    const { melody_references: melodies = [], state: now } = controls.context ?? {}
    return melodies.find(
      (other) =>
        other.id === now?.melody_reference_id &&
        other.status === 'ready' &&
        other.source_key === melody.source_key,
    )
  })
  const shown = computed(() => replacement.value ?? state.value)
  // No state yet counts as "queued", so a new card shows as preparing until its first answer or
  // error.
  const isPreparing = computed(
    () => !error.value && ['queued', 'processing'].includes(state.value?.status ?? 'queued'),
  )

  const title = computed(
    () => shown.value?.title || translate('chat.melody_preview.sheet_music_melody'),
  )
  // Follows `shown`, so a replacement brings its own id, title and audio. The URL stays empty
  // until the melody is ready.
  const track = computed<PreviewTrack>(() => ({
    id: `score:${shown.value?.id ?? id()}`,
    title: title.value,
    audioUrl: (shown.value?.status === 'ready' && shown.value.audio_url) || '',
    coverUrl: '',
    duration: String(shown.value?.duration ?? 0),
  }))

  const candidates = computed(() => {
    const melody = state.value
    const offered = melody?.status === 'needs_input' ? melody.resolution?.candidates : undefined
    return (offered ?? []).map((candidate) => {
      const title = candidate.label ?? ''
      // The candidate's id keeps the samples apart from each other and from the melody's own
      // track, e.g. `score:m1:c1` beside `score:m1`.
      const track: PreviewTrack = {
        id: `score:${id()}:${candidate.id}`,
        title,
        audioUrl: candidate.audio_url ?? '',
        coverUrl: '',
        duration: '15',
      }
      return { id: candidate.id, title, track }
    })
  })

  // A failed request comes first, then a replacement, and only then the melody's own status. The
  // default case covers "queued", "processing" and a state that hasn't arrived.
  const text = computed(() => {
    if (error.value) return error.value
    if (replacement.value) return translate('chat.melody_preview.updated_available_melodies')
    const melody = state.value
    switch (melody?.status) {
      case 'ready':
        return melody.melody_line?.label
          ? translate('chat.melody_preview.selected_melody', { value1: melody.melody_line.label })
          : ''
      case 'needs_input':
        return (
          melody.resolution?.message || translate('chat.melody_preview.melody_unrecognized_hint')
        )
      case 'failed':
        return melody.error?.message || translate('chat.melody_preview.incomplete_score_hint')
      case 'cancelled':
        return translate('chat.melody_preview.preparation_stopped')
      default:
        return translate('chat.melody_preview.preparing_melody')
    }
  })

  /** Sends the choice and updates every card that shows this melody. Resolves true if that worked. */
  async function choose(candidateId: string): Promise<boolean> {
    const asked = id()
    // Read before the request, so the version sent belongs to the candidates that were on offer
    // when the user chose.
    const resolution = state.value?.resolution
    if (chosenId.value || !resolution) return false
    chosenId.value = candidateId
    choiceError.value = ''
    // The card may be given another melody during an await; the outcome of this choice must then
    // leave its fields alone.
    const isSame = () => id() === asked
    try {
      const melody = await resolveMelodyReference(asked, candidateId, resolution.version)
      if (!isSame()) return false
      updateMelodyReference(melody)
      // Awaited so that `chosenId` stays set until the new state has been requested, which keeps a
      // second choice out meanwhile.
      await refreshStatus(asked)
      return isSame()
    } catch (reason) {
      if (isSame()) {
        choiceError.value = failureText(
          reason,
          'chat.melody_preview.failed_connect_just_now_try_again',
        )
        // Requests the state again, as it may have changed on the server despite the error. The
        // caller gets its false without waiting.
        void refresh()
      }
      return false
    } finally {
      // After a change of id, the lock may already belong to a choice for the new melody.
      if (isSame()) chosenId.value = ''
    }
  }

  // A failed request sets both `isProblem` and `isRetryable`. A lost melody sets only `isProblem`,
  // and no longer does once a replacement is found.
  return {
    /** The state of this melody itself, even while a newer reading is shown. */
    state,
    shown,
    title,
    track,
    text,
    isPreparing,
    isProblem: computed(
      () =>
        Boolean(error.value) ||
        (!replacement.value && state.value !== undefined && isLost(state.value)),
    ),
    /** True if the last request failed. `refresh` repeats it. */
    isRetryable: computed(() => Boolean(error.value)),
    candidates,
    choose,
    /** Id of the candidate that is being chosen. */
    chosenId: readonly(chosenId),
    choiceError: readonly(choiceError),
    refresh,
  }
}
