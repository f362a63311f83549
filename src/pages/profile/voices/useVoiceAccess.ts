/** Tells whether the user may clone a voice now, and the limits for a sample. */
import { computed, ref, shallowRef } from 'vue'
import { tierLevelLabel } from '@/composables/membership/membershipGate'
import { renewSession } from '@/composables/renewSession'
import { onLogout } from '@/composables/useAuth'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { unwrapLoosely } from '@/services/base/unwrap'
import { userVoicesApi } from '@/services/userVoicesApi'
import { keepTrying } from '@/utils/keepTrying'
import { singleFlight } from '@/utils/singleFlight'
import { readVoiceAccess } from './voiceAccess'
import { voiceErrorText } from './voiceErrors'

const TOLD_FOR = 2_600

export type VoiceAccessState = ReturnType<typeof useVoiceAccess>

export function useVoiceAccess() {
  const access = shallowRef(readVoiceAccess({}))
  const isKnown = ref(false)

  const load = singleFlight(async () => {
    const options = unwrapLoosely(await userVoicesApi.options(), [0], '')
    if (!options) throw new Error('the answer says nothing about voices')
    access.value = readVoiceAccess(options, access.value)
    isKnown.value = true
  })
  onLogout(() => {
    load.forget()
    access.value = readVoiceAccess({})
    isKnown.value = false
  })

  const refusal = computed(() => {
    const { canCreate, disabledReason, isEnabled, maxVoices, voiceCount } = access.value
    if (!isKnown.value || canCreate) return ''
    if (disabledReason) return disabledReason
    if (!isEnabled) return translate('profile.voice_manager.sound_cloning_permission_has_not_been')
    return maxVoices > 0 && voiceCount >= maxVoices
      ? translate('profile.voice_manager.the_number_of_timbres_is_full')
      : translate('profile.voice_manager.unable_to_create_sound_at_the')
  })

  /** The required plan, such as "VIP", if voices need a membership. */
  const tierLabel = computed(() => {
    const { requiresMembership, requiredTierLevel } = access.value.commerce
    if (!requiresMembership && !requiredTierLevel) return ''
    return tierLevelLabel(Math.max(1, requiredTierLevel))
  })

  const errorText = (error: unknown, fallback: PlainMessageKey) =>
    voiceErrorText(error, fallback, access.value.limits)

  return {
    access,
    isKnown,
    load,
    /** Reloads in the background. */
    refresh: keepTrying('[Voices] the options', load),
    /** The reason why no voice can be made; "" when one can. */
    refusal,
    tierLabel,
    errorText,
    /** Call this before creating a voice. It tells the user the reason if they can't. */
    async ensureCreateAccess(): Promise<boolean> {
      try {
        if (!isKnown.value) await load()
      } catch (error) {
        const key = 'profile.voice_manager.unable_to_read_sound_permissions_please'
        if (!renewSession(error)) showToast(errorText(error, key), { duration: TOLD_FOR })
        return false
      }
      if (refusal.value) showToast(refusal.value, { duration: TOLD_FOR })
      return !refusal.value
    },
  }
}
