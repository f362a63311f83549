/**
 * The creations started on the home page since the app's launch. Only their first text is sent
 * automatically: any other link could contain a text that the user never wrote, and a turn can cost
 * credits.
 */
import { onLogout } from './useAuth'

const announced = new Set<string>()

export const announceFirstTurn = (requestId: string): void => void announced.add(requestId)

export const isFirstTurnAnnounced = (requestId: string): boolean => announced.has(requestId)

onLogout(() => announced.clear())
