/** Pins songs to the top of the user's profile: two at most, so that a third takes the place of one. */
import { ref } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { ApiError } from '@/services/base/apiError'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import type { ServerRecord } from '@/utils/serverFields'
import { songNumber } from './player/playQueue'
import { useAction } from './useAction'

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
/** The sheet that asked for it goes first. */
const SHEET_TIME = 190

/**
 * Clears both songs first and then applies the server's list, which therefore has the last word.
 * If song 5 replaces 3 and the list holds 8 and 5, both 5 and 3 are cleared, and 5 is pinned again
 * with its new position. A song missing from the list stays cleared.
 */
function showPins({ song_id, replaced_song_id, pinned_songs }: SongPinState): void {
  for (const id of [song_id, replaced_song_id]) {
    if (id) patchSong(id, { isPinned: false, pinPosition: undefined, pinnedAt: undefined })
  }
  for (const { song_id: id, pin_position: pinPosition, pinned_at: pinnedAt } of pinned_songs) {
    patchSong(id, { isPinned: true, pinPosition, pinnedAt })
  }
}

export function useProfileSongPin({
  onSuccess,
}: {
  onSuccess(state: SongPinState): void | Promise<void>
}) {
  const replacementVisible = ref(false)
  const replacementCandidates = ref<ClientSong[]>([])
  const selectedReplaceSongId = ref<number>()
  // The song that confirmReplacement() pins once the user has chosen which one has to go.
  let waiting: ClientSong | undefined

  const { run: pin, isBusy: loading } = useAction(
    async (song: ClientSong, isPinned: boolean, replaceId?: number) => {
      try {
        const answer = await songService.setPinnedState(songNumber(song), isPinned, replaceId)
        const state = unwrap(answer) as SongPinState
        showPins(state)
        // Awaited, so that the toast and the result come after the caller's own work.
        await onSuccess(state)
      } catch (error) {
        const needsReplacement = error instanceof ApiError && error.errorKey === NEEDS_REPLACEMENT
        // A demand for a replacement is handled only when none was named yet. With `replaceId` set
        // it counts as a failure like any other, so the choice isn't offered again in a circle.
        if (!needsReplacement || replaceId !== undefined) throw error
        const { data } = error.data as ServerRecord
        waiting = song
        replacementCandidates.value = (data?.pinned_songs ?? []).map(mapSong)
        // An earlier choice may not be among the new candidates. Until the user picks one,
        // confirmReplacement() does nothing.
        selectedReplaceSongId.value = undefined
        setTimeout(() => (replacementVisible.value = true), SHEET_TIME)
        return 'replacement_required'
      }
      showToast(translate('common.success'), { icon: 'success' })
      return 'success'
    },
    'common.failed',
  )

  return {
    loading,
    replacementVisible,
    replacementCandidates,
    selectedReplaceSongId,
    async requestPin(song: ClientSong): Promise<'success' | 'replacement_required' | 'failed'> {
      // Only pinning needs a public song; a pinned one can be taken down even when it is private.
      if (!song.isPinned && !song.isPublic) {
        showToast(translate('song.actions.pin_top_after_making_public'))
        return 'failed'
      }
      // A run that brings no result counts as failed.
      return (await pin(song, !song.isPinned)) ?? 'failed'
    },
    async confirmReplacement(): Promise<void> {
      if (!waiting || selectedReplaceSongId.value === undefined || loading.value) return
      const result = await pin(waiting, true, selectedReplaceSongId.value)
      // After any other result the sheet stays open, so that the user can choose again.
      if (result === 'success') replacementVisible.value = false
    },
    closeReplacement(): void {
      replacementVisible.value = false
    },
  }
}
