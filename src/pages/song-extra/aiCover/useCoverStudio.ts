/** Orders covers for a song, and handles the server's refusals. */
import { computed, ref, shallowRef } from 'vue'
import { showMembershipGate } from '@/composables/membership/membershipGate'
import { useAction } from '@/composables/useAction'
import { renewSession } from '@/composables/renewSession'
import { useAuth } from '@/composables/useAuth'
import { translate } from '@/locales/translate'
import { showModal, showToast } from '@/runtime/feedback'
import {
  aiCoverApi,
  type AiCoverJob,
  type AiCoverOffer,
  type AiCoverOptions,
  readCoverTerms,
} from '@/services/aiCoverApi'
import { failureText, isUnanswered, readRefusal } from '@/services/base/refusal'
import { type ApiResponse, unwrap } from '@/services/base/unwrap'
import { getClientPlatformCode } from '@/utils/systemInfo'
import { useCoverJobs } from './useCoverJobs'
import { useCoverRequest } from './useCoverRequest'

export function useCoverStudio(
  songId: () => number,
  /** Opens the request of an earlier job for changes. */
  editAgain: (job: AiCoverJob) => void,
) {
  const { loadUser } = useAuth()
  // Terms read from an empty answer serve until the options load, so the form and the jobs can use
  // them at once.
  const terms = ref(readCoverTerms({}))
  const isKnown = ref(false)
  const isEnabled = ref(false)
  /** The reason why the options failed to load. */
  const loadError = ref('')
  const isClosed = ref(false)

  const request = useCoverRequest(() => terms.value.maxReferenceBytes)
  const jobs = useCoverJobs({
    songId,
    outputCount: () => terms.value.outputCount,
    // A refund changes the credits, so the user is loaded again when a job ends with one.
    ended: ({ refunded_credit }) => void (refunded_credit && loadUser(true)),
  })
  /** The job that is being repeated. */
  const repeated = shallowRef<AiCoverJob>()

  function close(): void {
    isEnabled.value = false
    isClosed.value = true
    tellUnavailable()
  }
  const tellUnavailable = () =>
    showToast(translate('song_extra.ai_cover.the_current_client_is_temporarily_unavailable'))

  function takeOptions(options: AiCoverOptions): void {
    terms.value = readCoverTerms(options, isKnown.value ? terms.value : undefined)
    // Only an explicit true on a known platform turns the feature on; a missing `enabled` leaves
    // it off.
    isEnabled.value = getClientPlatformCode() !== undefined && options.enabled === true
  }

  async function loadOptions(): Promise<void> {
    loadError.value = ''
    isClosed.value = false
    isEnabled.value = false
    try {
      const options = unwrap(await aiCoverApi.getOptions(songId())) ?? {}
      takeOptions(options)
      // Only the first successful load sets the defaults, as a later one would overwrite what the
      // user has chosen. That is why isKnown is set after this line.
      if (!isKnown.value) request.takeDefaults(options)
      isKnown.value = true
      // An active job is followed even if new orders are turned off.
      if (options.active_job) jobs.follow(options.active_job)
      if (isEnabled.value) return
      // An explicit false or an unknown platform closes the feature. An answer without `enabled`
      // is treated as a failed load instead, with a text in loadError.
      if (options.enabled === false || !getClientPlatformCode()) close()
      else loadError.value = translate('song_extra.ai_cover.configuration_load_failed')
    } catch (error) {
      if (!getClientPlatformCode()) return close()
      console.warn('[AiCover] no terms', error)
      loadError.value = failureText(error, 'song_extra.ai_cover.configuration_load_failed')
    }
  }

  /**
   * Request ids of orders without an answer. A retry uses the same id, so that the covers are made and paid
   * for only once.
   */
  const unanswered = new Map<string, string>()

  async function send(
    order: object,
    post: (offer: AiCoverOffer & { request_id: string }) => Promise<ApiResponse<AiCoverJob>>,
  ): Promise<void> {
    const { creditCost, outputCount } = terms.value
    const offer = { expected_credit_cost: creditCost, expected_output_count: outputCount }
    // Equal orders get equal names, made of the song, the terms and the order itself. Sending the
    // same text again after a lost answer finds the old id, while a changed word or a new price
    // gives a new name and so a new id.
    const name = JSON.stringify({ songId: songId(), ...offer, ...order })
    const request_id = unanswered.get(name) ?? crypto.randomUUID()
    // Stored before the request, so that the id is still there if no answer comes.
    unanswered.set(name, request_id)
    try {
      const job = unwrap(await post({ ...offer, request_id }))
      unanswered.delete(name)
      jobs.follow(job, { credit_cost: creditCost, output_count: outputCount })
    } catch (error) {
      // A refusal is an answer too, so the next try counts as a new order with a new id.
      if (!isUnanswered(error)) unanswered.delete(name)
      // The order may have gone through even though the request failed.
      await jobs.refresh()
      // The refresh makes a running job the current one. If there is one, the order counts as
      // accepted and the error is swallowed; if not, the error goes on to the caller.
      if (!jobs.isBusy.value) throw error
      unanswered.delete(name) // the job that is running answers it
    }
    void loadUser(true)
  }

  async function offerCredits(): Promise<void> {
    const { outputCount, creditCost } = terms.value
    const { confirmed } = await showModal({
      title: translate('song_extra.ai_cover.insufficient_credits'),
      content: translate('song_extra.ai_cover.generating_covers_requires_credits_you_can', {
        value1: outputCount,
        value2: creditCost,
      }),
      confirmText: translate('song_extra.ai_cover.to_supplement'),
      cancelText: translate('profile.badges.let_s_talk_about_it_later'),
    })
    if (!confirmed) return
    showMembershipGate({
      text: translate('song_extra.ai_cover.choose_the_credits_plan_that_suits'),
      entry: 'song_ai_cover',
      trigger: 'insufficient_credit',
      copyId: 'song_ai_cover_credit_v1',
    })
  }

  async function renewTerms(): Promise<void> {
    try {
      takeOptions(unwrap(await aiCoverApi.getOptions(songId())) ?? {})
    } catch (error) {
      console.warn('[AiCover] the new terms were not loaded', error)
    }
  }

  // Shared by generate and repeat. Known refusals get their own reaction: closing, an offer of
  // credits, or new terms. The others show the given text, unless renewSession deals with the
  // error.
  function tell(text: string, error: unknown): void {
    const key = readRefusal(error).errorKey.toUpperCase()
    if (key === 'AIGC_COVER_DISABLED') return close()
    if (key === 'INSUFFICIENT_CREDIT') return void offerCredits()
    if (!key.endsWith('OFFER_CHANGED')) {
      if (!renewSession(error)) showToast(text, { duration: 2600 })
      return
    }
    void renewTerms()
    // Set only while a job is being repeated: its request is opened, so that the user can order it
    // under the new terms. After generate it is undefined and the form stays as it is.
    if (repeated.value) editAgain(repeated.value)
    showToast(translate('song_extra.ai_cover.the_generation_specifications_have_been_updated_2'), {
      duration: 2800,
    })
  }

  const generate = useAction(
    async () => {
      if (!isEnabled.value) return tellUnavailable()
      const { prompt, polish, referenceUrl } = request.form
      const order = {
        prompt: prompt.trim(),
        smart_polish: polish,
        reference_song: request.withSong.value,
        ...(referenceUrl && { reference_image_url: referenceUrl }),
      }
      await send(order, (offer) => aiCoverApi.createJob(songId(), { ...order, ...offer }))
    },
    'song_extra.ai_cover.submission_failed_please_try_again_later',
    tell,
  )

  const repeat = useAction(
    async (job: AiCoverJob) => {
      repeated.value = job
      // `again` only keeps the names in `unanswered` apart for different jobs. It isn't sent, as
      // the job's id is an argument of its own.
      await send({ again: job.id }, (offer) => aiCoverApi.regenerateJob(songId(), job.id, offer))
    },
    'song_extra.ai_cover.failed_to_generate_again',
    tell,
  )

  const removedId = ref<number>()
  const remove = useAction(async (job: AiCoverJob) => {
    removedId.value = job.id
    unwrap(await aiCoverApi.deleteJob(songId(), job.id))
    // Comes after the server's answer, so a failed deletion leaves the job in the list.
    jobs.remove(job)
    showToast(translate('chat.result.deleted'), { icon: 'success' })
  }, 'song.actions.deletion_failed_try_again')

  const isBusy = computed(() => generate.isBusy.value || repeat.isBusy.value || remove.isBusy.value)

  return {
    terms,
    isKnown,
    isEnabled,
    loadError,
    isClosed,
    request,
    jobs,
    isBusy,
    isSubmitting: computed(() => generate.isBusy.value || repeat.isBusy.value),
    repeatedId: computed(() => (repeat.isBusy.value ? repeated.value?.id : undefined)),
    removedId: computed(() => (remove.isBusy.value ? removedId.value : undefined)),
    canGenerate: computed(
      () =>
        isEnabled.value &&
        !isBusy.value &&
        !jobs.isBusy.value &&
        request.uploadPercent.value === undefined &&
        request.isComplete.value,
    ),
    loadOptions,
    generate: generate.run,
    async repeat(job: AiCoverJob): Promise<void> {
      await repeat.run(job)
      // Cleared only after the run, as `tell` needs it until then. If it stayed set, a later
      // refusal of generate would reopen the old job.
      repeated.value = undefined
    },
    remove: remove.run,
  }
}
