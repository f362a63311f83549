/** What an unsuccessful answer, or the error of a failed call, says. */
import { asRecord } from '@/utils/serverFields'

export interface Refusal {
  errorKey: string
  /** The server's words, else those of the failure; empty when there are none. */
  message: string
  /** The server's own words only. */
  serverMessage: string
}

const firstText = (texts: unknown[]): string =>
  texts.find((text): text is string => typeof text === 'string' && text.trim() !== '') ?? ''

export function readRefusal(from: unknown): Refusal {
  const failure = asRecord(from)
  const body = from instanceof Error ? asRecord(failure.data) : failure
  const serverMessage = firstText([body.msg, body.message])
  return {
    errorKey: firstText([body.errorKey, body.error_key, failure.errorKey]),
    message: serverMessage || firstText([failure.msg, failure.message]),
    serverMessage,
  }
}
