import { recordOf } from './serverFields'

/** The offer in a refusal for want of a membership. */
export interface UpgradeAction {
  type: string
  url?: string
  toast_text?: string
  copy_id?: string
}

export const isMembershipAction = (value: unknown): value is UpgradeAction =>
  recordOf(value)?.type === 'membership'
