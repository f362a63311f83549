/** A bio that is being written. It outlives its page, until it is saved or somebody else signs in. */
import { ref } from 'vue'
import { onLogout } from '@/composables/useAuth'

export const bioDraft = ref<string>()
onLogout(() => (bioDraft.value = undefined))
