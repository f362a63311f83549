/** What an unsuccessful answer, or the error of a failed call, says. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord } from '@/utils/serverFields'
import { ApiError } from './apiError'

export interface Refusal {
  errorKey: string
  /** May be shown: the server's words, else those of the failed call. Empty for a programmer's error. */
  message: string
  /** The server's own words only. */
  serverMessage: string
}

const firstText = (texts: unknown[]): string =>
  texts.find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? ''

export function readRefusal(from: unknown): Refusal {
  const failure = asRecord(from)
  const body = from instanceof Error ? asRecord(failure.data) : failure
  const isOurs = from instanceof Error && !(from instanceof ApiError)
  const serverMessage = firstText([body.msg, body.message])
  return {
    errorKey: firstText([body.errorKey, body.error_key, failure.errorKey]),
    message: serverMessage || (isOurs ? '' : firstText([failure.msg, failure.message])),
    serverMessage,
  }
}

/** What the user reads of a failure: the server's words where there are some. */
export const failureText = (from: unknown, otherwise: PlainMessageKey): string =>
  readRefusal(from).message || translate(otherwise)
