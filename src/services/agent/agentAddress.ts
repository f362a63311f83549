/** Addresses and headers for the agent, whose requests have no common parameters and no signature. */
import { readAuthToken } from '@/utils/authToken'
import { buildEnv } from '@/utils/buildEnv'
import { acceptLanguageHeader } from '../base/apiClient'

export const agentUrl = (path: string): string => buildEnv.AGENT_API_URL + path

export function agentHeaders(): Record<string, string> {
  const token = readAuthToken()
  return {
    ...acceptLanguageHeader(),
    'Content-Type': 'application/json',
    ...(token && { Authorization: `Bearer ${token}` }),
  }
}
