/**
 * Imports a video, or its sound, from a share link into the media library: one at a time, and paid for only
 * once. The server does the work, so the import goes on when its panel is closed, and is found again after
 * a restart.
 */
import { computed, shallowRef, watch } from 'vue'
import { renewSession } from '@/composables/renewSession'
import { onLogout, useAuth } from '@/composables/useAuth'
import { type PlainMessageKey, translate } from '@/locales/translate'
import { sha256Hex } from '@/runtime/digest'
import { onAppHide, onAppShow } from '@/runtime/lifecycle'
import { storage } from '@/runtime/storage'
import { ApiError } from '@/services/base/apiError'
import { isUnanswered, readRefusal } from '@/services/base/refusal'
import { settle } from '@/services/base/surely'
import { type ApiResponse, unwrapLoosely } from '@/services/base/unwrap'
import { type ContentTransfer, contentTransferService } from '@/services/contentTransferService'
import type { AudioUploadMeta } from '@/utils/audioKind'
import { onUserChanged, readAuthToken } from '@/utils/authToken'
import { asRecord, positiveWhole } from '@/utils/serverFields'
import { sharedResource } from '@/utils/sharedResource'
import { shareTextRefusal } from './shareText'

export type ImportOutput = 'video' | 'audio'

export type ImportStatus =
  | 'idle'
  /** The request was sent, but not answered yet. */
  | 'creating'
  | 'queued'
  | 'downloading'
  | 'transferring'
  /** The server has the video, and tries again to add it to the library. */
  | 'saving'
  | 'completed'
  /** The import has ended. The text can be changed and sent again. */
  | 'failed'
  /** The progress isn't checked any more until `resume` or `retry` is called. */
  | 'paused'
  /**
   * The server didn't answer, so the progress is unknown. Without a `task`, the import may not even have
   * begun.
   */
  | 'query_error'
  /** The server has the video, but failed to add it to the library. */
  | 'save_error'

/** The imported file in the library. */
export interface ImportedMedia {
  id: number
  type: ImportOutput
  /** True if an earlier import had already added the file. */
  reused: boolean
}

interface Order {
  shareText: string
  outputType: ImportOutput
  /** The price that the user saw. The server takes no other. */
  creditCost: number
  audioMeta?: AudioUploadMeta
}

const PENDING = 'video_link_pending_import_v1'
const POLL_EVERY = 3_000
const MOST_POLLS = 200
/** Final refusals, even without a reason in the answer: the same request would be refused again. */
const FINAL_CODES = new Set([400, 422])

const running = ['queued', 'downloading', 'transferring'] as const
const busy = new Set<ImportStatus>([...running, 'creating', 'saving'])

const draft = shallowRef('')
const status = shallowRef<ImportStatus>('idle')
const reason = shallowRef('')
const order = shallowRef<Order>()
const task = shallowRef<ContentTransfer>()
const media = shallowRef<ImportedMedia>()
const reused = shallowRef(false)

let polls = 0
let isRepeated = false
let isAppHidden = false
let timer: ReturnType<typeof setTimeout> | undefined

const isEditing = computed(() => status.value === 'idle' || status.value === 'failed')

const pricing = sharedResource({
  async load() {
    const { credit_cost } = dataOf(await contentTransferService.getPricing())
    if (Number.isSafeInteger(credit_cost) && credit_cost >= 0) return credit_cost
    throw new Error('the answer names no price')
  },
  dropOn: ['user'],
})
const isPriceUnknown = computed(() => pricing.value.value === undefined)

const error = computed(() => {
  if (reason.value || !isEditing.value || !isPriceUnknown.value || !pricing.error.value) {
    return reason.value
  }
  return translate('chat.video_link.pricing_error')
})

const showNewCredits = () => void useAuth().loadUser(true)

function dataOf<T>(answer: ApiResponse<T>): T {
  return unwrapLoosely(answer, [200], '')
}

function transferOf(answer: ApiResponse<ContentTransfer>): ContentTransfer {
  const transfer = dataOf(answer)
  if (transfer?.id) return transfer
  throw new Error('the answer holds no transfer')
}

function turn(next: ImportStatus, why?: PlainMessageKey): void {
  status.value = next
  reason.value = why ? translate(why) : ''
}

function keepPending(): void {
  if (!order.value || status.value === 'completed' || status.value === 'failed') {
    storage.remove(PENDING)
    return
  }
  const { id: taskId, title = '' } = task.value ?? {}
  storage.keep(PENDING, {
    owner: sha256Hex(readAuthToken()),
    ...order.value,
    reused: reused.value,
    ...(taskId && { taskId, title }),
  })
}

/** Answers to a former order, or to a former user's, change nothing. */
const isCurrent = (asked: Order) => order.value === asked

function follow(asked: Order, transfer: ContentTransfer): void {
  const isNews = transfer.id !== task.value?.id || transfer.title !== task.value?.title
  const { outputType } = asked
  task.value = transfer
  const now = running.find((known) => known === transfer.status)
  if (now) {
    turn(polls < MOST_POLLS ? now : 'paused')
    pollLater(asked)
  } else if (transfer.status === 'completed') {
    const id = transfer.archive_status === 'completed' && positiveWhole(transfer.media_id)
    if (id) media.value = { id, type: outputType, reused: reused.value }
    if (id) turn('completed')
    else turn('save_error')
  } else if (transfer.status === 'failed') {
    turn('failed', 'chat.video_link.failed')
    showNewCredits() // the credits were refunded
  } else turn('query_error')
  if (isNews || status.value === 'completed' || status.value === 'failed') keepPending()
}

function pollLater(asked: Order): void {
  clearTimeout(timer)
  if (!isAppHidden && status.value !== 'paused') timer = setTimeout(poll, POLL_EVERY, asked)
}

async function poll(asked: Order): Promise<void> {
  clearTimeout(timer)
  if (!isCurrent(asked) || !task.value) return
  polls++
  try {
    const transfer = transferOf(await contentTransferService.get(task.value.id))
    if (isCurrent(asked)) follow(asked, transfer)
  } catch (cause) {
    if (!isCurrent(asked)) return
    if (readRefusal(cause).errorKey !== 'THIRD_PARTY_CONTENT_TRANSFER_NOT_FOUND') {
      return turn('query_error')
    }
    turn('failed', 'chat.video_link.query_error')
    task.value = undefined
    keepPending()
  }
}

/** Sends the order. The same order again joins the running import and costs nothing more. */
async function submit(asked: Order): Promise<void> {
  turn('creating')
  const { shareText, outputType, creditCost, audioMeta } = asked
  try {
    const create = async () =>
      transferOf(
        await contentTransferService.create({
          share_text: shareText,
          audio_meta: audioMeta,
          output_type: outputType,
          expected_credit_cost: creditCost,
        }),
      )
    const transfer = await settle(`import ${outputType} ${shareText}`, create, async () => ({
      ...(await create()),
      reused: false, // it was begun by the request whose answer was lost
    }))
    if (!isCurrent(asked)) return
    const { archive_status = 'not_requested', output_type } = transfer
    if (archive_status === 'not_requested' || output_type !== outputType) {
      throw new Error('the server does something else')
    }
    reused.value = transfer.reused === true
    follow(asked, transfer)
    if (!reused.value) showNewCredits()
  } catch (cause) {
    if (!renewSession(cause) && isCurrent(asked)) refuse(asked, cause)
  }
}

function refuse({ creditCost }: Order, cause: unknown): void {
  console.warn('[VideoLinkImport] not accepted', cause)
  const isRefused =
    cause instanceof ApiError && (FINAL_CODES.has(cause.statusCode ?? 0) || !isUnanswered(cause))
  if (!isRefused) {
    // The import may have begun and be paid for. Sending the same request again joins it.
    return isRepeated ? turn('failed', 'chat.video_link.confirm_submission') : turn('query_error')
  }
  const { errorKey } = readRefusal(cause)
  turn('failed', 'chat.video_link.failed')
  keepPending()
  if (errorKey === 'INSUFFICIENT_CREDIT') {
    reason.value = translate('song.download.insufficient_credits', { count: creditCost })
  } else if (errorKey === 'THIRD_PARTY_CONTENT_IMAGE_POST_UNSUPPORTED') {
    reason.value = translate('chat.video_link.image_post_unsupported')
  } else if (errorKey === 'LINK_IMPORT_PRICE_CHANGED') {
    reason.value = ''
    pricing.value.value = undefined
    void pricing.refresh(true)
  }
}

/** Checks the text; `error` holds the reason against it. */
function validate(): boolean {
  reason.value = shareTextRefusal(draft.value.trim())
  if (!reason.value && !readAuthToken()) reason.value = translate('chat.video_link.login')
  return !reason.value
}

async function start(outputType: ImportOutput = 'video', audioMeta?: AudioUploadMeta) {
  if (!isEditing.value || !validate()) return
  const creditCost = pricing.value.value
  if (creditCost === undefined) {
    reason.value = translate('chat.video_link.pricing_error')
    return
  }
  if (outputType === 'audio' && !(audioMeta?.audio_kind && audioMeta.license_confirmed)) {
    reason.value = translate('chat.audio_upload.select_audio_type')
    return
  }
  forget()
  const asked: Order = { shareText: draft.value.trim(), outputType, creditCost, audioMeta }
  order.value = asked
  status.value = 'creating'
  keepPending()
  await submit(asked)
}

/** Continues a paused import, or sends a failed one again with the same choices. */
async function retry(): Promise<void> {
  const asked = order.value
  if (!asked || busy.has(status.value)) return
  polls = 0
  if (status.value === 'failed') await start(asked.outputType, asked.audioMeta)
  else if (status.value === 'save_error' && task.value) await saveAgain(asked, task.value)
  else if (task.value) {
    turn('queued')
    await poll(asked)
  } else {
    isRepeated = true
    await submit(asked)
  }
}

async function saveAgain(asked: Order, { id }: ContentTransfer): Promise<void> {
  turn('saving')
  try {
    const transfer = transferOf(await contentTransferService.archive(id))
    if (isCurrent(asked)) follow(asked, transfer)
  } catch {
    if (isCurrent(asked)) turn('save_error')
  }
}

/** Restores the import that was running when the app ended, if the same user is still signed in. */
function restore(): void {
  const token = readAuthToken()
  const kept = asRecord(storage.get(PENDING))
  if (order.value || !token || !kept.owner) return
  const { owner, shareText, outputType, creditCost, audioMeta, taskId, title } = kept
  const isWhole =
    owner === sha256Hex(token) &&
    typeof shareText === 'string' &&
    shareText.trim() !== '' &&
    (outputType === 'audio' || outputType === 'video') &&
    Number.isSafeInteger(creditCost) &&
    creditCost >= 0 &&
    (taskId === undefined || (Number.isSafeInteger(taskId) && taskId > 0))
  if (!isWhole) return storage.remove(PENDING)
  order.value = { shareText, outputType, creditCost, audioMeta }
  draft.value = shareText
  reused.value = kept.reused === true
  if (taskId) task.value = { id: taskId, status: 'queued', title, output_type: outputType }
  status.value = taskId ? 'paused' : 'query_error'
}

/** Call this when the import is shown again. It checks the progress at once. */
async function resume(): Promise<void> {
  restore()
  const isWaiting = status.value === 'paused' || status.value === 'query_error'
  if (isWaiting && task.value) await retry()
}

/** Clears everything but the text. */
function forget(): void {
  clearTimeout(timer)
  order.value = task.value = media.value = undefined
  reused.value = isRepeated = false
  polls = 0
  turn('idle')
  storage.remove(PENDING)
}

function reset(): void {
  forget()
  draft.value = ''
}

/** A refusal no longer applies once the text changes. */
watch(draft, () => isEditing.value && turn('idle'), { flush: 'sync' })

// Pauses the import when the session ends. The user can continue it after signing in again.
onUserChanged(() => {
  clearTimeout(timer)
  if (!order.value || isEditing.value) return
  order.value = { ...order.value } // late answers are dropped
  const isAway = !readAuthToken()
  turn(task.value ? 'paused' : 'query_error', isAway ? 'chat.video_link.login' : undefined)
  if (!isAway) keepPending()
})
onLogout(reset)
onAppHide(() => {
  isAppHidden = true
  clearTimeout(timer)
})
onAppShow(() => {
  isAppHidden = false
  if (order.value && running.some((known) => known === status.value)) void poll(order.value)
})

const videoLinkImport = {
  /** The text in the field. */
  draft,
  status,
  error,
  task,
  media,
  reused,
  isEditing,
  isBusy: computed(() => busy.has(status.value)),
  outputType: computed(() => order.value?.outputType ?? 'video'),
  creditCost: pricing.value,
  pricingLoading: pricing.isLoading,
  loadPricing: () => pricing.refresh(true),
  validate,
  start,
  retry,
  resume,
  reset,
}

export const useVideoLinkImport = () => videoLinkImport
