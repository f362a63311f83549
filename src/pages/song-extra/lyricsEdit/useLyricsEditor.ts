/**
 * The lyrics of a song while their author edits them. Each save makes a new revision on the server; until
 * then a draft on the phone keeps the changes.
 */
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { emitLyricsUpdated } from '@/composables/player/lyricsLoader'
import { useAction } from '@/composables/useAction'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import type { ApiError } from '@/services/base/apiError'
import { failureText } from '@/services/base/refusal'
import { settle } from '@/services/base/surely'
import { isSuccess } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import {
  finalizeLineEndTimes,
  type LyricsDocument,
  type LyricsTimelineResponse,
  normalizeLyricsDocument,
  serializeLyricsDocument,
} from '@/utils/lyricsDocument'
import { asRecord, positiveWhole } from '@/utils/serverFields'
import { forgetLyricsDraft, keepLyricsDraft, readLyricsDraft } from './lyricsDraft'
import { findFault, hasAllTimes, isTimed } from './timelineEdits'

/**
 * In milliseconds, counted from the latest edit.
 */
const DRAFT_DELAY = 400

/**
 * Compares lines by text and times only, so other fields, such as ids, can differ between what was
 * sent and what the server returns.
 */
const linesOf = ({ lines }: LyricsDocument) =>
  JSON.stringify(lines.map(({ text, start_ms, end_ms }) => [text, start_ms, end_ms]))

/**
 * Undefined for an error that carries no status, which then equals neither 403 nor 409.
 */
const httpStatus = (error: unknown) => (error as Partial<ApiError>).statusCode

/**
 * `open` loads the server's record and puts a kept draft over it. Edits replace `document`, and
 * `save` sends it with the revision it is meant to follow. `revision` and `basis` are usually
 * equal, but part when the user keeps text that was written on older lyrics.
 */
export function useLyricsEditor(options: {
  /** In seconds. */
  duration(): number
  /** Points to a line that prevents saving. */
  point(index: number): void
}) {
  const songId = ref(0)
  const song = shallowRef<ClientSong>()
  /** 0 if unknown. */
  const songSeconds = ref(0)
  /** Replaced by each edit. */
  const document = shallowRef<LyricsDocument>(normalizeLyricsDocument({}))
  /** The server's version as text; empty until it has loaded. */
  const baseline = ref('')
  // The revision that the next save names as its base.
  const revision = ref(0)
  /** The revision on which the current text is based. */
  let basis = 0
  const reviewStatus = ref('none')
  const canRestoreAuto = ref(false)
  const isLoading = ref(true)
  const loadError = ref('')
  /** Ids of the lines timed by tapping, the latest one last. */
  const marked = ref<string[]>([])
  /** The newer revision on the server that a save would replace. */
  const conflict = ref(0)
  let hadLines: boolean | undefined

  // Compares content, so typing the old text back makes the document clean again. False until the
  // baseline has loaded.
  const isDirty = computed(
    () => baseline.value !== '' && serializeLyricsDocument(document.value) !== baseline.value,
  )

  // The draft

  let draftTimer: ReturnType<typeof setTimeout> | undefined
  function keepDraft(): void {
    clearTimeout(draftTimer)
    // Without a baseline `isDirty` is false, and going on would remove a stored draft before it
    // was read.
    if (!songId.value || !baseline.value) return
    if (isDirty.value) {
      keepLyricsDraft(songId.value, { baseRevision: basis, document: document.value })
    } else forgetLyricsDraft(songId.value)
  }
  // Each edit restarts the delay: edits at 0 and 300 ms lead to one write at 700 ms.
  watch(document, () => {
    clearTimeout(draftTimer)
    if (!isLoading.value && baseline.value) draftTimer = setTimeout(keepDraft, DRAFT_DELAY)
  })
  // Leaving within the delay would lose the latest edits, so they are written at once.
  onScopeDispose(() => {
    clearTimeout(draftTimer)
    if (isDirty.value) keepDraft()
  })

  // Needs the revision that `takeRecord` has set. A draft based on 3 while the server is at 4 is
  // older and needs consent; declining removes it.
  async function takeDraft(): Promise<void> {
    const draft = readLyricsDraft(songId.value)
    if (!draft) return
    const isOlder = draft.baseRevision !== revision.value
    if (isOlder) {
      const { confirmed } = await showModal({
        title: translate('song_extra.lyrics_edit.older_native_draft_found'),
        content: translate('song_extra.lyrics_edit.cloud_lyrics_have_been_updated_you'),
        confirmText: translate('song_extra.lyrics_edit.restore_draft'),
        cancelText: translate('song_extra.lyrics_edit.use_the_cloud'),
      })
      if (!confirmed) return forgetLyricsDraft(songId.value)
      // Makes the next save ask before it replaces the newer lyrics.
      conflict.value = revision.value
    }
    // Only `basis` goes back to the draft's revision. A draft kept from here on still counts as
    // older at the next opening, while a save uses the server's revision.
    basis = draft.baseRevision
    document.value = draft.document
    // The order of tapping isn't in the draft, so the timed lines are taken in document order for
    // `undo` to go on with. A complete timeline has nothing left to tap.
    marked.value = hasAllTimes(draft.document)
      ? []
      : draft.document.lines.filter(isTimed).map(({ id }) => id)
    if (!isOlder) showToast(translate('song_extra.lyrics_edit.restored_last_draft'))
  }

  // The server's record

  /** Takes over the server's record. Changes that the user made after `sent` stay as unsaved. */
  function takeRecord(record: LyricsTimelineResponse, sent = document.value): void {
    revision.value = basis = record.current_revision
    reviewStatus.value = record.review_status
    canRestoreAuto.value = record.can_restore_auto
    conflict.value = 0
    baseline.value = serializeLyricsDocument(record.document)
    // Each edit replaces the document, so the same object means no edit since `sent`. Otherwise
    // the newer text stays and differs from the new baseline, which makes it unsaved. Without a
    // second argument the record replaces the text.
    if (document.value === sent) {
      document.value = record.document
      marked.value = []
    }
    // Set by the first record only; later saves and reloads don't change it.
    hadLines ??= record.document.lines.length > 0
  }

  async function loadSong(facts: LyricsTimelineResponse['song']): Promise<void> {
    if (facts) {
      const { duration, ...told } = facts
      songSeconds.value = duration ?? 0
      // `load` has already turned away everyone but the owner.
      song.value = mapSong({ ...told, is_owner: true })
    }
    // The full song is only fetched if the timeline's answer brought no audio address.
    if (song.value?.audioUrl) return
    const answer = await songService.getDetail(songId.value)
    if (isSuccess(answer) && answer.data) song.value = mapSong(answer.data)
  }

  async function load(): Promise<void> {
    if (!songId.value) return
    isLoading.value = true
    loadError.value = ''
    try {
      const record = await songService.getLyricsTimeline(songId.value)
      if (!record.is_owner) {
        loadError.value = translate('song_extra.lyrics_edit.only_the_author_of_the_work')
        void useAuth().loadUser(true) // opens the login if the session has ended
        return
      }
      // The order matters: the draft is compared with the revision set here, and it has to replace
      // the server's text, not be replaced by it.
      takeRecord(record)
      await loadSong(record.song)
      await takeDraft()
      track('editor_open', {
        revision: revision.value,
        line_count: document.value.lines.length,
        timeline_state: document.value.timeline_state,
      })
    } catch (error) {
      console.warn('[LyricsEditor] the lyrics were not loaded', error)
      loadError.value =
        httpStatus(error) === 403
          ? translate('song_extra.lyrics_edit.author_only')
          : failureText(error, 'common.network_retry_hint')
    } finally {
      isLoading.value = false
    }
  }

  const track = (event: string, facts: Record<string, unknown>) =>
    logservClient.track(`lyrics_timeline_${event}`, {
      song_id: songId.value,
      ...facts,
      object_type: 'song',
      object_id: songId.value,
    })

  /** Tells players and lists about the new lyrics at once. */
  function announce({ lines }: LyricsDocument): void {
    const lyrics = lines.map(({ text }) => text).join('\n')
    // Uses the new revision, so `takeRecord` has to run before `announce`.
    patchSong(songId.value, { lyrics, lyricsRevision: revision.value })
    emitLyricsUpdated({ songId: String(songId.value), revision: revision.value })
  }

  /** Returns the document to send, or undefined after telling the user about a fault. */
  function readyToSend(): LyricsDocument | undefined {
    const { lines } = document.value
    if (hadLines && lines.length === 0) {
      return void showToast(translate('song_extra.lyrics_edit.please_keep_at_least_one_lyric'))
    }
    // The duration comes in seconds and the lines count in milliseconds. The check below covers
    // the finished lines, as these are what is sent.
    const ready = finalizeLineEndTimes(document.value, options.duration() * 1000)
    const fault = findFault(ready)
    if (!fault) return ready
    if (fault.index !== undefined) options.point(fault.index)
    return void showToast(translate(fault.key), { duration: 2600 })
  }

  async function mayReplace(): Promise<boolean> {
    const { confirmed } = await showModal({
      title: translate('song_extra.lyrics_edit.cover_the_latest_version_of_the'),
      content: translate('song_extra.lyrics_edit.will_create_a_new_version_of'),
      confirmText: translate('song_extra.lyrics_edit.confirm_coverage'),
      cancelText: translate('song_extra.lyrics_edit.continue_editing'),
    })
    return confirmed
  }

  async function settleConflict(error: unknown): Promise<void> {
    const body = asRecord((error as Partial<ApiError>).data)
    // The revision may be in the error's data or one level deeper, where it takes precedence. If
    // neither has a positive whole number, `conflict` becomes 0.
    const { current_revision, revision: other } = { ...body, ...asRecord(body.data) }
    conflict.value = positiveWhole(current_revision ?? other) ?? 0
    track('conflict', { base_revision: revision.value, current_revision: conflict.value })
    const { confirmed } = await showModal({
      title: translate('song_extra.lyrics_edit.lyrics_have_been_updated_elsewhere'),
      content: translate('song_extra.lyrics_edit.loading_the_latest_version_from_the'),
      confirmText: translate('song_extra.lyrics_edit.load_the_latest_version'),
      cancelText: translate('song_extra.lyrics_edit.keep_this_machine'),
    })
    if (confirmed) {
      // Has to happen before `load`, which would otherwise find the draft and offer it again.
      forgetLyricsDraft(songId.value)
      await load()
    } else if (conflict.value) revision.value = conflict.value
  }

  /** Returns the server's record if it is newer than the known one, and the wanted one. */
  async function findSaved(
    isWanted: (found: LyricsTimelineResponse) => boolean,
  ): Promise<LyricsTimelineResponse | undefined> {
    // With revision 3 known, a record at 4 with the wanted content is returned; one still at 3
    // means that nothing has been saved since.
    const found = await songService.getLyricsTimeline(songId.value)
    return found.current_revision > revision.value && isWanted(found) ? found : undefined
  }

  /** The lines that were sent last, until they are saved. If the answer was lost, the server may have them. */
  let sentLines = ''

  async function store(ready: LyricsDocument): Promise<LyricsTimelineResponse> {
    const lines = linesOf(ready)
    const find = (wanted: string) => findSaved(({ document: found }) => linesOf(found) === wanted)
    // An earlier attempt may have been saved although its answer was lost. If the server has those
    // lines as revision 4 while 3 is known here, 4 becomes the base; with 3, this save would
    // conflict with the user's own text.
    if (sentLines && sentLines !== lines) {
      revision.value = (await find(sentLines))?.current_revision ?? revision.value
    }
    // Set before the request and emptied only after success, so a failed attempt is remembered for
    // the next one.
    sentLines = lines
    // Built after the lookup above, which may have changed the revision.
    const body = { base_revision: revision.value, document: ready }
    const record = await settle(
      `lyrics ${songId.value} ${lines}`,
      () => songService.saveLyricsTimeline(songId.value, body),
      () => find(lines),
    )
    sentLines = ''
    return record
  }

  /** Resolves true once saved. */
  const { run: save, isBusy: isSaving } = useAction(async () => {
    if (conflict.value && !(await mayReplace())) return false
    const ready = readyToSend()
    if (!ready) return false
    // Nothing is awaited since `readyToSend`, so this is the document that `ready` was made from.
    // Edits can arrive while `store` waits, and `takeRecord` recognizes them by comparing with
    // `sent`.
    const sent = document.value
    const base_revision = revision.value
    let record: LyricsTimelineResponse
    try {
      record = await store(ready)
    } catch (error) {
      // 409 means that the server has moved on to another revision. Other errors are left to
      // `useAction`.
      if (httpStatus(error) !== 409) throw error
      await settleConflict(error)
      return false
    }
    takeRecord(record, sent)
    // Runs after `takeRecord`, so it removes the draft if all is saved, or keeps edits made during
    // the save with the new revision as their base.
    keepDraft()
    announce(ready)
    track('save', {
      base_revision,
      revision: revision.value,
      line_count: ready.lines.length,
      timeline_state: ready.timeline_state,
      review_status: reviewStatus.value,
    })
    showToast(
      translate(
        reviewStatus.value === 'pending'
          ? 'song_extra.lyrics_edit.has_been_saved_and_the_lyrics'
          : 'song_extra.lyrics_edit.lyrics_have_been_updated',
      ),
      { duration: 1800 },
    )
    return true
  }, 'profile.edit.save_failed_please_try_again_later')

  /** Resolves true once the automatic version is restored. */
  const { run: restoreAuto, isBusy: isRestoring } = useAction(async () => {
    // A newer revision that can no longer be restored to the automatic version is taken as the
    // result of this request.
    const record = await settle(
      `automatic lyrics ${songId.value} ${revision.value}`,
      () => songService.restoreAutoLyricsTimeline(songId.value, revision.value),
      () => findSaved((found) => !found.can_restore_auto),
    )
    // Called without `sent`, so the restored lines replace the text in the editor. `keepDraft`
    // then finds nothing unsaved and removes the draft.
    takeRecord(record)
    keepDraft()
    announce(record.document)
    track('restore_auto', { revision: revision.value })
    showToast(
      translate(
        reviewStatus.value === 'pending'
          ? 'song_extra.lyrics_edit.has_been_restored_and_the_lyrics'
          : 'song_extra.lyrics_edit.auto_proofed_version_restored',
      ),
    )
    return true
  }, 'song_extra.lyrics_edit.restore_failed_please_try_again_later')

  return {
    song,
    songSeconds,
    document,
    reviewStatus,
    canRestoreAuto,
    isLoading,
    loadError,
    isSaving,
    isRestoring,
    isDirty,
    marked,
    /** True if the song had lyrics when it was opened: then at least one line has to stay. */
    hadLines: () => hadLines === true,
    async open(id: number): Promise<void> {
      // Set first, because `load` returns at once for id 0 and the requests and the draft depend
      // on it.
      songId.value = id
      await load()
    },
    save,
    restoreAuto,
    keepDraft,
  }
}
