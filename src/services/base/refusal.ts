/** Reads refusals: unsuccessful answers and errors of failed calls. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord } from '@/utils/serverFields'
import { ApiError, serverWords } from './apiError'

export interface Refusal {
  errorKey: string
  /**
   * May be shown: the server's words, else those of the failed call. Empty for a programmer's error, which is
   * neither an `ApiError` nor says of itself that it `isForUser`.
   */
  message: string
  /** The server's own words only. */
  serverMessage: string
}

const firstText = (texts: unknown[]): string =>
  texts.find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? ''

export function readRefusal(from: unknown): Refusal {
  const failure = asRecord(from)
  const body = from instanceof Error ? asRecord(failure.data) : failure
  const isOurs = from instanceof Error && !(from instanceof ApiError || failure.isForUser)
  const serverMessage = firstText([body.msg, body.message])
  return {
    errorKey: firstText([body.errorKey, body.error_key, failure.errorKey]),
    message: serverMessage || (isOurs ? '' : firstText([failure.msg, failure.message])),
    serverMessage,
  }
}

/** "NEED_VIP", wherever the failure of a call hides it, in capitals; "" without one. */
export function errorKeyOf(from: unknown): string {
  const failure = asRecord(from)
  const body = asRecord(failure.data)
  const places = [body, asRecord(body.detail), asRecord(body.data), failure]
  const keys = places.flatMap((place) => [place.errorKey, place.error_key, place.error_code])
  return firstText([...keys, failure.code])
    .trim()
    .toUpperCase()
}

/** True when a call failed because the user isn't signed in, or no longer. */
export function asksForLogin(failure: unknown): boolean {
  const { statusCode, status, isOutdated } = asRecord(failure) as Partial<ApiError>
  return (statusCode ?? status) === 401 && !isOutdated
}

/**
 * True without an answer of the server itself, e.g. when the connection broke. The request may still have
 * been carried out, so repeat it under the same id.
 */
export function isUnanswered(failure: unknown): boolean {
  const { status, errMsg, data } = asRecord(failure)
  if (status === undefined && data === undefined) return errMsg !== undefined
  if (status === 401) return false
  return (status >= 500 && status < 600) || !(serverWords(data) || errorKeyOf(failure))
}

/** The text for the user: the server's message, else the given one. */
export const failureText = (from: unknown, otherwise: PlainMessageKey): string =>
  readRefusal(from).message || translate(otherwise)
