/** Shares a song to Douyin. The stand-in asks the tester for the result. */
import { askOutcome } from '@/runtime/simulation'

export interface DouyinShareAnswer {
  /** "success", "cancel", "unconfirmed", or a word for the failure. */
  status: string
  stage?: string
  code?: number
  subCode?: number
}

export interface DouyinSharePlugin {
  isDouyinShareAvailableByJs(): boolean
  /** The listener gets a `DouyinShareAnswer` as JSON text, and again after each resume. */
  requestDouyinShareByJs(paramsJson: string, listener: (json: string) => void): void
  /** Asks for the answer now, because the user has come back to the app. */
  resumeDouyinShareByJs(requestId: string): void
  releaseDouyinShareByJs(requestId: string): void
}

export function createDouyinShare(): DouyinSharePlugin {
  /** The open requests, each with its listener and, once known, its answer. */
  const open = new Map<string, { listener: (json: string) => void; answer?: DouyinShareAnswer }>()

  function answer(requestId: string): void {
    const request = open.get(requestId)
    if (request?.answer) request.listener(JSON.stringify(request.answer))
  }

  return {
    isDouyinShareAvailableByJs: () => true,
    async requestDouyinShareByJs(paramsJson, listener) {
      const { requestId, title } = JSON.parse(paramsJson)
      open.set(requestId, { listener })
      const outcome = await askOutcome('douyinShare', String(title))
      const status = statusWords[outcome] ?? outcome
      const request = open.get(requestId)
      if (request) request.answer = { status }
      answer(requestId)
    },
    resumeDouyinShareByJs: (requestId) => queueMicrotask(() => answer(requestId)),
    releaseDouyinShareByJs: (requestId) => void open.delete(requestId),
  }
}

/** The plugin's words for outcomes that have other names on the simulation's sheet. */
const statusWords: Record<string, string> = { done: 'success', cancelled: 'cancel' }
