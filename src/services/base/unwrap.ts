/** Checks whether a request was successful. */
import { buildApiError } from './apiError'

export const SUCCESS = 20000

/** The type of a refusal's data, which can't be used. */
declare const refused: unique symbol
export interface Refused {
  readonly [refused]: true
}

/** The envelope of every answer. Its own `status` counts, as refusals often come with HTTP status 200. */
export interface ApiResponse<T = unknown> {
  status: number
  msg?: string
  /** Can be used once `isSuccess` or `unwrap` has checked the answer. */
  data: T | Refused
  /** "NEED_VIP", "INSUFFICIENT_CREDIT" …; some answers spell it `error_key`. */
  errorKey?: string
  error_key?: string
  code?: string
}

export type Success<T> = ApiResponse<T> & { status: typeof SUCCESS; data: T }

export function isSuccess<T>(answer: ApiResponse<T> | null | undefined): answer is Success<T> {
  return answer?.status === SUCCESS
}

/** The data of a success; a refusal is thrown as an `ApiError` with the server's `msg` and `errorKey`. */
export function unwrap<T>(answer: ApiResponse<T>): T {
  if (isSuccess(answer)) return answer.data
  throw buildApiError({ data: answer })
}

/** Accepts further statuses for endpoints that report a success in other ways. */
export function unwrapLoosely<T>(
  answer: ApiResponse<T>,
  alsoSuccess: number[],
  fallbackMessage: string,
): T {
  const isAccepted = alsoSuccess.includes(Number(answer.status ?? answer.code))
  if (isSuccess(answer) || isAccepted) return answer.data as T
  throw buildApiError({ data: answer }, answer.msg || fallbackMessage)
}
