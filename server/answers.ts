/** The envelope that every answer of the API wears, and the refusals that an endpoint may throw. */
import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { refusalTexts, type RefusalKey } from './refusalTexts'

export const SUCCESS = 20000

export function answer(context: Context, data: unknown = null): Response {
  return context.json({ status: SUCCESS, msg: 'success', data })
}

export interface RefusalDetails {
  /** Sent as HTTP status; without it the refusal travels inside a 200, as most of the API does. */
  http?: number
  /** The envelope's own status, where the app tells it apart. */
  status?: number
  data?: unknown
}

/** One that only a single area knows: it stands there, with what it says to the user. */
export type OwnRefusal = readonly [key: string, english: string, chinese: string]

/** Thrown by an endpoint to end the request with an error key and a sentence for the user. */
export class Refusal extends Error {
  readonly key: string
  readonly texts: readonly [english: string, chinese: string]
  readonly details: RefusalDetails

  constructor(refusal: RefusalKey | OwnRefusal, details: RefusalDetails = {}) {
    const [key, ...texts] =
      typeof refusal === 'string' ? ([refusal, ...refusalTexts[refusal]] as const) : refusal
    super(key)
    this.key = key
    this.texts = texts
    this.details = details
  }
}

export function answerRefusal(context: Context, { key, texts, details }: Refusal): Response {
  const [english, chinese] = texts
  const wantsChinese = context.req.header('Accept-Language')?.toLowerCase().startsWith('zh')
  return context.json(
    {
      status: details.status ?? details.http ?? 40000,
      msg: wantsChinese ? chinese : english,
      data: details.data ?? null,
      errorKey: key,
    },
    (details.http ?? 200) as ContentfulStatusCode,
  )
}
