import { wasTurnCancelled } from '@/services/agent/agentTurn'

/**
 * The outcome of a turn for its text. "answered": the conversation keeps it. "refused": it belongs back into
 * its field. "dropped": it is no longer needed, as stopping a turn takes its text back at once.
 */
export type TurnOutcome = 'answered' | 'refused' | 'dropped'

export const outcomeOfFailure = (error: unknown): TurnOutcome =>
  wasTurnCancelled(error) ? 'dropped' : 'refused'
