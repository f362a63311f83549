/** The conversation's state for the draft cards in it, provided by its page. */
import { inject, type InjectionKey } from 'vue'
import { draftReferenceKey } from '@/utils/chat/draftKeys'
import { isAudioReferenceActive } from '@/utils/chat/draftSource'
import type {
  ChatMessage,
  ContinuationContext,
  LyricsDraft,
  ReferencePreset,
} from '@/utils/chat/types'
import { recordOf } from '@/utils/serverFields'
import { findReferenceStrength } from './referenceStrength'

export interface AcceptedDraft {
  taskId: number
  document: LyricsDraft
}

/** A reactive record, whose fields the conversation's page updates. */
export interface ReferenceControls {
  sessionId: string
  /** Strengths that the history remembers, by `draftReferenceKey`. */
  presets: ReadonlyMap<string, ReferencePreset>
  /** Accepted drafts by draft id; absent while another conversation is active. */
  acceptedDrafts?: ReadonlyMap<string, AcceptedDraft>
  sourceSelectorAvailable?: boolean
  /** A chosen source is being saved. */
  sourceSelecting?: boolean
  /** Absent while it loads. */
  context?: ContinuationContext
}

export const referenceControlsKey: InjectionKey<ReferenceControls> = Symbol('reference-controls')

export const useReferenceControls = (): ReferenceControls =>
  inject(referenceControlsKey, () => ({ sessionId: '', presets: new Map() }), true)

function confirmedPayloads(messages: ChatMessage[]): Record<string, unknown>[] {
  return messages.flatMap(({ role, extensions }) => {
    const isConfirmation =
      role === 'user' &&
      extensions?.source === 'draft_confirm' &&
      extensions.intent === 'confirm_lyrics_generate_music'
    return isConfirmation && extensions.payload ? [extensions.payload] : []
  })
}

/** Finds the drafts from which songs were ordered, by draft id. */
export function findAcceptedContinuationDrafts(
  messages: ChatMessage[],
): Map<string, AcceptedDraft> {
  const accepted = new Map<string, AcceptedDraft>()
  for (const payload of confirmedPayloads(messages)) {
    const document = recordOf(payload.draft) as LyricsDraft | undefined
    const draftId = document?.continuation?.draft_id
    const named = /^continuation-task-([1-9]\d*)$/.exec(String(payload.message_presentation_id))
    const taskId = named ? Number(named[1]) : payload.accepted_task_id
    if (draftId && Number.isSafeInteger(taskId) && (taskId as number) > 0) {
      accepted.set(draftId, { taskId: taskId as number, document: document! })
    }
  }
  return accepted
}

/** The strengths with which drafts were confirmed, by `draftReferenceKey`. */
export function findSavedReferencePresets(messages: ChatMessage[]): Map<string, ReferencePreset> {
  const presets = new Map<string, ReferencePreset>()
  for (const payload of confirmedPayloads(messages)) {
    const draft = recordOf(payload.draft) as LyricsDraft | undefined
    const key = draftReferenceKey(draft)
    const strength = findReferenceStrength(draft?.audio_reference_preset)
    if (key && strength && isAudioReferenceActive(draft!)) presets.set(key, strength.value)
  }
  return presets
}
