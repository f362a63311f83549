import { type ShownKey, translate } from '@/locales/translate'

/** The reason why an update failed, as text for the user. */
export class UpdateError extends Error {
  constructor(key: ShownKey, values?: Record<string, string | number>) {
    super(translate(key, values))
  }
}
