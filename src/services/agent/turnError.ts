/** The reasons why a turn failed. */
import { translate } from '@/locales/translate'
import { asRecord, firstFilled } from '@/utils/serverFields'
import { ApiError } from '../base/apiError'

export class TurnError extends ApiError {
  override readonly name: string = 'TurnError'
  /** Trying again would end the same way. */
  readonly noRetry?: boolean
  /** The server takes no turns at present, or none from this user. */
  readonly isDegradation?: boolean
  /** The socket never opened: the turn has not been sent. */
  readonly beforeOpen?: boolean
  /** "RESUME_NOT_FOUND", "LLM_FAILED" … */
  readonly errorCode?: string
  readonly retryable?: boolean
  readonly recoveryAction?: string
  readonly projectId?: string
  /** The server's offer, such as a membership. */
  readonly upgradeAction?: unknown

  constructor(message: string, details: Partial<Omit<TurnError, keyof Error>> = {}) {
    super(message)
    Object.assign(this, details)
  }
}

/** The server asks the user for something first, such as a membership or credits. */
export class BusinessActionError extends TurnError {
  override readonly name = 'BusinessActionError'
  readonly isBusinessAction = true
  readonly businessMessage: string

  constructor(message: unknown, upgradeAction: unknown, errorKey?: unknown) {
    super(typeof message === 'string' && message ? message : translate('common.failed'), {
      noRetry: true,
      upgradeAction,
      ...(typeof errorKey === 'string' && { errorKey }),
    })
    this.businessMessage = this.message
  }
}

/** Reads the action from a record in a stream, whose fields may be inside its `data`. */
export function readBusinessAction(frame: Record<string, unknown>): BusinessActionError {
  const data = asRecord(frame.data)
  return new BusinessActionError(
    firstFilled(data.message, frame.message),
    firstFilled(data.upgrade_action, frame.upgrade_action),
    firstFilled(data.error_key, frame.error_key),
  )
}

export const loginRequired = (): TurnError =>
  new TurnError(translate('errors.login_required'), { noRetry: true, status: 401 })
