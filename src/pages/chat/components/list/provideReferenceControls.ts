/** Tells the draft cards in a conversation what its next song builds on, and which drafts became songs. */
import { computed, type ComputedRef, provide, reactive, type Ref } from 'vue'
import { useChat } from '@/composables/chat/useChat'
import {
  findAcceptedContinuationDrafts,
  findSavedReferencePresets,
  referenceControlsKey,
} from '@/composables/chatCards/referenceControls'
import type { ContinuationContext } from '@/utils/chat/types'

interface Host {
  sessionId(): string
  /** True while the store holds the conversation of this list. */
  isCurrentSession: ComputedRef<boolean>
  continuation: {
    isAvailable: ComputedRef<boolean>
    isBusy: Ref<boolean>
    context: ComputedRef<ContinuationContext | undefined>
  }
}

export function provideReferenceControls({ sessionId, isCurrentSession, continuation }: Host) {
  const { messages } = useChat()
  const whileCurrent = <Value>(read: () => Value) =>
    computed(() => (isCurrentSession.value ? read() : undefined))
  const controls = reactive({
    sessionId: computed(sessionId),
    presets: computed(() =>
      findSavedReferencePresets(isCurrentSession.value ? messages.value : []),
    ),
    acceptedDrafts: whileCurrent(() => findAcceptedContinuationDrafts(messages.value)),
    sourceSelectorAvailable: whileCurrent(() => continuation.isAvailable.value),
    sourceSelecting: continuation.isBusy,
    context: whileCurrent(() => continuation.context.value),
  })
  provide(referenceControlsKey, controls)
}
