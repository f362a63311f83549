/** Credits, membership and plans of the signed-in user: one state for the whole app. */
import { computed, getCurrentScope, reactive, ref, shallowRef, watch } from 'vue'
import { localeRevision, translate } from '@/locales/translate'
import { appEvents } from '@/runtime/events'
import { onReachable } from '@/runtime/network'
import { failureText } from '@/services/base/refusal'
import { isSuccess, unwrap } from '@/services/base/unwrap'
import type { PaymentOptions } from '@/services/payments/types'
import {
  type MembershipRecord,
  paymentService,
  type ProductCatalog,
  type SubscriptionProduct,
} from '@/services/paymentService'
import { asSameUser, onUserChanged } from '@/utils/authToken'
import { countOf } from '@/utils/serverFields'
import { singleFlight } from '@/utils/singleFlight'
import { buildPlans, cacheCatalog, readCachedCatalog } from './plans'
import { type MembershipInfo, nonMember, readStanding, renewingMemberships } from './standing'
import { useAuth } from '../useAuth'
import { passTime } from '@/utils/passTime'

export type { MembershipPlan, MembershipProduct } from './plans'
export type { MembershipInfo }

declare module '@/runtime/events' {
  interface AppEvents {
    /** The membership changed without a payment, e.g. by a code. */
    'membership-data-changed': undefined
    'credit-data-changed': undefined
  }
}

const noPayment: PaymentOptions = { default: '', methods: [], hide_selector: true }

/** Pauses in ms between the checks for a purchase, as the server may take some seconds to book it. */
const PURCHASE_WAITS = [0, 800, 1600, 3000, 5000, 8000]

const userCredit = ref(0)
const membershipInfo = reactive<MembershipInfo>({ ...nonMember, points: 0 })
const userMemberships = shallowRef<MembershipRecord[]>([])
const subscriptionProducts = shallowRef<SubscriptionProduct[]>([])
const paymentOptions = shallowRef(noPayment)
const comparisonData = shallowRef<any[]>([])
const comparisonColumns = shallowRef<any[]>([])
const annualEvidencePolicyNotice = shallowRef<Record<string, any> | null>(null)
const isLoading = ref(false)
const isProductsRefreshing = ref(false)
const isProductDataFresh = ref(false)
const productsLoadError = ref('')
const plans = computed(() => buildPlans(subscriptionProducts.value))
const renewals = computed(() =>
  renewingMemberships(userMemberships.value, subscriptionProducts.value),
)
let staleUntil = 0
/** True once the server has sent the user's memberships. Until then "non-member" is only a placeholder. */
const isStandingKnown = ref(false)
/** True if the memberships have failed to load and none are known from before. */
const hasStandingFailed = ref(false)

const auth = useAuth()

function setCredit(credit: unknown): void {
  userCredit.value = membershipInfo.points = countOf(credit)
}

function showStanding(): void {
  Object.assign(membershipInfo, readStanding(userMemberships.value, subscriptionProducts.value))
}

function applyMemberships(records: MembershipRecord[]): void {
  userMemberships.value = records
  isStandingKnown.value = true
  hasStandingFailed.value = false
  showStanding()
}

function clearProducts(): void {
  subscriptionProducts.value = []
  annualEvidencePolicyNotice.value = null
  comparisonData.value = []
  comparisonColumns.value = []
  isProductDataFresh.value = false
  productsLoadError.value = ''
}

function clearUser(): void {
  setCredit(0)
  userMemberships.value = []
  isStandingKnown.value = false
  hasStandingFailed.value = false
  showStanding()
}

/** Returns false if the answer has an unknown format. */
function applyCatalog(catalog?: ProductCatalog): boolean {
  const { subscriptions, payment_options, comparison_columns, comparison_data } = catalog ?? {}
  if (!Array.isArray(subscriptions)) return false
  subscriptionProducts.value = subscriptions
  paymentOptions.value = payment_options ?? noPayment
  comparisonColumns.value = Array.isArray(comparison_columns) ? comparison_columns : []
  comparisonData.value = Array.isArray(comparison_data) ? comparison_data : []
  showStanding() // the level of older memberships is taken from the products
  return true
}

async function loadProducts(isCurrent: () => boolean): Promise<void> {
  productsLoadError.value = ''
  isProductsRefreshing.value = true
  try {
    const answer = await paymentService.getProducts()
    if (!isCurrent()) return
    const catalog = unwrap(answer)
    if (!applyCatalog(catalog)) throw new Error('no plans in the catalogue')
    annualEvidencePolicyNotice.value = catalog.annual_evidence_policy_notice ?? null
    isProductDataFresh.value = true
    cacheCatalog(catalog)
  } catch (error) {
    if (!isCurrent()) return
    console.error('[Membership] the plans were not loaded', error)
    annualEvidencePolicyNotice.value = null
    if (subscriptionProducts.value.length === 0) isProductDataFresh.value = false
    productsLoadError.value = failureText(error, 'membership.product_load_failed')
  } finally {
    if (isCurrent()) isProductsRefreshing.value = false
  }
}

/** Keeps the last known credit after a failure. */
async function loadCredit(force: boolean, isCurrent: () => boolean): Promise<void> {
  const user = await auth.loadUser(force)
  if (user && isCurrent()) setCredit(user.credit)
}

async function loadMemberships(isCurrent: () => boolean): Promise<void> {
  try {
    const answer = await paymentService.getUserMemberships()
    if (!isCurrent()) return
    if (isSuccess(answer) && Array.isArray(answer.data)) applyMemberships(answer.data)
    else hasStandingFailed.value = !isStandingKnown.value
  } catch (error) {
    if (isCurrent()) hasStandingFailed.value = !isStandingKnown.value
    console.error('[Membership] the memberships were not loaded', error)
  }
}

const fetchAll = singleFlight(async (force: boolean) => {
  if (!auth.isAuthenticated()) {
    clearUser()
    clearProducts()
    paymentOptions.value = noPayment
    return
  }
  const isSameUser = asSameUser()
  const revision = localeRevision.value
  const isCurrent = () => isSameUser() && localeRevision.value === revision

  isLoading.value = true
  if (subscriptionProducts.value.length === 0) applyCatalog(readCachedCatalog())
  await Promise.all([
    loadCredit(force, isSameUser),
    loadProducts(isCurrent),
    loadMemberships(isSameUser),
  ])
  if (isCurrent()) isLoading.value = false
})

/** Loads everything; never rejects. */
const fetchData = (force = true): Promise<void> => fetchAll(force)

const refreshStatus = singleFlight(async (force: boolean): Promise<MembershipInfo> => {
  const isSameUser = asSameUser()
  try {
    const [user, answer] = await Promise.all([
      auth.loadUser(force || Date.now() < staleUntil),
      paymentService.getUserMemberships(),
    ])
    if (!isSameUser()) return membershipInfo
    const failure = translate('settings.privacy.membership_check_failed')
    if (!user) throw new Error(failure)
    setCredit(user.credit)
    if (!isSuccess(answer) || !Array.isArray(answer.data)) throw new Error(answer.msg || failure)
    applyMemberships(answer.data)
    return membershipInfo
  } catch (error) {
    if (isSameUser()) hasStandingFailed.value = !isStandingKnown.value
    throw error
  }
})

/** Credits and membership only. Rejects when one of them cannot be read. */
async function refreshMembershipStatus(force = false): Promise<MembershipInfo> {
  if (auth.isAuthenticated()) return refreshStatus(force)
  clearUser()
  return membershipInfo
}

/** Makes each refresh within this time ask the server again. */
function markMembershipDataStale(ms = 60_000): void {
  staleUntil = Math.max(staleUntil, Date.now() + ms)
}

/**
 * Asks again and again until the purchase shows, for some 18 seconds at most. `told` is the state before the
 * payment, as the page may have loaded the new one already when the wallet closed.
 */
const refreshAfterMembershipChange = singleFlight(
  async (told?: MembershipInfo): Promise<MembershipInfo> => {
    const isSameUser = asSameUser()
    const watched = ['state', 'expireDate', 'points', 'membershipName', 'tierLevel'] as const
    // The first known membership doesn't count as a change, as the user may have had it for long.
    const known = (): Partial<MembershipInfo> =>
      isStandingKnown.value ? { ...membershipInfo } : { points: membershipInfo.points }
    let before: Partial<MembershipInfo> = told ?? known()
    let failure: unknown
    markMembershipDataStale()
    for (const [pass, wait] of PURCHASE_WAITS.entries()) {
      if (wait > 0) await passTime(wait)
      if (!isSameUser()) break
      failure = undefined
      await (pass === 0 ? fetchData(true) : refreshMembershipStatus(true)).catch(
        (error: unknown) => (failure = error),
      )
      if (watched.some((field) => field in before && membershipInfo[field] !== before[field])) break
      before = known()
    }
    if (failure) throw failure
    return membershipInfo
  },
)

/** Never rejects; the message is for the user either way. */
async function cancelAutoRenew(id: number): Promise<{ success: boolean; message: string }> {
  const isSameUser = asSameUser()
  try {
    const answer = await paymentService.cancelAutoRenew(id)
    if (!isSuccess(answer)) {
      const message = answer.msg || translate('ui.membership_data.cancellation_failed')
      return { success: false, message }
    }
    if (isSameUser()) {
      userMemberships.value = userMemberships.value.map((record) =>
        record.id === id ? { ...record, auto_renew: false } : record,
      )
      showStanding()
    }
    const message = answer.msg || translate('ui.membership_data.cancellation_successful')
    return { success: true, message }
  } catch (error) {
    console.error('[Membership] the renewal was not cancelled', error)
    const { message } = error as Error
    const standard = translate('song.player.operation_failed_try_again_later')
    return { success: false, message: message || standard }
  }
}

// Watches the whole record, as the next user may have just as many credits as the one before.
watch(
  auth.currentUser,
  (user) => {
    if (user && user.credit !== undefined && user.credit !== null) setCredit(user.credit)
  },
  { flush: 'sync', immediate: true },
)

// Drops prices and texts in the old language at once, together with running requests for them.
watch(
  localeRevision,
  () => {
    fetchAll.forget()
    clearProducts()
    isLoading.value = false
    isProductsRefreshing.value = false
  },
  { flush: 'sync' },
)

onUserChanged(() => {
  fetchAll.forget()
  refreshStatus.forget()
  refreshAfterMembershipChange.forget()
  clearUser()
  staleUntil = 0
  isLoading.value = false
  isProductsRefreshing.value = false
})

appEvents.on('membership-data-changed', () => {
  refreshMembershipStatus(true).catch(() => {}) // a failure keeps the known membership
})

onReachable(() => {
  if (productsLoadError.value || hasStandingFailed.value) void fetchData(false)
})

const membershipData = {
  userCredit,
  membershipInfo,
  isStandingKnown,
  hasStandingFailed,
  userMemberships,
  renewals,
  plans,
  paymentOptions,
  comparisonData,
  comparisonColumns,
  annualEvidencePolicyNotice,
  isLoading,
  isProductsRefreshing,
  isProductDataFresh,
  productsLoadError,
  fetchData,
  refreshMembershipStatus,
  refreshAfterMembershipChange,
  markMembershipDataStale,
  cancelAutoRenew,
}

/** Reloads the plans after a change of language, as long as the calling component exists. */
export function useMembershipData() {
  if (getCurrentScope()) watch(localeRevision, () => void fetchData(false))
  return membershipData
}
