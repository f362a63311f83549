/** The unsaved title and cover of a song. A failure keeps all of the user's changes. */
import { computed, reactive, ref } from 'vue'
import { songNumber } from '@/composables/player/playQueue'
import { chooseImageWithPurpose } from '@/composables/media/pickMedia'
import { useAction } from '@/composables/useAction'
import { translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { showToast } from '@/runtime/feedback'
import type { PickSource } from '@/runtime/media'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import { evidenceApi } from '@/services/evidenceApi'
import type { ClientSong } from '@/services/songMapper'
import { patchSong } from '@/services/songRecords'
import { songService } from '@/services/songService'
import { uploadFile } from '@/services/uploadService'
import type { CoverCandidate } from './useAiCover'

declare module '@/runtime/events' {
  interface AppEvents {
    /** Sent when the song's title or cover has changed on the server, or when it was made public to share it. */
    'song:metadata-updated': { songId: string }
  }
}

const LONGEST_TITLE = 30

export function useSongEditor(song: ClientSong, isForProof = false) {
  const longestTitle = ref(LONGEST_TITLE)
  if (isForProof) void readProofLimit()

  /** Reads the certificate's shorter limit for titles. If that fails, the server refuses longer ones itself. */
  async function readProofLimit(): Promise<void> {
    const answer = await evidenceApi.getQuota(songNumber(song)).catch(() => undefined)
    const limit = answer && isSuccess(answer) ? answer.data.title_max_length : undefined
    if (limit) longestTitle.value = limit
  }

  const form = reactive({
    title: song.title,
    /** A path on the phone while the cover is being uploaded, or if the upload has failed. */
    coverUrl: song.coverUrl,
    candidateId: 0,
  })
  const isUploading = ref(false)

  const isTitleChanged = computed(() => form.title !== song.title)
  const isCoverChanged = computed(
    () => form.candidateId > 0 || (form.coverUrl !== '' && form.coverUrl !== song.coverUrl),
  )
  const titleLength = computed(() => [...form.title.trim()].length)
  const isTooLong = computed(
    () => (isForProof || isTitleChanged.value) && titleLength.value > longestTitle.value,
  )

  const { run: pickCover } = useAction(async (source: PickSource) => {
    const [picked] = await chooseImageWithPurpose('coverImage', {
      count: 1,
      compressed: true,
      sources: [source],
    })
    if (!picked) return
    Object.assign(form, { coverUrl: picked.path, candidateId: 0 })
    isUploading.value = true
    try {
      const scope = { type: 'songgen' } as const
      const coverUrl = await uploadFile(picked.path, scope)
      if (form.coverUrl === picked.path) form.coverUrl = coverUrl
    } finally {
      isUploading.value = false
    }
  }, 'song.actions.cover_upload_failed_try_again')

  function takeCandidate({ candidateId, imageUrl }: CoverCandidate) {
    Object.assign(form, { coverUrl: imageUrl, candidateId })
  }

  function restoreCover() {
    Object.assign(form, { coverUrl: song.coverUrl, candidateId: 0 })
    showToast(translate('song.actions.original_cover_restored'))
  }

  /**
   * Returns the changed fields only, as another phone may have changed the rest. Returns undefined after
   * telling the user about a fault.
   */
  function readChanges(): Record<string, unknown> | undefined {
    const title = form.title.trim()
    const refuse = (text: string) => void showToast(text)
    if (isTitleChanged.value && !title) {
      return refuse(translate('song.actions.enter_title_work'))
    }
    if (isUploading.value) return refuse(translate('song.actions.cover_uploaded_wait'))
    if (isCoverChanged.value && !form.candidateId && !form.coverUrl.startsWith('http')) {
      return refuse(translate('song.actions.cover_upload_retry'))
    }
    return {
      ...(isTitleChanged.value && { title }),
      ...(isCoverChanged.value &&
        (form.candidateId
          ? { cover_generation_candidate_id: form.candidateId }
          : { cover_url: form.coverUrl })),
    }
  }

  /** Reads the new cover's colour for the player, which would otherwise request it itself. */
  async function readCoverColor(songId: number): Promise<string> {
    const answer = await songService.getCoverColor(songId).catch(() => undefined)
    return answer && isSuccess(answer) ? String(answer.data?.cover_color ?? '') : ''
  }

  /** Resolves true once saved. */
  const { run: save, isBusy: isSaving } = useAction(async () => {
    const changes = readChanges()
    if (!changes || isTooLong.value) return false
    const songId = songNumber(song)
    if (Object.keys(changes).length > 0) {
      const hasNewCover = isCoverChanged.value
      const saved = unwrap(await songService.update(songId, changes)) ?? {}
      const coverColor = hasNewCover ? await readCoverColor(songId) : song.coverColor
      patchSong(song.id, {
        title: saved.title || changes.title || song.title,
        ...(hasNewCover && {
          coverUrl: saved.cover_url || form.coverUrl,
          coverUrlSmall: saved.cover_url_small || '',
          coverColor,
        }),
      })
      appEvents.emit('song:metadata-updated', { songId: song.id })
    }
    return true
  }, 'song.actions.failed_save_try_again')

  return {
    form,
    isUploading,
    isSaving,
    isTitleChanged,
    isCoverChanged,
    isUnsaved: computed(() => isTitleChanged.value || isCoverChanged.value),
    titleLength,
    longestTitle,
    isTooLong,
    pickCover,
    takeCandidate,
    restoreCover,
    save,
  }
}
