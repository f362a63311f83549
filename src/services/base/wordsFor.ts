import { type PlainMessageKey, translate } from '@/locales/translate'
import { ApiError } from './apiError'

/** What a user reads of a failure: the server's own words; every other error is a programmer's. */
export const wordsFor = (error: unknown, fallbackKey: PlainMessageKey): string =>
  (error instanceof ApiError && error.message) || translate(fallbackKey)
