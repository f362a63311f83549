import { wasTurnCancelled } from '@/services/agent/agentTurn'

/**
 * Tells what becomes of a turn's text. "answered": it stays in the conversation. "refused": it returns to
 * its field. "dropped": nothing is left to do, as stopping a turn returns its text at once.
 */
export type TurnOutcome = 'answered' | 'refused' | 'dropped'

export const outcomeOfFailure = (error: unknown): TurnOutcome =>
  wasTurnCancelled(error) ? 'dropped' : 'refused'
