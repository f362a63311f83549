import { type MessageKey, translate } from '@/locales/translate'

/** Why an update didn't come about, in words for the user. */
export class UpdateError extends Error {
  constructor(key: MessageKey, values?: Record<string, string | number>) {
    super(translate(key, values))
  }
}
