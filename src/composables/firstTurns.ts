/**
 * The creations that the home page has started in this run. Only their first words go out by themselves:
 * any other link could open the chat with a text that the user never wrote, and a turn can cost.
 */
import { onLogout } from './useAuth'

const announced = new Set<string>()

export const announceFirstTurn = (requestId: string): void => void announced.add(requestId)

export const isFirstTurnAnnounced = (requestId: string): boolean => announced.has(requestId)

onLogout(() => announced.clear())
