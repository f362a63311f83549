import { recordOf } from './serverFields'

/** The server's offer when it refuses something that needs a membership. */
export interface UpgradeAction {
  type: string
  url?: string
  toast_text?: string
  copy_id?: string
}

export const isMembershipAction = (value: unknown): value is UpgradeAction =>
  recordOf(value)?.type === 'membership'
