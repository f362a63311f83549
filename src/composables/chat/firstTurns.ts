/**
 * The conversations begun on the home page since the app's launch. The chat page finds the first text in its
 * address, and sends it by itself only for these. Any other link could contain a text that the user never
 * wrote, and a turn can cost credits.
 */
import { onLogout } from '../useAuth'

const announced = new Set<string>()

export const announceFirstTurn = (requestId: string): void => void announced.add(requestId)

/** Returns true for the first page that asks. If its address is opened again, the turn isn't sent again. */
export const takeFirstTurn = (requestId: string): boolean => announced.delete(requestId)

onLogout(() => announced.clear())
