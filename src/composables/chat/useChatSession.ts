/** The id of the current conversation. The server knows a new one only after its first turn. */
import { ref } from 'vue'
import { onLogout } from '../useAuth'

const sessionId = ref<string | null>(null)

const createNewSession = (): string => (sessionId.value = crypto.randomUUID())

const session = {
  sessionId,
  createNewSession,
  ensureSession: (): string => sessionId.value || createNewSession(),
  setSessionId: (id: string) => void (sessionId.value = id),
  resetSession: () => void createNewSession(),
}

onLogout(() => (sessionId.value = null))

export const useChatSession = () => session

export const isActiveSession = (id: string): boolean =>
  id.trim() !== '' && id.trim() === sessionId.value?.trim()
