/** Speech input for a composer. The code that recognises speech is loaded separately. */
import { computed, effectScope, onScopeDispose, type Ref } from 'vue'
import { useAuth } from '@/composables/useAuth'
import { useConfig } from '@/composables/useConfig'
import { createVoiceState } from '@/composables/voice/recognition'
import { touchHeight } from '@/composables/voice/touchHeight'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { onPageHide } from '@/runtime/lifecycle'
import { latestOnly } from '@/utils/latestOnly'

/**
 * Naming the type this way doesn't load the module. That happens in `load`.
 */
type VoiceTyping = ReturnType<typeof import('./voiceTyping').createVoiceTyping>

/** Longest press in ms that counts as a tap. */
const TAP = 300

export function useVoiceTyping(text: Ref<string>, requestLogin: () => void) {
  const { globalConfig } = useConfig()
  const state = createVoiceState()
  const begin = latestOnly()
  // The typing code is created after an await, when the component's own scope is no longer active.
  // This detached scope collects its effects, and has to be stopped by hand.
  const scope = effectScope(true)
  onScopeDispose(() => {
    begin()
    scope.stop()
  })
  let typing: VoiceTyping | undefined
  let pressedAt = 0

  async function load(): Promise<VoiceTyping> {
    const { createVoiceTyping } = await import('./voiceTyping')
    // Two presses may wait for the import together; `??=` runs after it, so they share one
    // instance.
    return (typing ??= scope.run(() => createVoiceTyping(text, state, requestLogin))!)
  }

  async function startListening(event: Event): Promise<void> {
    if (!voiceInputEnabled.value || state.isRecognizing.value) return

    pressedAt = Date.now()
    // Each call of `begin` outdates the check returned by the one before. Releasing the button,
    // hiding the page or disposing the field therefore stops a start that is still waiting.
    const isHeld = begin()
    const height = touchHeight(event)
    const { start } = await load()
    if (isHeld()) await start(height, isHeld)
  }
  function stopListening() {
    begin()
    // A release after 301 ms ends the speech normally; one after 300 ms still counts as a tap,
    // which cancels it and shows a signed-in user the hint.
    if (Date.now() - pressedAt > TAP) return void typing?.stop()
    typing?.cancel()
    if (useAuth().isAuthenticated()) showToast(translate('chat.voice_input.hold_to_speak'))
  }
  onPageHide(() => {
    begin()
    typing?.interrupt()
  })

  // Both settings must match, so voice input stays off while the configuration has no
  // `voice_input`.
  const voiceInputEnabled = computed(() => {
    const { enabled, transport } = globalConfig.value.voice_input ?? {}
    return enabled === true && transport === 'realtime_websocket_v2'
  })
  return {
    ...state,
    voiceInputEnabled,
    /** Always false, as the voice button of a phone is held, not clicked. */
    isDesktopVoiceInput: computed(() => false),
    startListening,
    stopListening,
    // Does nothing until the typing code is loaded.
    handleTouchMoveRecording: (event: Event) => typing?.move(event),
    toggleDesktopListening: (event: Event) =>
      state.isListening.value ? stopListening() : startListening(event),
  }
}
