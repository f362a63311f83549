/** Loads the song of a download page: from memory, from the server or, offline, as its saved file. */
import { ref, shallowRef } from 'vue'
import { translate, type PlainMessageKey } from '@/locales/translate'
import { renewSession } from '@/composables/renewSession'
import { showToast } from '@/runtime/feedback'
import { onPageShow } from '@/runtime/lifecycle'
import { failureText } from '@/services/base/refusal'
import { unwrap } from '@/services/base/unwrap'
import { type ClientSong, mapSong } from '@/services/songMapper'
import { findSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { renewMembership } from './downloadAccess'
import { type AudioDownloadRules, useAudioDownload } from './useAudioDownload'

/**
 * `load` fills `song` as early as it can, and `audio` works on the same ref, so it follows each
 * change. `failure` stays empty as long as there is a song to show.
 */
export function useSongToDownload(rules: AudioDownloadRules) {
  const song = shallowRef<ClientSong>()
  const isLoading = ref(true)
  const audio = useAudioDownload(song, rules)

  /** The reason why there is nothing to show. */
  const failure = ref('')

  async function load(id: number, otherwise: PlainMessageKey): Promise<void> {
    isLoading.value = true
    void renewMembership() // the badges depend on the membership
    // A remembered song is shown at once if it has a title, and the server's answer replaces it
    // later.
    const known = findSong(id)
    if (known?.title) song.value = known
    // Started before the request and awaited only if that fails, so looking for a saved file
    // doesn't delay the online case.
    const local = audio.refreshLocal(id)
    try {
      song.value = mapSong(unwrap(await songService.getDetail(id)))
    } catch (error) {
      console.warn('[QovaDownload] the song did not load', error)
      // A song that is already on screen stays there, and the failed update isn't reported. The
      // code below runs only with nothing to show.
      if (song.value) return
      await local
      // Looks at `failure` first, so the saved file is opened on the first failed load and not
      // again by each retry.
      if (!failure.value && audio.openSaved()) {
        showToast(translate('song.download.the_network_is_unavailable_and_the_file_on_the'))
      }
      failure.value = failureText(error, otherwise)
      renewSession(error)
    } finally {
      // Runs after the early return above as well, so the loading state can't get stuck.
      isLoading.value = false
      void audio.refreshStatus()
    }
  }

  onPageShow(() => void audio.refreshStatus())

  return { song, isLoading, failure, audio, load }
}
