/**
 * The conversations begun on the home page since the app's launch. The chat page finds the first text in its
 * address, and sends it by itself only for these. Any other link could contain a text that the user never
 * wrote, and a turn can cost credits.
 */
import { onLogout } from './useAuth'

const announced = new Set<string>()

export const announceFirstTurn = (requestId: string): void => void announced.add(requestId)

export const isFirstTurnAnnounced = (requestId: string): boolean => announced.has(requestId)

onLogout(() => announced.clear())
