/** The card of a draft: its price, and the last choices before songs are ordered. */
import { computed, shallowRef, watch } from 'vue'
import { translate } from '@/locales/translate'
import type { UserVoice } from '@/services/userVoicesApi'
import type { LyricsDraft, MelodyReference, ReferencePreset } from '@/utils/chat/types'
import { draftCost } from './draftCost'
import { useDraftReference } from './useDraftReference'
import { useDraftSource } from './useDraftSource'
import { useDraftVoice } from './useDraftVoice'

export type DraftState =
  /** Still being written by the agent. */
  | 'writing'
  /** The draft's source, melody or songs aren't known yet. */
  | 'syncing'
  /** A reference strength is on its way to the server. */
  | 'saving'
  /** The conversation's source has changed since the draft was written. */
  | 'outdated'
  /** The melody could not be prepared. */
  | 'unusable'
  /** Songs were ordered from this draft. */
  | 'made'
  | 'ready'

export interface DraftCard {
  /** The message's own record: choices are written into it. */
  data(): LyricsDraft
  requestId(): string
  isStreaming(): boolean
  isActive(): boolean
  /** Undefined while they are not known yet, null when the user can't have any. */
  voices(): UserVoice[] | null | undefined
}

const isUnusable = ({ status, resolution }: MelodyReference) =>
  ['failed', 'cancelled'].includes(status) ||
  (status === 'needs_input' && !resolution?.candidates?.length)

export function useDraftCard(card: DraftCard) {
  const draft = card.data
  // False while the draft is being written, as its id may be incomplete.
  const isWritten = () => !card.isStreaming()
  const source = useDraftSource(draft, () => card.isActive() && isWritten(), isWritten)
  const reference = useDraftReference(draft, source)
  const voice = useDraftVoice(draft, card.voices, source)
  const melody = shallowRef<MelodyReference>()

  watch(
    [() => draft().draft_reference, card.requestId],
    ([known, request_id]) => {
      if (!known && request_id) draft().draft_reference = { request_id, revision: 0 }
    },
    { immediate: true },
  )

  const state = computed<DraftState>(() => {
    if (card.isStreaming()) return 'writing'
    const { controls, generatedTask } = source
    const melodyId = generatedTask.value ? undefined : draft().melody_reference_id
    const known = melody.value?.id === melodyId ? melody.value : undefined
    const isSyncing = source.isLoading.value || source.isReading.value || controls.sourceSelecting
    if (isSyncing || (melodyId && !known)) return 'syncing'
    if (source.isOutdated.value) return 'outdated'
    if (melodyId && isUnusable(known!)) return 'unusable'
    if (reference.isSaving.value) return 'saving'
    return generatedTask.value ? 'made' : 'ready'
  })
  const canConfirm = computed(() => state.value === 'ready' || state.value === 'made')

  /** In credits. */
  const cost = computed(() => draftCost(Boolean(card.voices() && voice.selected.value)))

  const label = computed(() => {
    const value1 = cost.value
    switch (state.value) {
      case 'writing':
        return translate('chat.draft.processing')
      case 'syncing':
        return translate('chat.draft.synchronizing_creation_methods')
      case 'outdated':
        return translate('chat.draft.continue_dialogue_update_plan')
      case 'unusable':
        return translate('chat.draft.unable_restore_melody_yet')
      case 'made':
        return translate('chat.draft.view_generated_results')
      default:
        return draft().continuation?.intent === 'revise'
          ? translate('chat.draft_editor.generate_modified_version_credits', { value1 })
          : translate('chat.draft.confirm_generation_cost', { value1 })
    }
  })

  async function chooseStrength(preset: ReferencePreset): Promise<void> {
    if (canConfirm.value) await reference.choose(preset)
  }

  /** Returns a copy of the draft with the user's choices, or undefined if it can't be confirmed now. */
  function confirmed(): LyricsDraft | undefined {
    if (!canConfirm.value) return undefined
    const fields = reference.confirmedFields()
    const singer = card.voices() ? voice.selected.value : undefined
    return JSON.parse(
      JSON.stringify({
        ...draft(),
        ...fields,
        voice_id: singer && Number(singer.id),
        voice_name: singer && (singer.name ?? ''),
      }),
    )
  }

  return {
    state,
    canConfirm,
    label,
    cost,
    confirmed,
    reference,
    isStrengthShown: computed(
      () => reference.isInUse.value && !['syncing', 'outdated'].includes(state.value),
    ),
    chooseStrength,
    toggleReference: reference.toggle,
    /** Called by the card that follows the draft's melody. */
    followMelody: (told: MelodyReference | undefined) => void (melody.value = told),
    voice,
    chooseVoice: voice.choose,
  }
}
