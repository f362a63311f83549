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

/** Thrown by an endpoint to end the request with an error key and a sentence for the user. */
export class Refusal extends Error {
  readonly key: RefusalKey
  readonly details: RefusalDetails

  constructor(key: RefusalKey, details: RefusalDetails = {}) {
    super(key)
    this.key = key
    this.details = details
  }
}

export function answerRefusal(context: Context, { key, details }: Refusal): Response {
  const [english, chinese] = refusalTexts[key]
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
