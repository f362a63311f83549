/** The cover of a video for publishing: the song's own, or an uploaded one. */
import { computed, ref } from 'vue'
import { chooseImageWithPurpose } from '@/composables/media/pickMedia'
import { useAction } from '@/composables/useAction'
import { uploadFile } from '@/services/uploadService'

export function usePublishCover() {
  const songCover = ref('')
  /** The public address of the uploaded picture, which the video uses. */
  const uploaded = ref('')
  /** The picture's path on the phone during the upload. */
  const picked = ref('')
  const uploadPercent = ref(0)

  const { run: pickCover, isBusy: isUploading } = useAction(async () => {
    const [picture] = await chooseImageWithPurpose('coverImage', { count: 1, compressed: true })
    if (!picture) return
    picked.value = picture.path
    uploadPercent.value = 0
    try {
      uploaded.value = await uploadFile(
        picture.path,
        { type: 'creation' },
        (percent) => (uploadPercent.value = Math.round(percent)),
      )
    } finally {
      picked.value = ''
    }
  }, 'song_extra.video_publish.image_upload_failed_please_try_again')

  return {
    songCover,
    uploaded,
    shown: computed(() => picked.value || uploaded.value || songCover.value),
    /** False while the user is still choosing. */
    isUploading: computed(() => isUploading.value && picked.value !== ''),
    uploadPercent,
    pickCover,
  }
}
