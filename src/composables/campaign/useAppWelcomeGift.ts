/** The gift for a new user, shared by all pages that can show it. */
import { computed, ref, shallowRef, watch } from 'vue'
import { storage } from '@/runtime/storage'
import { unwrap } from '@/services/base/unwrap'
import {
  type WelcomeGiftEvent,
  type WelcomeGiftSession,
  welcomeGiftService,
} from '@/services/welcomeGiftService'
import { onUserChanged } from '@/utils/authToken'
import { keepTrying } from '@/utils/keepTrying'
import { latestOnly } from '@/utils/latestOnly'
import { singleFlight } from '@/utils/singleFlight'
import {
  isTopPopup,
  popupPriorities,
  registerPopup,
  releasePopup,
  subscribePopups,
} from '../popupCoordinator'

const POPUP = 'app-welcome-gift-app'
const PAUSE = 30_000

const receipt = shallowRef<WelcomeGiftSession>()
/** Hides other offers from a newly welcomed user, until the next start or another user. */
const suppressOperations = ref(false)
/** Gifts closed since the app's start, in case the phone had no room to store that. */
const closed = new Set<string>()
const begin = latestOnly()
let ownerId = 0
let askedAt = 0
let answered: Promise<void> | undefined

const acknowledgementOf = ({ quota_batch_id = 0 }: WelcomeGiftSession) =>
  `qova_app_welcome_ack:${ownerId}:${quota_batch_id}`

function touch(event: WelcomeGiftEvent, gift: WelcomeGiftSession, songId?: number): void {
  welcomeGiftService
    .touch(event, gift, songId)
    .catch((error: unknown) => console.warn('[WelcomeGift] it is told again later', error))
}

const load = keepTrying('[WelcomeGift] the gift', async () => {
  if (!ownerId) return
  const isLatest = begin()
  askedAt = Date.now()
  const gift = unwrap(await welcomeGiftService.sync())
  if (!isLatest()) return
  const isWanted = gift.granted === true && gift.show_receipt === true
  const key = acknowledgementOf(gift)
  const isKnown = closed.has(key) || storage.get(key) === true
  if (isWanted && (!isKnown || gift.is_test)) {
    receipt.value = gift
    suppressOperations.value = true
    return
  }
  receipt.value = undefined
  if (isWanted) touch('receipt_dismiss', gift, 0)
})
const ask = singleFlight(load)

function reset(): void {
  begin()
  ask.forget()
  ownerId = askedAt = 0
  receipt.value = undefined
  suppressOperations.value = false
}
onUserChanged(reset)

/**
 * Number of visible pages that can show the gift. On a change of tabs, the new page is counted before the
 * old one leaves.
 */
const hosts = ref(0)
const isWaiting = computed(() => receipt.value !== undefined && hosts.value > 0)
const isFirst = ref(false)
subscribePopups(() => (isFirst.value = isTopPopup(POPUP)))
watch(
  isWaiting,
  (waits) => (waits ? registerPopup(POPUP, popupPriorities.welcomeGift) : releasePopup(POPUP)),
  { flush: 'sync' },
)

const gift = {
  receipt,
  suppressOperations,
  isShown: computed(() => isWaiting.value && isFirst.value),
  /** Lets a page show the gift until the returned function is called. */
  host(): () => void {
    hosts.value++
    let isHost = true
    return () => {
      if (isHost) hosts.value--
      isHost = false
    }
  },
  async sync(userId: number): Promise<void> {
    if (!userId) return
    if (userId !== ownerId) reset()
    ownerId = userId
    if (Date.now() - askedAt >= PAUSE) answered = ask()
    await answered
  },
  acknowledge(event: WelcomeGiftEvent): void {
    const done = receipt.value
    if (!done) return
    const key = acknowledgementOf(done)
    closed.add(key)
    storage.keep(key, true)
    receipt.value = undefined
    touch(event, done)
  },
}

export const useAppWelcomeGift = () => gift
