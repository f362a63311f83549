/** Loads the card's page, and refreshes it when its user returns. */
import { computed, ref, shallowRef } from 'vue'
import { isLowEndDevice } from '@/composables/deviceTier'
import { translate } from '@/locales/translate'
import { onPageHide, onPageShow } from '@/runtime/lifecycle'
import { asksForLogin } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { openPage } from '@/services/openPage'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { songService } from '@/services/songService'
import { songVideos } from '@/services/songVideos'
import { latestOnly } from '@/utils/latestOnly'
import { useCardChoice } from './useCardChoice'
import { useCardGeneration } from './useCardGeneration'
import { useClipPreview } from './useClipPreview'
import { useVideoPage } from './useVideoPage'

export function useCardPage() {
  const song = shallowRef<ClientSong>()
  /** True while edited lyrics are being loaded. */
  const isSyncing = ref(false)
  // Set when the lyrics editor opens, and used up at the next return to this page that isn't
  // skipped.
  let isEditingLyrics = false

  const choice = useCardChoice(song)
  const preview = useClipPreview(song, choice.range)
  // Spreading the choice passes on the same refs, so a change of durationMode made by the
  // generation is seen by the page.
  const generation = useCardGeneration({ song, ...choice })
  const begin = latestOnly()

  const { songId, isLoading, loadError, needsLogin, load } = useVideoPage(
    async (id) => {
      // Both run at once, and either failure fails the whole load. A load chooses the highlight
      // again, while a refresh keeps the user's clip.
      const [detail] = await Promise.all([songService.getDetail(id), loadOptions(true)])
      song.value = mapSong(unwrap(detail))
      // Has to follow the assignment of the song, whose id is part of the storage key.
      await generation.resumeStoredVideoJob()
    },
    (error) =>
      asksForLogin(error)
        ? translate('song_extra.video_gen.sign_in_to_make_clip')
        : translate('search.loading_failed_try_again_later'),
  )

  async function loadOptions(reset = false): Promise<void> {
    const isLatest = begin()
    const options = await songVideos.getOptions(songId.value)
    // An answer that a newer request has overtaken is dropped, so old options can't replace new
    // ones.
    if (isLatest()) choice.applyOptions(options, reset)
  }

  /** Reloads the options. If that fails, the old ones stay. */
  async function refresh(): Promise<void> {
    try {
      await loadOptions()
    } catch (error) {
      console.warn('[VideoCard] the options stay as they were', error)
    }
  }

  async function takeEditedLyrics(): Promise<void> {
    isEditingLyrics = false
    isSyncing.value = true
    // The revision is cleared here and in the options, because a request falls back from one to
    // the other and would still name the lyrics from before the edit.
    song.value!.lyricsRevision = undefined
    const options = choice.options.value!
    // Counting the lyrics as timed means that, if they can't be loaded, the server makes the card
    // and the phone doesn't make one without words.
    const lyricsEditor = { ...options.lyricsEditor, revision: undefined, hasTimedLyrics: true }
    choice.options.value = { ...options, lyricsEditor }
    await refresh()
    isSyncing.value = false
  }

  onPageShow(() => {
    // Returning early leaves isEditingLyrics set, so edited lyrics are still taken at a later
    // return.
    if (isLoading.value || !song.value || generation.isBusy.value) return
    void (isEditingLyrics ? takeEditedLyrics() : refresh())
  })
  onPageHide(preview.stop)

  function proofreadLyrics(): void {
    preview.stop()
    isEditingLyrics = true
    openPage(`/pages/song-extra/lyrics-edit?song_id=${songId.value}`).catch(
      () => (isEditingLyrics = false),
    )
  }

  function start(): void {
    // Only an untouched card starts here. After an error or a finished video, regenerateVideoCard
    // is the way to go on.
    if (!choice.isAllowed.value || isSyncing.value || generation.state.phase !== 'idle') return
    preview.stop()
    void generation.startVideoCardGeneration()
  }

  return {
    song,
    isLoading,
    loadError,
    needsLogin,
    isSyncing,
    canReload: () => songId.value > 0,
    isStill: isLowEndDevice(),
    isOwner: computed(() => choice.options.value?.isOwner ?? false),
    choice,
    preview,
    generation,
    load,
    refresh,
    start,
    proofreadLyrics,
  }
}
