/** Where the AI services that work on the user's songs say what they do with the data. */
import { buildEnv } from './buildEnv'

const site = `${buildEnv.H5_BASE_URL}/partners`

export const partnerPolicies = {
  minimax: `${site}/minimax`,
  volcanoEngine: `${site}/volcano-engine`,
}
