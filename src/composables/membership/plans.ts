/** The plans on sale as cards, and the last known ones until the server answers. */
import { currentLocale } from '@/locales/translate'
import { storage } from '@/runtime/storage'
import type { ProductCatalog, SubscriptionProduct } from '@/services/paymentService'
import { numberOf, parseRecord } from '@/utils/serverFields'
import {
  detectAppPlatform,
  isGooglePlayBuild,
  isIosApp,
  isOverseasDirectBuild,
} from '@/utils/systemInfo'

export interface MembershipProduct extends Omit<SubscriptionProduct, 'price' | 'price_original'> {
  /** The price in this phone's store. */
  price: number
  price_original: string | null
  credit_planning: Record<string, any>
  is_default_selected: boolean
}

/** A plan's card. Exactly one of `continuous` (renews by itself) and `single` is set. */
export interface MembershipPlan {
  id: string
  /** Shared by the renewing and the single form of a plan. */
  baseCode: string
  name: string
  desc: string
  durationName: string
  bgImage: string
  badgeText: string
  benefits: any[]
  hasContinuous: boolean
  continuous?: MembershipProduct
  single?: MembershipProduct
  isDefaultSelected: boolean
}

const SINGLE = /_single$/

/**
 * Makes both forms of a plan comparable: gold_single and gold both give gold. A missing code gives
 * an empty string, which callers must not treat as a match.
 */
export const baseCodeOf = (code?: string): string => (code ?? '').replace(SINGLE, '')

function toProduct(product: SubscriptionProduct): MembershipProduct {
  const applePrice = isIosApp() ? (numberOf(product.apple_price) ?? 0) : 0
  // The spread has to come first, as the fields after it replace raw server values with the types
  // that MembershipProduct promises. On iOS an Apple price above 0 wins; if it is 0 or unreadable,
  // the general price is used, and 0 if that is missing too.
  return {
    ...product,
    price: applePrice > 0 ? applePrice : (numberOf(product.price) ?? 0),
    price_original: product.price_original?.toString() ?? null,
    credit_planning: product.credit_planning ?? {},
    badge_text: product.badge_text ?? null,
    comparison_values: product.comparison_values ?? null,
    is_default_selected: Boolean(product.is_default_selected),
  }
}

function toPlan(source: SubscriptionProduct): MembershipPlan {
  const product = toProduct(source)
  const id = source.code || String(source.id)
  // The code outranks the server's flag: a product named gold_single counts as single even if
  // has_continuous is set. The result also decides which of the two product fields below is
  // filled.
  const hasContinuous = Boolean(source.has_continuous) && !SINGLE.test(id)
  return {
    id,
    baseCode: baseCodeOf(id) || id,
    name: source.name ?? '',
    desc: source.description ?? '',
    durationName: source.duration_name ?? '',
    bgImage: source.bg_image ?? '',
    badgeText: source.badge_text ?? '',
    benefits: source.benefits ?? [],
    hasContinuous,
    continuous: hasContinuous ? product : undefined,
    single: hasContinuous ? undefined : product,
    isDefaultSelected: product.is_default_selected,
  }
}

/** Keeps the server's order, but puts numbered plans first, by their numbers. */
export function buildPlans(products: SubscriptionProduct[]): MembershipPlan[] {
  // Plans without a number share one finite value, so their difference is 0 and the stable sort
  // keeps their order; with Infinity it would be NaN. Places none, 2, 1 become 1, 2, none.
  const place = ({ sort_order }: SubscriptionProduct) =>
    typeof sort_order === 'number' ? sort_order : Number.MAX_VALUE
  return products.toSorted((one, other) => place(one) - place(other)).map(toPlan)
}

const CACHE_VERSION = 1
const CACHE_LIFETIME = 24 * 3_600_000

/** Prices and names differ between stores and languages. */
function cacheKey(): string {
  // The more specific build wins: Google Play first, then the overseas direct build, then the
  // platform. For example, a platform named ios without either build gives app-ios.
  const platform = detectAppPlatform()
  const ownChannel = platform === 'app' ? 'app' : `app-${platform}`
  const directChannel = isOverseasDirectBuild() ? 'overseas_direct' : ownChannel
  const channel = isGooglePlayBuild() ? 'overseas_play' : directChannel
  return `qova_membership_products_cache_v1:${channel}:${currentLocale()}`
}

export function readCachedCatalog(): ProductCatalog | undefined {
  // A missing or unreadable entry becomes an empty record, whose absent time turns into NaN and
  // fails the freshness check.
  const { version, cachedAt, data } = parseRecord(storage.get(cacheKey())) ?? {}
  const isFresh = Number(cachedAt) > 0 && Date.now() - cachedAt < CACHE_LIFETIME
  return version === CACHE_VERSION && isFresh && data ? data : undefined
}

export function cacheCatalog(data: ProductCatalog): void {
  // The version is stored with the data, so raising CACHE_VERSION makes readCachedCatalog ignore
  // entries in an older format.
  storage.keep(cacheKey(), { version: CACHE_VERSION, cachedAt: Date.now(), data })
}
