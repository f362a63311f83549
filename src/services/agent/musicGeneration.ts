/** Has songs made from a confirmed draft or a quick creation. */
import { translate } from '@/locales/translate'
import { request as send } from '@/runtime/http'
import {
  normalizeExtensionLyricsEditMode,
  resolveLyricsEditMode,
} from '@/utils/chat/lyricsEditMode'
import { asRecord, firstFilled, recordOf } from '@/utils/serverFields'
import { buildApiError } from '../base/apiError'
import { getCommonParams } from '../base/commonParams'
import { getContinuationDraft } from '../continuationService'
import { agentHeaders, agentUrl } from './agentAddress'
import type { MusicGenerateRequest, MusicGenerateResult } from './generationRequest'
import { preCheck } from './preCheck'
import { TurnError } from './turnError'

/** Can be repeated: the server knows a request by its `message_presentation_id` or `creation_request_id`. */
export async function directGenerateMusic(
  request: MusicGenerateRequest,
): Promise<MusicGenerateResult> {
  const { session_id, continuation_draft_id: draftId } = request
  const isQuick = request.creation_entry === 'quick_create'
  const refused = translate('chat.creation.music_generation_failed')
  // Starts the check without waiting, so that it runs while the draft is being fetched. A quick
  // creation skips it and leaves `allowed` undefined.
  const allowed = isQuick ? undefined : preCheck(session_id, refused)
  // The handler also keeps a refusal during the fetch from becoming an unhandled rejection.
  // `allowed` itself still rejects at the `await` below.
  allowed?.catch(() => {}) // a refusal doesn't matter if the songs are already being made
  if (draftId) {
    const { generation_task_id: task } = await getContinuationDraft(session_id, draftId)
    // A draft with `generation_task_id` 5 resolves with `task_id` 5 and sends nothing, whatever
    // the check says.
    if (task) return { success: true, task_id: task, status: 'pending' }
  }

  const body = withAgreedLyrics(request)
  // Must come before the request: a refusal throws here, so no songs are asked for.
  await allowed
  const { client_type, os, version } = getCommonParams()
  const answer = await send<MusicGenerateResult>({
    url: agentUrl('/agent/api/v1/music/generate'),
    method: 'POST',
    headers: agentHeaders(),
    body: { ...body, client_type, os, version },
  }).catch((error: unknown) => {
    // Only a request that got no answer ends up here. Refusals by status code are handled below.
    throw buildApiError(error, translate('common.network_retry_hint'))
  })
  if (answer.statusCode < 200 || answer.statusCode >= 300) throw refusalOf(answer)
  // The record is passed on without a look at `success`, so callers must check it themselves.
  if (recordOf(answer.data)) return answer.data
  const unreadable = { errMsg: 'request:fail no answer of the server' }
  throw buildApiError(unreadable, translate('common.network_retry_hint'))
}

/**
 * Settles the request's own mode first, then weighs it against the one in `ext`. Without a cover
 * type, "rewrite" is sent as undefined.
 */
function withAgreedLyrics(request: MusicGenerateRequest): MusicGenerateRequest {
  const coverType = request.cover_type || 'none'
  const own = resolveLyricsEditMode(coverType, request.lyrics_edit_mode)
  const { extension, mode } = normalizeExtensionLyricsEditMode(request.ext, coverType)
  return {
    ...request,
    ext: extension,
    cover_type: coverType,
    lyrics_edit_mode: resolveLyricsEditMode(coverType, own, mode),
    make_instrumental: request.make_instrumental ?? false,
  }
}

/** Finds a refusal at the top level, in `detail` or in `data`, as the agent's answers have no fixed form. */
function refusalOf(answer: { statusCode: number; data: unknown }): TurnError {
  const body = asRecord(answer.data)
  const detail = asRecord(body.detail)
  const { message, status, data } = buildApiError(answer)
  // The top level wins over `detail`. With `{ error: 'Credits', detail: { error_key:
  // 'INSUFFICIENT_CREDIT' } }` the key comes from `detail`, the message from `error`.
  const errorKey = firstFilled(
    body.error_key,
    body.errorKey,
    body.error_code,
    detail.error_key,
    detail.errorKey,
  )
  // The key is a string even if the server sends a number, and empty if there is none.
  return new TurnError(message, {
    status,
    data,
    errorKey: errorKey === undefined ? '' : String(errorKey),
    upgradeAction: firstFilled(
      body.upgrade_action,
      body.upgradeAction,
      asRecord(body.data).upgrade_action,
      detail.upgrade_action,
    ),
  })
}
