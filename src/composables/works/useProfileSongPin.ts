/** Pins songs to the top of the user's profile: two at most, so that a third takes the place of one. */
import { computed, ref } from 'vue'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { unwrap } from '@/services/base/unwrap'
import { logservClient } from '@/services/logserv'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import type { ServerRecord } from '@/utils/serverFields'
import { songNumber } from '../player/playQueue'
import { useAction } from '../useAction'

/**
 * The server's answer to a change of pins. The list holds the pins as they are after the change,
 * not just the changed one.
 */
export interface SongPinState {
  song_id: number
  is_pinned: boolean
  replaced_song_id?: number | null
  pinned_songs: { song_id: number; pin_position: 1 | 2; pinned_at: string }[]
}

declare module '@/runtime/events' {
  interface AppEvents {
    'profile:song-pin-state-changed': SongPinState
  }
}

const NEEDS_REPLACEMENT = 'SONG_PIN_REPLACEMENT_REQUIRED'
/** The song to replace is no longer pinned. */
const STALE_REPLACEMENT = 'SONG_PIN_REPLACEMENT_STALE'
const REPLACED_EVENT = 'profile_pin_replace_success'
/** Time in ms for the sheet with the pin button to close before the next one opens. */
const SHEET_TIME = 190

/**
 * Clears first and sets afterwards, because a newly pinned song is in both groups. If song 3
 * replaces song 4 and the list is 3 and 2, then 3 and 4 are cleared, and 3 and 2 get their places.
 * The other order would wipe the pin of song 3.
 */
function showPins({ song_id, replaced_song_id, pinned_songs }: SongPinState): void {
  for (const id of [song_id, replaced_song_id]) {
    if (id) patchSong(id, { isPinned: false, pinPosition: undefined, pinnedAt: undefined })
  }
  for (const { song_id: id, pin_position: pinPosition, pinned_at: pinnedAt } of pinned_songs) {
    patchSong(id, { isPinned: true, pinPosition, pinnedAt })
  }
}

export function useProfileSongPin() {
  const replacementVisible = ref(false)
  const replacementCandidates = ref<ClientSong[]>([])
  const selectedReplaceSongId = ref<number>()
  // The song that pin was refused for, kept until confirmReplacement succeeds, so that the user
  // can choose again after a failure.
  let waiting: ClientSong | undefined

  // Fills the sheet from the list that comes with the refusal; without a list it is empty. The
  // selection is reset, as the chosen song may not be among the new candidates.
  function offerPlaces(error: ApiError) {
    const { data } = error.data as ServerRecord
    replacementCandidates.value = (data?.pinned_songs ?? []).map(mapSong)
    selectedReplaceSongId.value = undefined
  }

  /** Rejects with the server's reason, after reporting it to analytics. */
  async function send(song: ClientSong, isPinned: boolean, replaceId?: number): Promise<void> {
    const songId = songNumber(song)
    try {
      const answer = await songService.setPinnedState(songId, isPinned, replaceId)
      const state = unwrap(answer) as SongPinState
      // The records are updated before the event goes out, so listeners already find the new pins
      // in them.
      showPins(state)
      appEvents.emit('profile:song-pin-state-changed', state)
      const { replaced_song_id } = state
      logservClient.track(
        replaceId ? REPLACED_EVENT : isPinned ? 'profile_pin_success' : 'profile_unpin_success',
        { song_id: songId, ...(replaced_song_id && { replaced_song_id }) },
      )
    } catch (error) {
      // Other kinds of error have neither field, and are then reported with the reason 'unknown'.
      const { errorKey, status } = error instanceof ApiError ? error : {}
      // These two refusals lead to a question for the user, so they aren't counted as failures.
      // They are still thrown, since pin and confirmReplacement react to them.
      if (errorKey !== NEEDS_REPLACEMENT && errorKey !== STALE_REPLACEMENT) {
        const reason = errorKey || status || 'unknown'
        logservClient.track('profile_pin_failed', { song_id: songId, reason })
      }
      throw error
    }
  }

  const refusedWith = (error: unknown, key: string): error is ApiError =>
    error instanceof ApiError && error.errorKey === key

  const { run: pin, isBusy: isPinning } = useAction(async (song: ClientSong) => {
    // Read before sending, because showPins may change the song's own flag, and the toast below
    // needs the direction that was asked for.
    const isPinned = !song.isPinned
    try {
      await send(song, isPinned)
    } catch (error) {
      // Only the demand for a replacement is handled here; other errors go on to useAction.
      if (!refusedWith(error, NEEDS_REPLACEMENT)) throw error
      waiting = song
      offerPlaces(error)
      setTimeout(() => (replacementVisible.value = true), SHEET_TIME)
      logservClient.track('profile_pin_replace_show', { song_id: songNumber(song) })
      return 'replacement_required'
    }
    showToast(translate(isPinned ? 'ui.comment_pinning.pinned' : 'ui.comment_pinning.unpinned'))
    return 'success'
  }, 'developer.mcp_key_list.operation_failed_please_try_again')

  const { run: confirmReplacement, isBusy: isReplacing } = useAction(async () => {
    const replaceId = selectedReplaceSongId.value
    // Does nothing until a song is waiting and a candidate is chosen.
    if (!waiting || replaceId === undefined) return
    const ids = { song_id: songNumber(waiting), replace_song_id: replaceId }
    logservClient.track('profile_pin_replace_confirm', ids)
    try {
      await send(waiting, true, replaceId)
    } catch (error) {
      if (!refusedWith(error, STALE_REPLACEMENT)) throw error
      // Someone's pins changed in the meantime: the sheet stays open with the current candidates,
      // and the waiting song is kept for another try.
      offerPlaces(error)
      return showToast(translate('ui.profile_song_pinning.the_top_status_has_changed_please'))
    }
    replacementVisible.value = false
    waiting = undefined
    showToast(translate('ui.profile_song_pinning.replaced'))
  }, 'ui.profile_song_pinning.replacement_failed_please_try_again')

  return {
    loading: computed(() => isPinning.value || isReplacing.value),
    replacementVisible,
    replacementCandidates,
    selectedReplaceSongId,
    async requestPin(song: ClientSong): Promise<'success' | 'replacement_required' | 'failed'> {
      // Only pinning needs a public song. One that is already pinned gets past this check, so it
      // can be unpinned whatever its visibility.
      if (!song.isPinned && !song.isPublic) {
        showToast(translate('song.actions.pin_top_after_making_public'))
        return 'failed'
      }
      // The action returns a value on both of its regular ways out, so no value is taken as a
      // failure.
      return (await pin(song)) ?? 'failed'
    },
    confirmReplacement,
  }
}
