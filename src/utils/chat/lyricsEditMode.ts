/** The changes that a remix may make to its source song's lyrics. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { asRecord, recordOf } from '../serverFields'
import type {
  ChatExtension,
  LyricsDraft,
  LyricsEditMode,
  RemixCoverType,
  RemixReferenceSnapshot,
} from './types'

/**
 * "invalid_value" also covers valid modes that contradict each other; "incompatible_mode" means a
 * known mode that this kind of remix doesn't allow.
 */
export type LyricsEditModeErrorCode =
  | 'invalid_value'
  | 'incompatible_mode'
  | 'lyrics_manual_edit_forbidden'

interface InvalidMode {
  status: 'invalid'
  errorCode: LyricsEditModeErrorCode
  /**
   * Already translated text, not a key.
   */
  message: string
}

/**
 * "missing" also stands for an unknown kind of remix, even if a mode was given. Callers must not
 * read it as "no mode was named".
 */
export type LyricsEditModeCheck =
  | { status: 'missing' }
  | { status: 'valid'; mode: LyricsEditMode }
  | InvalidMode

/** The modes for each kind of remix. The first is the default for a quoted song. */
const MODES: Record<RemixCoverType, LyricsEditMode[]> = {
  inspiration: ['rewrite'],
  style: ['preserve', 'partial', 'rewrite'],
  lyrics: ['preserve'],
}

const UNKNOWN_MODE = 'ui.remix_reference_snapshot.lyrics_processing_status_is_abnormal_please'
const NEW_LYRICS_ONLY = 'ui.remix_reference_snapshot.inspired_reproduction_will_create_new_lyrics'
const SAME_LYRICS_ONLY = 'ui.remix_reference_snapshot.the_new_song_with_original_lyrics'

export class LyricsEditModeValidationError extends Error {
  override readonly name = 'LyricsEditModeValidationError'
  readonly errorCode: LyricsEditModeErrorCode

  /**
   * Takes a failed check as it is. Without an argument, as when two valid modes differ, it falls
   * back to the general text and "invalid_value".
   */
  constructor({ message, errorCode = 'invalid_value' }: Partial<InvalidMode> = {}) {
    super(message || translate('chat.container.lyrics_processing_invalid'))
    this.errorCode = errorCode
  }
}

/**
 * Translates when a check fails, not when the module loads, which is why the constants above hold
 * keys.
 */
const invalid = (errorCode: LyricsEditModeErrorCode, message: PlainMessageKey): InvalidMode => ({
  status: 'invalid',
  errorCode,
  message: translate(message),
})

/**
 * Looks at own keys only, so "toString" is refused. The other functions rely on this before they
 * index MODES.
 */
export const isRemixCoverType = (coverType: unknown): coverType is RemixCoverType =>
  typeof coverType === 'string' && Object.hasOwn(MODES, coverType)

export function defaultLyricsEditMode(coverType: unknown): LyricsEditMode | undefined {
  return isRemixCoverType(coverType) ? MODES[coverType][0] : undefined
}

/**
 * The order matters: blank modes and unknown kinds end as "missing" before the value is judged.
 * With "style", 5 gives "invalid_value"; with "lyrics", "partial" gives "incompatible_mode".
 */
export function checkLyricsEditMode(coverType: unknown, mode: unknown): LyricsEditModeCheck {
  // Only blank text, null and undefined are missing. 0 and false go on and fail as invalid values.
  const isMissing = typeof mode === 'string' ? !mode.trim() : (mode ?? null) === null
  if (isMissing || !isRemixCoverType(coverType)) return { status: 'missing' }
  // The "style" list doubles as the list of all known modes. A new mode that is left out of it
  // would be refused for the other kinds too.
  const known = MODES.style.find((known) => known === mode)
  if (!known) return invalid('invalid_value', UNKNOWN_MODE)
  if (MODES[coverType].includes(known)) return { status: 'valid', mode: known }
  // "style" can't get here, since it allows each known mode, so two messages are enough.
  const message = coverType === 'inspiration' ? NEW_LYRICS_ONLY : SAME_LYRICS_ONLY
  return invalid('incompatible_mode', message)
}

/** Returns the mode that a request names in one or more places. Throws if one is invalid, or if they differ. */
export function resolveLyricsEditMode(
  coverType: unknown,
  ...candidates: unknown[]
): LyricsEditMode | undefined {
  // Holds the valid mode found so far. Candidates are read in order, so the first invalid or
  // differing one decides which error is thrown.
  let settled: LyricsEditMode | undefined
  for (const candidate of candidates) {
    const check = checkLyricsEditMode(coverType, candidate)
    if (check.status === 'invalid') throw new LyricsEditModeValidationError(check)
    if (check.status === 'missing') continue
    if (settled && settled !== check.mode) throw new LyricsEditModeValidationError()
    settled = check.mode
  }
  return settled
}

/**
 * Returns the mode that fits the user's edits. Without edits, returns the draft's own mode, or else the one that the
 * conversation remembers.
 */
export function resolveDraftLyricsEditMode(draft: {
  coverType: unknown
  draftLyricsEditMode?: unknown
  snapshotLyricsEditMode?: unknown
  snapshotLyricsEditModeInvalid?: boolean
  /** The user edited the lyrics. */
  lyricsChanged?: boolean
}): LyricsEditModeCheck {
  const { coverType } = draft
  // An invalid mode in the draft is reported first, even if the user's edits would have replaced
  // it.
  const own = checkLyricsEditMode(coverType, draft.draftLyricsEditMode)
  if (own.status === 'invalid') return own
  // A snapshot marked invalid blocks the draft even if the draft's own mode is valid.
  if (draft.snapshotLyricsEditModeInvalid) return invalid('invalid_value', UNKNOWN_MODE)
  // Edits outrank a valid mode of the draft: for "style", "rewrite" becomes "partial" once the
  // lyrics have changed. An unknown kind skips this step and ends as "missing" below.
  if (draft.lyricsChanged && isRemixCoverType(coverType)) {
    if (coverType === 'lyrics') return invalid('lyrics_manual_edit_forbidden', SAME_LYRICS_ONLY)
    return { status: 'valid', mode: coverType === 'style' ? 'partial' : 'rewrite' }
  }
  // The remembered mode is checked against the present kind of remix, so a remembered "preserve"
  // fails for "inspiration".
  return own.status === 'valid' ? own : checkLyricsEditMode(coverType, draft.snapshotLyricsEditMode)
}

/**
 * Accepts whole numbers from 1 up to the largest safe integer, also as text such as "7". Blank
 * text and null convert to 0 and are refused.
 */
const isId = (value: unknown) => Number.isSafeInteger(Number(value)) && Number(value) > 0

/** Returns undefined if the conversation, the song or the kind of remix is unknown. */
export function buildRemixReferenceSnapshot(reference: {
  sessionId: string
  coverType: unknown
  songId: unknown
  sourceLyricsRevision?: unknown
  lyricsEditMode?: unknown
}): RemixReferenceSnapshot | undefined {
  const { coverType, songId, sourceLyricsRevision: revision } = reference
  const sessionId = reference.sessionId.trim()
  if (!sessionId || !isRemixCoverType(coverType) || !isId(songId)) return undefined
  const check = checkLyricsEditMode(coverType, reference.lyricsEditMode)
  // Optional keys are left out rather than set to undefined. The revision is kept for "lyrics"
  // only, and an unsuitable mode leaves just a flag. Converting the id through a number turns "07"
  // into "7".
  return {
    sessionId,
    cover_type: coverType,
    qova_song_id: String(Number(songId)),
    ...(coverType === 'lyrics' && isId(revision) && { source_lyrics_revision: Number(revision) }),
    ...(check.status === 'valid' && { lyrics_edit_mode: check.mode }),
    ...(check.status === 'invalid' && { lyrics_edit_mode_invalid: true }),
  }
}

const MODE_KEY = 'lyrics_edit_mode'

/**
 * Replaces or removes a mode that the record already names, but never adds the key to a record
 * without it. In that case it returns the same object, not a copy.
 */
function withMode(record: Record<string, unknown>, mode: LyricsEditMode | undefined) {
  // Tests for the key, not its value, so a blank mode is also filled in or removed.
  if (!(MODE_KEY in record)) return record
  const { [MODE_KEY]: _named, ...rest } = record
  return mode ? { ...rest, [MODE_KEY]: mode } : rest
}

/** Checks all places of an extension that name a mode. Afterwards they all name the same one, or none does. */
export function normalizeExtensionLyricsEditMode(
  extension: ChatExtension | undefined,
  coverType: unknown,
): { extension?: ChatExtension; mode?: LyricsEditMode } {
  if (!extension) return {}
  const { payload } = extension
  const fields = extension.fields ?? []
  // Throws before anything is copied if two places disagree or one is invalid. Blank places don't
  // count here and receive the settled mode below.
  const mode = resolveLyricsEditMode(
    coverType,
    payload?.[MODE_KEY],
    asRecord(payload?.selected_plan)[MODE_KEY],
    asRecord(payload?.draft)[MODE_KEY],
    ...fields.filter(({ key }) => key === MODE_KEY).map(({ value }) => value),
  )

  const settled: ChatExtension = {
    ...extension,
    fields: fields.flatMap((field) => {
      // Without a settled mode the field is dropped altogether, not left blank.
      if (field.key !== MODE_KEY) return [field]
      return mode ? [{ ...field, value: mode }] : []
    }),
  }
  if (payload) {
    // The extra copy is needed: withMode may return the caller's own payload, and the loop below
    // writes into the result.
    settled.payload = { ...withMode(payload, mode) }
    for (const key of ['selected_plan', 'draft']) {
      const inner = recordOf(payload[key])
      if (inner) settled.payload[key] = withMode(inner, mode)
    }
  }
  return { extension: settled, ...(mode && { mode }) }
}

/**
 * Joins a list with line breaks; null and undefined become "". Both forms of the same lyrics can
 * then be compared.
 */
export function lyricsAsText(lyrics: unknown): string {
  return Array.isArray(lyrics) ? lyrics.map(String).join('\n') : String(lyrics ?? '')
}

/**
 * The comparison is exact, so a single trailing space counts as an edit.
 */
export const isLyricsChanged = (
  draftA: Pick<LyricsDraft, 'lyrics'>,
  draftB: Pick<LyricsDraft, 'lyrics'>,
): boolean => lyricsAsText(draftA.lyrics) !== lyricsAsText(draftB.lyrics)
