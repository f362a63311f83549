import { wasTurnCancelled } from '@/services/agent/agentTurn'

/**
 * The outcome of a turn for its words. "answered": the conversation keeps them. "refused": they belong
 * back into the field that they came from. "dropped": nobody waits for them; who stops a turn takes its
 * words back at once.
 */
export type TurnOutcome = 'answered' | 'refused' | 'dropped'

export const outcomeOfFailure = (error: unknown): TurnOutcome =>
  wasTurnCancelled(error) ? 'dropped' : 'refused'
