/** The picture of a video for publishing: the song's own, or one that its author uploads. */
import { computed, ref } from 'vue'
import { chooseImageWithPurpose } from '@/composables/media/pickMedia'
import { useAction } from '@/composables/useAction'
import { uploadFile } from '@/services/uploadService'

export function usePublishCover() {
  const songCover = ref('')
  /** The public address of an uploaded picture; the video is made with it. */
  const uploaded = ref('')
  /** On the phone, while it is on its way. */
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
        { source: 'dareru5', type: 'creation' },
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
    /** False also while the user still chooses. */
    isUploading: computed(() => isUploading.value && picked.value !== ''),
    uploadPercent,
    pickCover,
  }
}
