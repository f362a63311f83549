/** Reads refusals: unsuccessful answers and errors of failed calls. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { nextConnection } from '@/runtime/network'
import { asRecord } from '@/utils/serverFields'
import { ApiError, serverWords } from './apiError'

export interface Refusal {
  errorKey: string
  /**
   * Text that may be shown to the user: the server's message, or else that of the failed call. Empty for
   * unexpected errors, i.e. those that are neither an `ApiError` nor marked `isForUser`.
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

/** Finds an error key such as "NEED_VIP" anywhere in an answer or error. Returns it in capitals, or "". */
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
 * True if the server itself hasn't answered, e.g. because the connection broke. It may still have carried out
 * the request, so repeat it under the same id.
 */
export function isUnanswered(failure: unknown): boolean {
  const { status, errMsg, data } = asRecord(failure)
  if (status === undefined && data === undefined) return errMsg !== undefined
  if (status === 401) return false
  return (status >= 500 && status < 600) || !(serverWords(data) || errorKeyOf(failure))
}

/** True if the same request may succeed later: no server has answered, or nobody was signed in. */
export const isTemporary = (failure: unknown): boolean =>
  isUnanswered(failure) || asksForLogin(failure)

/** A short wait after a lost answer. It ends early with a new connection. */
export const untilNextTry = () => nextConnection(600)

/** The text for the user: the reason of the failure if somebody named one, else the given text. */
export function failureText(from: unknown, otherwise: PlainMessageKey): string {
  const isUnexplained = from instanceof ApiError && from.isUnexplained
  return (!isUnexplained && readRefusal(from).message) || translate(otherwise)
}
