/**
 * A message to customer service. It is kept when its page closes, until it is sent or somebody else signs
 * in.
 */
import { reactive } from 'vue'
import { chooseImageWithPurpose, chooseVideoWithPurpose } from '@/composables/media/pickMedia'
import { tellFailure, useAction } from '@/composables/useAction'
import { onLogout } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showActionSheet, showToast } from '@/runtime/feedback'
import type { PickedFile } from '@/runtime/media'
import { surely } from '@/services/base/surely'
import { unwrap } from '@/services/base/unwrap'
import { feedbackService } from '@/services/feedbackService'
import { uploadFile } from '@/services/uploadService'

/**
 * The limit for pictures and videos together.
 */
export const MOST_ATTACHMENTS = 4

/** Categories by the server's names. */
export const feedbackCategories = [
  { value: '功能建议', label: 'settings.feedback.feature_suggestions' },
  { value: '程序缺陷', label: 'settings.feedback.functional_abnormality' },
  { value: '界面审美', label: 'settings.feedback.interface_experience' },
  { value: '其他', label: 'settings.feedback.other_feedback' },
] as const

/**
 * A picked file. The path is its address on the phone and also its identity when it is removed.
 */
export interface FeedbackAttachment {
  path: string
  type: 'image' | 'video'
  thumbnail: string
  /** Set after the upload, so that a retry sends only the missing files. */
  url?: string
}

/**
 * A function, so that each reset gets a new attachments array instead of sharing one.
 */
const blank = () => ({
  category: feedbackCategories[0].value as string,
  content: '',
  contact: '',
  attachments: [] as FeedbackAttachment[],
})
/**
 * Lives outside useFeedbackForm, so the text outlasts the page and all callers share one form.
 */
const form = reactive(blank())
/**
 * Copies into the same reactive object; replacing it would cut off pages that already hold the
 * form.
 */
const clear = () => void Object.assign(form, blank())
onLogout(clear)

export function useFeedbackForm(sent: () => void) {
  function attach(files: PickedFile[], type: FeedbackAttachment['type']): void {
    const added = files.map(({ path, thumbPath = '' }) => ({ path, type, thumbnail: thumbPath }))
    // The total is cut here as well, since a video is picked without a count. Files beyond the
    // fourth are dropped, the newest first.
    form.attachments = [...form.attachments, ...added].slice(0, MOST_ATTACHMENTS)
  }

  const { run: pick, isBusy: isPicking } = useAction(async () => {
    const kind = await showActionSheet(
      [translate('chat.composer.pictures'), translate('chat.composer.video')],
      { cancelText: translate('common.cancel') },
    )
    // Index 1 is the video, the second entry of the sheet above.
    if (kind === 1) return attach([await chooseVideoWithPurpose('feedbackMedia')], 'video')
    // Offers just the free places: with three files attached, one picture can be chosen.
    const count = MOST_ATTACHMENTS - form.attachments.length
    attach(await chooseImageWithPurpose('feedbackImage', { count }), 'image')
  }, 'settings.feedback.failed_select_file_try_again')

  // Uploads one file after the other and stops at the first failure, which it reports itself. If
  // the third of four files fails, the first two keep their url and a new attempt starts with the
  // third.
  async function upload(): Promise<boolean> {
    try {
      for (const file of form.attachments) {
        const scope = { type: 'feedback' } as const
        file.url ??= await uploadFile(file.path, scope)
      }
      return true
    } catch (error) {
      console.warn('[Feedback] a file was not uploaded', error)
      showToast(translate('settings.feedback.file_upload_failed_try_again'))
      return false
    }
  }

  const { run: submit, isBusy } = useAction(async () => {
    if (!form.content.trim()) {
      return showToast(translate('settings.feedback.fill_feedback_content'))
    }
    // The user has already seen a toast for the failed upload, so this ends quietly and keeps the
    // form.
    if (!(await upload())) return
    const { category, content, contact, attachments } = form
    // Each attachment has its url once upload has returned true. Videos travel in this list too.
    const images = attachments.map(({ url }) => url!)
    // The last callback looks whether the newest message on the server has this content, which
    // shows that it arrived although its answer was lost. Undefined means that this isn't known.
    try {
      await surely(
        `feedback ${content}`,
        () => feedbackService.send({ category, content, contact, images }),
        async () =>
          unwrap(await feedbackService.list(1, 1)).list[0]?.content === content || undefined,
      )
    } catch (error) {
      return tellFailure(error, 'settings.feedback.submission_failed')
    }
    // Reached only after success; a failed message stays in the form for another try.
    clear()
    showToast(translate('settings.feedback.feedback_successful'), { icon: 'success' })
    sent()
  }, 'settings.feedback.submission_failed')

  return {
    form,
    // Ignores taps while a message is being sent, so that no file joins the list after the
    // uploads.
    pick: () => (isBusy.value ? undefined : pick()),
    isPicking,
    remove: (file: FeedbackAttachment) => {
      // Compares paths, so two entries for the same file disappear together.
      form.attachments = form.attachments.filter(({ path }) => path !== file.path)
    },
    submit,
    isBusy,
  }
}
