/** Builds the agent's request for a turn. */
import { translate } from '@/locales/translate'
import { audioKindLabel, buildAudioKindContext } from '@/utils/audioKind'
import {
  normalizeExtensionLyricsEditMode,
  resolveLyricsEditMode,
} from '@/utils/chat/lyricsEditMode'
import type { ChatExtension, ChatExtensionField, QuotedSongPayload } from '@/utils/chat/types'
import { getPlaybackHint } from '@/utils/playbackHint'
import { asRecord, firstFilled, recordOf } from '@/utils/serverFields'
import { getCommonParams } from '../base/commonParams'
import type { AgentTurn, TurnAttachment } from './agentTurn'
import { TurnError } from './turnError'

/**
 * The five lists are always present in a request, even when they are empty.
 */
type UrlList = 'image_url' | 'audio_url' | 'video_url' | 'doc_url' | 'link_url'

/** The request of one turn, for both transports. `withContinuationHint` completes it for each attempt. */
export interface ChatStreamRequest extends Record<UrlList, string[]> {
  session_id: string
  chat_id: string
  message: string
  /** The same text, for older agents. */
  content: string
  stream: true
  user_id?: number | string
  user_token?: string
  song_id?: number
  cover_type?: string
  referenced_song?: QuotedSongPayload
  /**
   * The payload is there even if the turn has no extension, so `withContinuationHint` can add to
   * it without a check.
   */
  ext: Partial<ChatExtension> & { payload: Record<string, unknown> }
  session_domain?: 'video'
  video_project_id?: string
  client_type?: string
}

/** Throws if the turn contradicts itself about changing a quoted song's lyrics. */
export function buildTurnRequest(turn: AgentTurn, chatId: string): ChatStreamRequest {
  const { message, coverType, referencedSong, attachments = [] } = turn
  const text = typeof message === 'string' ? message : intentText(message)
  // The order matters: the lyrics are settled first, as this may throw and yields the extension to
  // go on with. The recordings are added to that one, and the video fields are read from the
  // outcome.
  const { extension, quoted } = agreeOnLyrics(coverType, turn.extension, referencedSong)
  const ext = withAudioContext(extension, attachments)
  return {
    session_id: turn.sessionId,
    message: text,
    content: text,
    ...sortAttachments(attachments),
    stream: true,
    chat_id: chatId,
    user_id: turn.userId,
    user_token: turn.userToken,
    song_id: turn.songId,
    cover_type: coverType,
    referenced_song: quoted,
    ext: { ...ext, payload: { ...ext?.payload, melody_reference_capability: 2 } },
    ...videoFields(ext),
  }
}

/** Adds data for building on earlier songs. It names the song just played, as users write "this song". */
export function withContinuationHint(
  request: ChatStreamRequest,
  expectedFlowVersion: number,
): ChatStreamRequest {
  // The request id is the chat id, so it stays the same for repeated attempts at one turn, while
  // the flow version and the playback are taken anew for each call.
  const continuation = {
    protocol: 1,
    request_id: request.chat_id,
    expected_flow_version: expectedFlowVersion,
    playback_hint: currentPlayback(),
  }
  // Copies the levels it changes and leaves the given request as it was, so the next attempt can
  // start from the same one. A `continuation` already in the payload is replaced.
  return {
    ...request,
    ext: { ...request.ext, payload: { ...request.ext.payload, continuation } },
  }
}

/**
 * A message that isn't text is sent as JSON with just these two keys; anything else in it is left
 * out.
 */
const intentText = ({ intent, payload }: Exclude<AgentTurn['message'], string>) =>
  JSON.stringify({ intent, payload })

/**
 * In milliseconds: five minutes.
 */
const RECENTLY_PLAYED = 300_000

function currentPlayback() {
  const hint = getPlaybackHint()
  if (!hint) return null
  const { song_id, playing, updated_at } = hint
  // A song that is still playing counts however old the hint is. A stopped one counts while the
  // hint is less than five minutes old: at 299,999 ms it is named, at 300,000 ms the result is
  // null.
  return playing || Date.now() - updated_at < RECENTLY_PLAYED ? { song_id, playing } : null
}

// ── Attachments ───────────────────────────────────────────────────────────────────────────────────

const LIST_OF_TYPE: Partial<Record<string, UrlList>> = {
  image: 'image_url',
  audio: 'audio_url',
  video: 'video_url',
  file: 'doc_url',
}

/**
 * Used only for attachments without a type. The ending must be followed by a query or by nothing,
 * and capitals don't matter: `b.OGG?x=1` is audio, `b.png/page` matches no row.
 */
const LIST_OF_ENDING: [RegExp, UrlList][] = [
  [/\.(jpe?g|png|gif|webp|bmp)(\?|$)/i, 'image_url'],
  [/\.(mp3|wav|ogg|m4a|aac|flac)(\?|$)/i, 'audio_url'],
  [/\.(mp4|webm|mov|avi)(\?|$)/i, 'video_url'],
  [/\.(pdf|docx?|txt|md|csv)(\?|$)/i, 'doc_url'],
]

/**
 * Keeps the order of the attachments within each list and doesn't remove duplicates.
 */
function sortAttachments(attachments: (TurnAttachment | string)[]): Record<UrlList, string[]> {
  const lists: Record<UrlList, string[]> = {
    image_url: [],
    audio_url: [],
    video_url: [],
    doc_url: [],
    link_url: [],
  }
  for (const attachment of attachments) {
    const { url, type } =
      typeof attachment === 'string' ? { url: attachment, type: undefined } : attachment
    // An address that holds the data itself is skipped if nobody stated its type; with a type it
    // is kept and sorted like the others.
    if (!url || (!type && url.startsWith('data:'))) continue
    // A stated type is final: "link" has no entry in the table, so it falls through to `link_url`
    // below, even if the address ends in .mp3.
    const list = type
      ? LIST_OF_TYPE[type]
      : LIST_OF_ENDING.find(([ending]) => ending.test(url))?.[1]
    lists[list ?? 'link_url'].push(url)
  }
  return lists
}

// ── The extension ─────────────────────────────────────────────────────────────────────────────────

/** The quoted song and the extension must treat its lyrics alike. */
function agreeOnLyrics(
  coverType: string | undefined,
  given: ChatExtension | undefined,
  song: QuotedSongPayload | undefined,
) {
  const payload = asRecord(given?.payload)
  // The turn's own cover type comes first, then the payload's, then that of the selected plan,
  // then that of the draft.
  const effectiveType = firstFilled(
    coverType,
    payload.cover_type,
    asRecord(payload.selected_plan).cover_type,
    asRecord(payload.draft).cover_type,
  )
  const ofSong = resolveLyricsEditMode(effectiveType, song?.lyrics_edit_mode)
  const { extension, mode } = normalizeExtensionLyricsEditMode(given, effectiveType)
  // The result isn't needed. This is the one call that sees both modes, so it is here that a song
  // set to "partial" and an extension set to "rewrite" collide.
  resolveLyricsEditMode(effectiveType, ofSong, mode)
  return { extension, quoted: song && { ...song, lyrics_edit_mode: ofSong } }
}

/** Adds the user's description of each recording. */
function withAudioContext(
  extension: ChatExtension | undefined,
  attachments: (TurnAttachment | string)[],
): ChatExtension | undefined {
  // Takes only attachments stated to be audio that also have an address and a kind. A plain
  // address ending in .mp3 still reaches `audio_url`, but gets no description here.
  const recordings = attachments.filter(
    (item): item is TurnAttachment =>
      typeof item !== 'string' && item.type === 'audio' && Boolean(item.url && item.audio_kind),
  )
  // Without this return, a turn with no such recording would be given an extension whose intent is
  // "audio_context".
  if (recordings.length === 0) return extension

  const items = recordings.map((recording, index) => ({
    index,
    url: recording.url,
    media_id: recording.media_id,
    audio_kind: recording.audio_kind,
    audio_kind_label: audioKindLabel(recording.audio_kind, recording.audio_kind_label),
    context: buildAudioKindContext(recording),
  }))
  // The first recording has index 0 but the key `audio_context_1` and order 1. What is left after
  // taking out `index` and `context` becomes `meta`: address, media id, kind and label.
  const fields = items.map(({ index, context, ...meta }): ChatExtensionField => ({
    key: `audio_context_${index + 1}`,
    label: '音频类型上下文',
    value: context,
    value_type: 'long_text',
    group: 'audio_upload',
    display: { visible: false, order: index + 1 },
    meta,
  }))
  // The turn's own source and intent win, and its fields stay in front of the new ones. In the
  // payload, `audio_items` is written last and replaces an entry of that name.
  return {
    schema: 'qova.chat.extensions.v1',
    source: extension?.source || 'audio_upload',
    intent: extension?.intent || 'audio_context',
    fields: [...(extension?.fields ?? []), ...fields],
    payload: { ...extension?.payload, audio_items: items },
  }
}

/**
 * A `video_agent` record is what makes a turn a video turn. If the record is there but has no
 * project id, the turn is refused and not sent as an ordinary one.
 */
function videoFields(extension: ChatExtension | undefined): Partial<ChatStreamRequest> {
  const agent = recordOf(extension?.payload?.video_agent)
  return agent ? videoProjectFields(agent.project_id) : {}
}

/** Fields of a turn with the video agent, which always belongs to a project. */
export function videoProjectFields(projectId: unknown): Partial<ChatStreamRequest> {
  // A missing id becomes an empty text, which fails the test below just like a malformed one.
  const id = String(projectId ?? '')
    .trim()
    .toLowerCase()
  // Exactly 32 hex digits pass, so `../x` throws. The error rules out a retry, as the same id
  // would fail again.
  if (!/^[0-9a-f]{32}$/.test(id)) {
    throw new TurnError(translate('video_agent.director.session_expired'), { noRetry: true })
  }
  const { client_type } = getCommonParams()
  return { session_domain: 'video', video_project_id: id, client_type }
}
