/**
 * The form for new covers: a text, a reference picture, and whether the server may polish the text and use
 * the song.
 */
import { computed, reactive, ref } from 'vue'
import { chooseImageWithPurpose } from '@/composables/media/pickMedia'
import { tellFailure } from '@/composables/useAction'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { getFileObject } from '@/runtime/files'
import type { AiCoverJob, AiCoverOptions } from '@/services/aiCoverApi'
import { prepareAiCoverReferenceImage, tooLargeText } from '@/services/aiCoverReference'
import { uploadFile } from '@/services/uploadService'

export const LONGEST_PROMPT = 800

export type CoverRequest = ReturnType<typeof useCoverRequest>

export function useCoverRequest(maxReferenceBytes: () => number) {
  const form = reactive({ prompt: '', polish: true, wantsSong: true, referenceUrl: '' })
  /** Undefined when nothing is being uploaded. */
  const uploadPercent = ref<number>()

  /** Always off without `polish`, as the server uses the song only to polish the request. */
  const withSong = computed({
    // The wish itself stays in `form.wantsSong`, so turning `polish` off and on again brings it
    // back.
    get: () => form.polish && form.wantsSong,
    set: (on) => void (form.wantsSong = on),
  })

  async function upload(path: string): Promise<string> {
    // Read once, so that the preparation and the upload keep to the same limit even if new terms
    // arrive meanwhile.
    const limit = maxReferenceBytes()
    const { filePath, fileName, fileType } = await prepareAiCoverReferenceImage(path, limit)
    return uploadFile(
      await getFileObject(filePath),
      { type: 'creation' },
      (percent) => (uploadPercent.value = percent),
      { fileName, fileType, maxFileSizeBytes: limit },
    )
  }

  async function addReference(): Promise<void> {
    if (uploadPercent.value !== undefined) return
    try {
      const [picked] = await chooseImageWithPurpose('coverImage', { count: 1, compressed: true })
      if (!picked) return
      if (picked.size > maxReferenceBytes()) return showToast(tooLargeText(maxReferenceBytes()))
      // 0 rather than undefined marks the upload as begun before the first progress report, which
      // also turns off canGenerate in useCoverStudio.
      uploadPercent.value = 0
      // Assigned only after the upload, so an earlier picture stays in the form if this one fails.
      form.referenceUrl = await upload(picked.path)
    } catch (error) {
      tellFailure(error, 'song_extra.ai_cover.reference_image_upload_failed_please_try')
    } finally {
      // Runs on every way out of the try block, including the early returns. If the percentage
      // stayed set, no further picture could be added.
      uploadPercent.value = undefined
    }
  }

  return {
    form,
    withSong,
    uploadPercent,
    isComplete: computed(() => form.prompt.trim() !== '' || withSong.value),
    addReference,
    removeReference: () => void (form.referenceUrl = ''),
    takeDefaults(options: AiCoverOptions): void {
      // Both switches are on unless the server says false, so a missing value means on.
      form.polish = options.smart_polish_default !== false
      form.wantsSong = options.reference_song_default !== false
    },
    /** Copies the request of an earlier job. */
    takeFrom(job: AiCoverJob): void {
      // Fills the existing reactive object instead of replacing it, as `withSong` and the users of
      // `form` hold on to it.
      Object.assign(form, {
        prompt: job.user_prompt ?? '',
        polish: job.smart_polish !== false,
        wantsSong: job.reference_song !== false,
        referenceUrl: job.reference_image_url ?? '',
      })
      // The job had a picture but comes without its address, so the form is left without one and
      // the user is told.
      if (job.has_reference_image && !job.reference_image_url) {
        showToast(translate('song_extra.ai_cover.the_original_reference_picture_is_invalid'))
      }
    },
  }
}
