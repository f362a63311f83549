/** Lets the server prepare a picture post about a song, and opens WeChat, which publishes it. */
import { computed, onScopeDispose, ref, watch } from 'vue'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showModal } from '@/runtime/feedback'
import { listShareServices, openMiniProgram } from '@/runtime/share'
import { readRefusal } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { wechatNoteService } from '@/services/wechatNoteService'
import { appEvents } from '@/runtime/events'
import { buildEnv } from '@/utils/buildEnv'
import { latestOnly } from '@/utils/latestOnly'
import { asRecord } from '@/utils/serverFields'

/**
 * After these errors the ticket is dropped, so the next try creates a new session instead of
 * reading the old one.
 */
const forgetsTicket = new Set(['NOTE_SESSION_EXPIRED', 'NOTE_CONTENT_CHANGED'])
/**
 * These turn `isRetryable` off. The next `prepare`, for example when the sheet is opened again,
 * turns it back on.
 */
const isFinal = new Set([
  'NOTE_DISABLED',
  'NOTE_SONG_UNAVAILABLE',
  'NOTE_SUBMISSION_UNKNOWN',
  'NOTE_NEW_MATERIAL_LIMIT',
])
/**
 * Both waits are in seconds. The longest is one day.
 */
const USUAL_WAIT = 60
const LONGEST_WAIT = 86_400

/**
 * Marks errors whose message is already translated for the user, so `prepare` shows it as it is
 * rather than the text from `readRefusal`.
 */
class NoteFailure extends Error {}
/**
 * The return type `never` lets a `catch` handler call this without adding undefined to the type of
 * the awaited value.
 */
const fail = (key: PlainMessageKey): never => {
  throw new NoteFailure(translate(key))
}

/** Reads the wait in seconds from the body of the failed answer. */
function waitOf(error: unknown): number {
  // A wait of 90.2 becomes 91, and 100,000 is cut to 86,400. A missing field gives NaN and, like
  // zero or a negative number, leads to the usual 60.
  const seconds = Number(asRecord(asRecord(asRecord(error).data).data).retry_after_seconds)
  if (!Number.isFinite(seconds) || seconds <= 0) return USUAL_WAIT
  return Math.min(LONGEST_WAIT, Math.ceil(seconds))
}

export function useNotePreparation(options: {
  isShown: () => boolean
  songId: () => number
  close: () => void
}) {
  const { isShown, songId, close } = options
  const begin = latestOnly()
  const error = ref('')
  const isRetryable = ref(true)
  /** Seconds until the next try is allowed. */
  const countdown = ref(0)
  // Outlives the closing of the sheet, so that the same song can be shared again with the same
  // ticket.
  let known = { songId: 0, ticket: '' }
  let timer: ReturnType<typeof setInterval> | undefined

  function stopCountdown(): void {
    clearInterval(timer)
    countdown.value = 0
  }
  function startCountdown(seconds: number): void {
    // The rest is worked out from a fixed end time instead of counting ticks, so late or skipped
    // ticks don't lengthen the wait.
    const end = Date.now() + seconds * 1_000
    countdown.value = seconds
    // `prepare` calls `stopCountdown` before it can get here, so there is only one interval at a
    // time.
    timer = setInterval(() => {
      countdown.value = Math.max(0, Math.ceil((end - Date.now()) / 1_000))
      if (!countdown.value) stopCountdown()
    }, 1_000)
  }

  // A failed query and a missing app give different messages, since the user can only do something
  // about the second.
  async function checkWeixin(): Promise<void> {
    const services = await listShareServices().catch(() =>
      fail('share.wechat_note_share_sheet.wechat_cannot_be_opened_temporarily_please'),
    )
    if (!services.some(({ id, installed }) => id === 'weixin' && installed)) {
      fail('share.wechat_note_share_sheet.please_install_wechat_first_and_then')
    }
  }

  /** Returns undefined when the song stays private, or the sheet was closed meanwhile. */
  async function create(id: number, isLatest: () => boolean) {
    try {
      return unwrap(await wechatNoteService.create(id))
    } catch (failure) {
      // Only this refusal leads to a question; all others go on to `prepare`, which shows them.
      if (readRefusal(failure).errorKey !== 'NOTE_PUBLIC_REQUIRED') throw failure
    }
    // The sheet may have been closed during the request, and then the question must not appear.
    if (!isLatest()) return undefined
    const { confirmed } = await showModal({
      title: translate('share.wechat_note_share_sheet.publish_the_song_and_continue_sharing'),
      content: translate('share.wechat_note_share_sheet.after_it_is_made_public_others'),
      confirmText: translate('share.wechat_note_share_sheet.public_and_continue'),
      cancelText: translate('chat.result.not_yet'),
    }).catch(() => ({ confirmed: false }))
    // Checked again because the dialog can stay open for long. A dialog that fails counts as a no,
    // and a no closes the sheet without an error.
    if (!isLatest()) return undefined
    if (!confirmed) return void close()
    unwrap(await songService.setVisibility(id, true))
    // The local record and the event follow at once, before the check below: the song is public on
    // the server by now, even if the sheet was closed.
    patchSong(id, { isPublic: true })
    appEvents.emit('song:metadata-updated', { songId: String(id) })
    return isLatest() ? unwrap(await wechatNoteService.create(id)) : undefined
  }

  async function hand(isRetry: boolean, isLatest: () => boolean): Promise<void> {
    const id = songId()
    // Written this way so that NaN is refused as well as zero and negative ids.
    if (!(id > 0)) fail('share.wechat_note_share_sheet.this_song_was_not_found_please')
    await checkWeixin()
    if (!isLatest()) return
    // A ticket belongs to one song, so another song starts without one.
    if (known.songId !== id) known = { songId: id, ticket: '' }
    const session = known.ticket
      ? unwrap(await wechatNoteService.read(known.ticket, isRetry))
      : await create(id, isLatest)
    if (!session || !isLatest()) return
    // An answer without a ticket keeps the known one.
    known.ticket = session.ticket || known.ticket
    // Guards against an answer for another song, and ensures that the ticket can stand in the path
    // below without being encoded.
    if (session.song_id !== id || !/^[\da-f]{64}$/.test(known.ticket)) {
      fail('share.wechat_note_share_sheet.the_sharing_content_does_not_match')
    }
    const path = `pages/song/share?id=${id}&note_intent=1&note_ticket=${known.ticket}`
    await openMiniProgram({ id: buildEnv.WECHAT_MINI_PROGRAM_ID, path, type: 0 }).catch(() =>
      fail('share.wechat_note_share_sheet.wechat_cannot_be_opened_temporarily_please_2'),
    )
    // A sheet closed in the meantime must not be closed once more, as it may have been opened
    // again for a new run.
    if (!isLatest()) return
    logservClient.track('wechat_note_app_handoff', { song_id: id })
    close()
  }

  async function prepare(isRetry = false): Promise<void> {
    // Makes any earlier run outdated. Each step after a wait in `hand` and `create` checks this
    // before it acts, so only the newest run can change the sheet.
    const isLatest = begin()
    stopCountdown()
    error.value = ''
    isRetryable.value = true
    try {
      await hand(isRetry, isLatest)
    } catch (failure) {
      // The failure of an outdated run is dropped, or it would overwrite the state of the newer
      // one.
      if (!isLatest()) return
      const { errorKey, message } = readRefusal(failure)
      if (forgetsTicket.has(errorKey)) known.ticket = ''
      isRetryable.value = !isFinal.has(errorKey)
      if (errorKey === 'NOTE_RATE_LIMIT') startCountdown(waitOf(failure))
      const text = failure instanceof NoteFailure ? failure.message : message
      error.value = text || translate('share.wechat_note_share_sheet.preparation_failed')
      logservClient.track('wechat_note_prepare_failed', {
        song_id: songId(),
        reason: errorKey || 'prepare_error',
      })
    }
  }

  function stop(): void {
    // Called for its effect alone: it makes the current run outdated, and nothing is started in
    // its place.
    begin()
    stopCountdown()
  }
  // A change of song while the sheet is open also starts a new run. A closed sheet ends the run
  // and the countdown, but the ticket is kept.
  watch([isShown, songId], ([isOpen]) => (isOpen ? void prepare() : stop()), { immediate: true })
  onScopeDispose(stop)

  // Above a minute the rest is rounded up to whole minutes: 90 and 61 both give 2, while 60 is
  // shown as seconds.
  const retryText = computed(() => {
    const seconds = countdown.value
    if (!seconds) return translate('share.wechat_note_share_sheet.re_prepare')
    return seconds > 60
      ? translate('share.wechat_note_share_sheet.you_can_try_again_after_1', {
          value1: Math.ceil(seconds / 60),
        })
      : translate('share.wechat_note_share_sheet.retry_in_seconds', { value1: seconds })
  })

  return {
    /** The message without its last full stop. */
    error: computed(() => error.value.trim().replace(/[。.!！；;]+$/, '')),
    isRetryable,
    countdown,
    retryText,
    // `prepare` clears the error when it starts, so a second tap during a run does nothing, and
    // neither does one before the countdown has ended.
    retry: () => void (error.value && !countdown.value && prepare(true)),
  }
}
