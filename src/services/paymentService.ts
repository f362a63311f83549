/** What can be bought, and what the user has: plans, memberships and their renewal. */
import { getPlugin } from '@/native'
import { detectAppPlatform, isGooglePlayBuild, isOverseasDirectBuild } from '@/utils/systemInfo'
import { apiClient } from './base/apiClient'
import { type ApiResponse, isSuccess } from './base/unwrap'

export interface PaymentOptions {
  /** "wechat", "alipay", "douyin_app", "apple", "google_play"; empty when there is none. */
  default: string
  methods: { method: string; label?: string }[]
  hide_selector: boolean
}

/** A plan as the server sells it. */
export interface SubscriptionProduct {
  id: number
  code?: string
  name?: string
  type?: string
  price: number | string
  price_original?: number | string | null
  apple_price?: number | string | null
  duration_unit?: string
  duration_value?: number
  duration_name?: string
  unit_name?: string
  description?: string
  benefits?: any[]
  bg_image?: string
  badge_text?: string | null
  tier_level?: number
  sort_order?: number
  has_continuous?: boolean
  is_default_selected?: boolean
  credit_planning?: Record<string, any>
  comparison_values?: any
  apple_product_id?: string
  google_play_product_id?: string
  wechat_plan_id?: string | null
  mp_virtual_item_id?: string | null
}

export interface ProductCatalog {
  subscriptions?: SubscriptionProduct[]
  payment_options?: PaymentOptions
  comparison_columns?: any[]
  comparison_data?: any[]
  annual_evidence_policy_notice?: Record<string, any> | null
  [field: string]: unknown
}

export interface MembershipRecord {
  id: number
  status: 'active' | 'expired' | (string & {})
  start_time: string
  /** None: without an end. */
  end_time?: string | null
  auto_renew: boolean
  is_continuous_monthly?: boolean
  is_continuous_yearly?: boolean
  /** Of a plan that ends by itself: "12 months". */
  duration_name?: string
  tier_name: string
  tier_level?: number
  tier_id?: number
  tier_code?: string
}

/** The direct build can neither renew plans nor take another wallet. */
const DIRECT_WALLET = 'alipay'

export function paymentClientParams() {
  const platform = detectAppPlatform()
  return {
    client_type: 'app',
    os: platform === 'app' ? '' : platform,
    payment_method: platform === 'ios' ? 'apple' : 'wechat',
  }
}

function channelParams(): Record<string, string> {
  if (isGooglePlayBuild()) return { app_channel: 'overseas_play' }
  if (!isOverseasDirectBuild()) return {}
  return { app_channel: 'overseas_direct', payment_method: DIRECT_WALLET }
}

/** Tells the server that this phone can pay in the Douyin app. */
function douyinHeader(): Record<string, string> {
  try {
    const isAvailable = getPlugin('qovaDouyinAppPay')?.available() === true
    return isAvailable ? { 'X-Qova-Douyin-App-Pay': '1' } : {}
  } catch {
    return {}
  }
}

/** An older server sends the bare list of all that it sells. */
function toCatalog(data: ProductCatalog | SubscriptionProduct[]): ProductCatalog {
  if (!Array.isArray(data)) return data
  const ofType = (wanted: string) => data.filter(({ type }) => type === wanted)
  return { subscriptions: ofType('subscription'), credit_packs: ofType('credit_pack') }
}

function forDirectBuild(catalog: ProductCatalog): ProductCatalog {
  const methods = (catalog.payment_options?.methods ?? []).filter(
    ({ method }) => method === DIRECT_WALLET,
  )
  return {
    ...catalog,
    subscriptions: catalog.subscriptions?.filter(
      ({ has_continuous, code }) => !has_continuous || code?.endsWith('_single'),
    ),
    payment_options: {
      ...catalog.payment_options,
      default: methods.length > 0 ? DIRECT_WALLET : '',
      methods,
      hide_selector: true,
    },
  }
}

export const paymentService = {
  async getProducts(): Promise<ApiResponse<ProductCatalog>> {
    const answer = await apiClient.get<ProductCatalog>(
      '/serv/api/v1/products',
      { ...paymentClientParams(), ...channelParams() },
      { skipCommonParams: true, header: douyinHeader() },
    )
    if (!isSuccess(answer) || !answer.data) return answer
    const catalog = toCatalog(answer.data)
    return { ...answer, data: isOverseasDirectBuild() ? forDirectBuild(catalog) : catalog }
  },
  getUserMemberships: () => apiClient.get<MembershipRecord[]>('/serv/api/v1/user/memberships'),
  cancelAutoRenew: (membershipId: number) =>
    apiClient.post('/serv/api/v1/user/memberships/cancel-auto-renew', {
      membership_id: membershipId,
    }),
}
