/** The unsaved bio. It is kept when its page closes, until it is saved or the user logs out. */
import { ref } from 'vue'
import { onLogout } from '@/composables/useAuth'

export const bioDraft = ref<string>()
onLogout(() => (bioDraft.value = undefined))
