/** Messages for the user about failures with voices. */
import { currentLocale, type PlainMessageKey, translate } from '@/locales/translate'
import { formatFileSize } from '@/services/upload/fileSizes'
import { UploadError } from '@/services/upload/uploadTypes'
import { asRecord, parseJson, recordOf, type ServerRecord } from '@/utils/serverFields'
import { formatNames, type SampleLimits, VoiceSampleError } from './userVoiceAudio'

/**
 * One Chinese character is enough, so mixed text counts as Chinese as well.
 */
const isChinese = (text: string) => /[\u4E00-\u9FA5]/.test(text)
const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''

/** Finds the server's answer in an error. */
export function voiceErrorBody(error: unknown): ServerRecord {
  // Looks for the answer on the error itself first, then on its `response`. A thrown value that
  // isn't an Error is taken as the answer.
  const failure = asRecord(error)
  const told = failure.data ?? asRecord(failure.response).data
  // A message about a lost connection is for developers, so it is left out.
  const body = told ?? (error instanceof Error ? {} : error)
  // A text answer is parsed as JSON. If that gives no record, the text becomes the message, so
  // "Bad gateway" turns into { message: "Bad gateway" }.
  if (typeof body !== 'string') return asRecord(body)
  return recordOf(parseJson(body)) ?? { message: body }
}

/** Unifies the spelling of codes such as "NEED_VIP". Returns "" without one. */
export const normalizeKey = (value: unknown): string =>
  String(value ?? '')
    .trim()
    .toUpperCase()
    .replaceAll(/[\s-]+/g, '_')

/**
 * Searches from the outside in: the error, its body, then the body's `data` and `detail`. The
 * first field with text wins, so an outer errorKey hides a code in `data`. Returns "" if there is
 * none.
 */
export function voiceErrorKey(error: unknown): string {
  const body = voiceErrorBody(error)
  const keys = [error, body, body.data, body.detail].flatMap((place) => {
    const { errorKey, error_key, error_code, error: word } = asRecord(place)
    return [errorKey, error_key, error_code, word]
  })
  return normalizeKey(keys.find(isText))
}

interface Rule {
  /**
   * Tested against the code in capitals. It is tied to the end only, so that any prefix fits:
   * VOICE_PROVIDER_BUSY matches PROVIDER_BUSY.
   */
  code: RegExp
  /** Matches the server's text. */
  words?: RegExp
  /**
   * 'tooLarge' and 'format' are not message keys but marks for textOf, which fills the user's
   * limits into those two texts.
   */
  key: PlainMessageKey | 'tooLarge' | 'format'
  /** Prefers the server's own text if it is in Chinese. */
  prefersServer?: boolean
}

/** The first match decides. Codes come with and without "USER_". */
const rules: Rule[] = [
  { code: /FILE_TOO_LARGE$/, key: 'tooLarge' },
  {
    code: /AUDIO_DURATION_INVALID$/,
    words: /duration/,
    key: 'profile.voice_manager.the_valid_duration_of_this_audio',
  },
  { code: /AUDIO_FORMAT_(UNSUPPORTED|INVALID)$/, words: /format|unsupported/, key: 'format' },
  {
    code: /AUDIO_(INACCESSIBLE|UNREACHABLE)$/,
    words: /access|fetch/,
    key: 'profile.voice_manager.the_audio_cannot_be_read_temporarily',
  },
  {
    code: /MULTIPLE_SPEAKERS$/,
    words: /voices_sound_different|多个说话人/,
    key: 'profile.voice_manager.multiple_voices_or_vocal_changes_are',
  },
  {
    code: /(PROVIDER|SERVICE)_(UNAVAILABLE|BUSY)$/,
    words: /busy|timeout/,
    key: 'profile.voice_manager.the_sound_service_is_temporarily_busy',
  },
  {
    code: /SONG_UNSUPPORTED$/,
    key: 'profile.voice_manager.the_current_work_does_not_support',
    prefersServer: true,
  },
  {
    code: /RATE_LIMITED$/,
    key: 'profile.voice_manager.the_operation_is_frequent_please_try',
    prefersServer: true,
  },
]

/**
 * Gets the limits in force for the user, so the size and formats named are those the sample was
 * checked against, not fixed ones.
 */
function textOf({ key, prefersServer }: Rule, message: string, limits: SampleLimits): string {
  if (prefersServer && isChinese(message)) return message
  if (key === 'tooLarge') {
    const value1 = formatFileSize(limits.maxFileSizeBytes)
    return translate('profile.voice_manager.the_audio_file_is_too_large', { value1 })
  }
  if (key === 'format') {
    const value1 = formatNames(limits.formats)
    return translate('profile.voice_manager.the_audio_format_or_content_is', { value1 })
  }
  return translate(key)
}

/** Codes by the words of the message, for servers that send no code. */
const hints: [words: RegExp, code: string][] = [
  [/duration|between 10|too short|too long/, 'AUDIO_DURATION_INVALID'],
  [/format|unsupported|invalid audio/, 'AUDIO_FORMAT_UNSUPPORTED'],
  [/fetch|access|forbidden/, 'AUDIO_INACCESSIBLE'],
  [/voices_sound_different/, 'MULTIPLE_SPEAKERS'],
]

/**
 * Goes from the most certain source to the least: our own errors, the server's code, the words of
 * its messages, then `fallback`.
 */
export function voiceErrorText(
  error: unknown,
  fallback: PlainMessageKey,
  limits: SampleLimits,
): string {
  if (error instanceof VoiceSampleError) return error.message
  // Without a status code no server answer is involved, so the error's own message is shown. With
  // one, the body is examined below.
  if (error instanceof UploadError && !error.statusCode) return error.message
  const body = voiceErrorBody(error)
  const inner = asRecord(body.data)
  const messages = [body.msg, body.message, inner.message].filter(isText)
  // Comes before the rules, none of which knows this code, so that the server's text is shown in
  // whatever language it has.
  if (body.errorKey === 'USER_VOICE_LIMIT_REACHED' && isText(body.msg)) return body.msg.trim()

  const codes = [body.error_code, body.errorKey, inner.error_code, asRecord(error).error_code]
  // A rule matches by code or by the words of the first message, and the order of `rules` decides
  // between several. An unknown code with a Chinese message shows that message; otherwise the
  // fallback appears.
  const byCode = (known: string) => {
    const [message = ''] = messages
    const rule = rules.find((one) => one.code.test(known) || one.words?.test(message.toLowerCase()))
    if (rule) return textOf(rule, message, limits)
    return isChinese(message) ? message : translate(fallback)
  }
  const known = codes.find(isText)
  if (known) return byCode(known.toUpperCase())
  // Reached only without a code. "Sample is too short" matches the first hint, gets
  // AUDIO_DURATION_INVALID and from there takes the same path as a sent code.
  for (const message of messages) {
    const hint = hints.find(([words]) => words.test(message.toLowerCase()))
    if (hint) return byCode(hint[1])
    // Stricter than with a code: Chinese text is shown only to users of Simplified Chinese, and
    // others get the fallback.
    if (currentLocale() === 'zh-Hans' && isChinese(message)) return message
  }
  return translate(fallback)
}
