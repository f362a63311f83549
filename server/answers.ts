/** The envelope of every API answer, and the refusals that an endpoint may throw. */
import type { Context } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import { refusalTexts, type RefusalKey } from './refusalTexts'
import { jsonIn, languageFor, type Text } from './texts'

export const SUCCESS = 20000

/** Sends an answer, with its texts in the language of the request. */
const send = (context: Context, envelope: object, http: ContentfulStatusCode = 200): Response =>
  context.body(jsonIn(languageFor(context), envelope), http, { 'Content-Type': 'application/json' })

export function answer(context: Context, data: unknown = null): Response {
  return send(context, { status: SUCCESS, msg: 'success', data })
}

export interface RefusalDetails {
  /** The HTTP status; default: 200, as for most refusals of the API. */
  http?: number
  /** The envelope's own status, for refusals that the app recognises by it. */
  status?: number
  data?: unknown
}

/** A refusal that only one area uses: defined there, with its text for the user. */
export type OwnRefusal = readonly [key: string, text: Text]

/** Thrown by an endpoint to end the request with an error key and a sentence for the user. */
export class Refusal extends Error {
  readonly key: string
  readonly text: Text
  readonly details: RefusalDetails

  constructor(refusal: RefusalKey | OwnRefusal, details: RefusalDetails = {}) {
    const [key, text] =
      typeof refusal === 'string' ? ([refusal, refusalTexts[refusal]] as const) : refusal
    super(key)
    this.key = key
    this.text = text
    this.details = details
  }
}

export function answerRefusal(context: Context, { key, text, details }: Refusal): Response {
  return send(
    context,
    {
      status: details.status ?? details.http ?? 40000,
      msg: text,
      data: details.data ?? null,
      errorKey: key,
    },
    (details.http ?? 200) as ContentfulStatusCode,
  )
}
