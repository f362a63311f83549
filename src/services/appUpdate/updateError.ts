import { type MessageKey, translate } from '@/locales/translate'

/** The reason why an update failed, as text for the user. */
export class UpdateError extends Error {
  constructor(key: MessageKey, values?: Record<string, string | number>) {
    super(translate(key, values))
  }
}
