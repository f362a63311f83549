/** The recording or melody that a draft builds on: whether it is used, and how closely it is followed. */
import { computed, ref, watch } from 'vue'
import { translate } from '@/locales/translate'
import { draftReferenceKey } from '@/utils/chat/draftKeys'
import { findContinuationSourceAudio, isAudioCoverType } from '@/utils/chat/draftSource'
import { referenceAudioUrl } from '@/utils/chat/referenceAudio'
import type { LyricsDraft, ReferencePreset } from '@/utils/chat/types'
import { useDraftReferencePresets } from '../creationSource/useDraftReferencePresets'
import { useAction } from '../useAction'
import { choicesOf, keepChoices } from './draftChoices'
import { findReferenceStrength, referenceStrengthOf, strengthFields } from './referenceStrength'
import type { useDraftSource } from './useDraftSource'
import type { PreviewTrack } from './usePlayerPreview'

export function useDraftReference(
  draft: () => LyricsDraft,
  { controls, isWritten, generatedTask, isLoading, isOutdated }: ReturnType<typeof useDraftSource>,
) {
  const { saveReferencePreset, savedReferencePreset, savedReferenceDocument } =
    useDraftReferencePresets()
  /** The cover type to restore when the reference is switched on again. */
  const knownCoverType = ref('upload_cover')

  const audioUrl = computed(() => referenceAudioUrl(draft()))
  const hasMelody = computed(() => Boolean(draft().melody_reference_id))
  const hasReference = computed(() => hasMelody.value || audioUrl.value !== '')
  const isInUse = computed(
    () => hasMelody.value || (audioUrl.value !== '' && draft().cover_type !== 'none'),
  )
  /** True if the reference belongs to the whole conversation, so that it can't be switched off for one draft. */
  const isFixed = computed(() => hasMelody.value || Boolean(draft().continuation?.source_audio))

  const track = computed<PreviewTrack>(() => {
    const unnamed = isLoading.value ? 'chat.draft.reading_audio_name' : 'chat.draft.reference_audio'
    const { title } = findContinuationSourceAudio(draft(), controls.context ?? {}) ?? {}
    return {
      id: `draft-audio:${audioUrl.value}`,
      title: title || translate(unnamed),
      audioUrl: audioUrl.value,
      coverUrl: '',
      duration: String(draft().continuation?.source_audio?.duration ?? ''),
    }
  })

  watch(
    [() => draft().cover_type, audioUrl],
    ([coverType, url], [, urlBefore]) => {
      if (!url) return
      if (isAudioCoverType(coverType)) knownCoverType.value = coverType!
      else if (url !== urlBefore) knownCoverType.value = 'upload_cover'
    },
    { immediate: true, flush: 'sync' },
  )

  const setStrength = (preset?: ReferencePreset) =>
    Object.assign(
      draft(),
      strengthFields(findReferenceStrength(preset) ?? referenceStrengthOf(draft())),
    )

  function switchOn(): void {
    Object.assign(draft(), { audio_reference_enabled: true, cover_type: knownCoverType.value })
  }

  function toggle(): void {
    if (!audioUrl.value) return
    if (isInUse.value) {
      Object.assign(draft(), { audio_reference_enabled: false, cover_type: 'none' })
    } else {
      switchOn()
      setStrength()
    }
  }

  const { run: save, isBusy: isSaving } = useAction(async (preset: ReferencePreset) => {
    const target = draft()
    Object.assign(target, await saveReferencePreset(controls.sessionId, target, preset))
  }, 'chat.draft.reference_strength_save_failed')

  /**
   * Saves the strength on the server if the conversation has a source selector, otherwise only in the
   * draft.
   */
  async function choose(preset: ReferencePreset): Promise<void> {
    if (preset === referenceStrengthOf(draft()).value) return
    if (controls.sourceSelectorAvailable && controls.sessionId) await save(preset)
    else {
      if (!isInUse.value) switchOn()
      setStrength(preset)
    }
    keepChoices(controls.sessionId, { strength: referenceStrengthOf(draft()).value })
  }

  /** Returns the user's last choice in this conversation, for a draft without a strength of its own. */
  const inherited = () =>
    isWritten() && isInUse.value && !draft().audio_reference_preset
      ? choicesOf(controls.sessionId).strength
      : undefined
  const saved = computed(
    () =>
      savedReferencePreset(draft(), controls.sessionId) ??
      controls.presets.get(draftReferenceKey(draft())) ??
      inherited(),
  )
  watch(
    [saved, isSaving, generatedTask],
    () => {
      const isDecided = generatedTask.value && draft().audio_reference_preset
      if (!findReferenceStrength(saved.value) || isSaving.value || isDecided) return
      setStrength(saved.value)
      if (generatedTask.value) return
      const continuation = savedReferenceDocument(draft(), controls.sessionId)?.continuation
      if (continuation) draft().continuation = continuation
    },
    { immediate: true },
  )

  /** Returns the draft fields that describe these choices, for the confirmed copy. */
  function confirmedFields(): Partial<LyricsDraft> {
    if (!hasReference.value) return {}
    if (!isInUse.value) {
      return {
        audio_reference_enabled: false,
        cover_type: 'none',
        audio_url: '',
        generation_reference_id: '',
        audio_reference_preset: undefined,
        weirdness_constraint: undefined,
        style_weight: undefined,
        audio_weight: undefined,
      }
    }
    if (!isFixed.value || draft().audio_reference_preset) setStrength()
    const own = draft().cover_type
    const cover_type = isAudioCoverType(own) ? own : own ? 'upload_cover' : knownCoverType.value
    return { audio_reference_enabled: true, cover_type }
  }

  return {
    track,
    label: computed(() =>
      translate(
        isOutdated.value
          ? 'chat.draft.original_plan_reference_not_selected'
          : 'chat.draft.reference_audio',
      ),
    ),
    hasMelody,
    hasReference,
    isInUse,
    /** True if only this draft uses the recording, so that it can be switched off. */
    isOptional: computed(
      () => audioUrl.value !== '' && !isFixed.value && !controls.sourceSelectorAvailable,
    ),
    strength: computed(() => referenceStrengthOf(draft()).value),
    isSaving,
    toggle,
    choose,
    confirmedFields,
  }
}
