/**
 * Tasks that failed to make songs. Their credits were refunded, and songs can be ordered from the same
 * draft again.
 */
import { shallowReactive } from 'vue'
import { onLogout } from '../useAuth'

const failed = shallowReactive(new Set<string>())
onLogout(() => failed.clear())

export const noteFailedTask = (id: string | number): void => void failed.add(String(id))

export const hasTaskFailed = (id: string | number | undefined): boolean => failed.has(String(id))
