/** Speech that becomes text in a composer. What hears it is loaded once it can be wanted. */
import { computed, effectScope, onScopeDispose, type Ref } from 'vue'
import { useConfig } from '@/composables/useConfig'
import { createVoiceState } from '@/composables/voice/recognition'
import { touchHeight } from '@/composables/voice/touchHeight'
import { latestOnly } from '@/utils/latestOnly'

type VoiceTyping = ReturnType<typeof import('./voiceTyping').createVoiceTyping>

export function useVoiceTyping(text: Ref<string>, requestLogin: () => void) {
  const { globalConfig } = useConfig()
  const state = createVoiceState()
  const begin = latestOnly()
  const scope = effectScope(true)
  onScopeDispose(() => {
    begin()
    scope.stop()
  })
  let typing: VoiceTyping | undefined

  async function load(): Promise<VoiceTyping> {
    const { createVoiceTyping } = await import('./voiceTyping')
    return (typing ??= scope.run(() => createVoiceTyping(text, state, requestLogin))!)
  }

  async function startListening(event: Event): Promise<void> {
    if (!voiceInputEnabled.value || state.isRecognizing.value) return

    const isHeld = begin()
    const height = touchHeight(event)
    const { start } = await load()
    if (isHeld()) await start(height, isHeld)
  }
  function stopListening() {
    begin()
    typing?.stop()
  }

  const voiceInputEnabled = computed(() => {
    const { enabled, transport } = globalConfig.value.voice_input ?? {}
    return enabled === true && transport === 'realtime_websocket_v2'
  })
  return {
    ...state,
    voiceInputEnabled,
    /** A phone's button is held. */
    isDesktopVoiceInput: computed(() => false),
    startListening,
    stopListening,
    cancelListening() {
      begin()
      typing?.cancel()
    },
    handleTouchMoveRecording: (event: Event) => typing?.move(event),
    toggleDesktopListening: (event: Event) =>
      state.isListening.value ? stopListening() : startListening(event),
  }
}
