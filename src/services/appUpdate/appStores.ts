/** The app stores of Android phones, and the App Store. */
import { getAppInfo } from '@/runtime/device'
import { openOutside } from '@/runtime/navigation'
import { buildEnv } from '@/utils/buildEnv'
import { getSystemInfoCached } from '@/utils/systemInfo'

/** The packages of each store's app, tried in this order. */
const appStorePackages: Record<string, string[]> = {
  huawei: ['com.huawei.appmarket'],
  honor: ['com.hihonor.appmarket'],
  xiaomi: ['com.xiaomi.market'],
  oppo: ['com.heytap.market', 'com.oppo.market'],
  vivo: ['com.bbk.appstore'],
  yingyongbao: ['com.tencent.android.qqdownloader'],
  qihoo360: ['com.qihoo.appstore'],
}

/** The first match counts, as a phone may name two brands. */
const storesOfBrands: [RegExp, string][] = [
  [/oppo|oneplus|realme/, 'oppo'],
  [/vivo|iqoo/, 'vivo'],
  [/huawei/, 'huawei'],
  [/honor/, 'honor'],
  [/xiaomi|redmi/, 'xiaomi'],
]

/** Returns the store of the phone's maker, or "" if none is known. */
export function findVendorStore(brand: string): string {
  const name = brand.toLowerCase()
  return storesOfBrands.find(([brands]) => brands.test(name))?.[1] ?? ''
}

async function opens(address: string): Promise<boolean> {
  try {
    await openOutside(address)
    return true
  } catch (error) {
    console.warn('[AppUpdate] nothing opens', address, error)
    return false
  }
}

/** Lets the phone choose a store if none is given. */
function openMarketDetails(storePackage?: string): Promise<boolean> {
  const details = `details?id=${encodeURIComponent(getAppInfo().packageName)}`
  return opens(
    storePackage
      ? `intent://${details}#Intent;scheme=market;package=${storePackage};end`
      : `market://${details}`,
  )
}

async function tryOpenAppStores(packages: string[]): Promise<boolean> {
  for (const name of packages) if (await openMarketDetails(name)) return true
  return false
}

const packagesOf = (store: string) =>
  Object.hasOwn(appStorePackages, store) ? appStorePackages[store]! : []

export const openPreferredStore = (store: string): Promise<boolean> =>
  tryOpenAppStores(packagesOf(store))

/** Tries the maker's store, unless that was the preferred one, and then any store that the phone has. */
export async function openOtherStore(preferred: string): Promise<boolean> {
  const tried = packagesOf(preferred)
  const vendor = packagesOf(findVendorStore(getSystemInfoCached().brand))
  return (
    (await tryOpenAppStores(vendor.filter((name) => !tried.includes(name)))) ||
    (await openMarketDetails())
  )
}

export function openPlayStore(): Promise<boolean> {
  const id = encodeURIComponent(getAppInfo().packageName)
  return opens(`https://play.google.com/store/apps/details?id=${id}`)
}

/** Returns false if no store opens, or if this build has no App Store id. */
export async function openAppStore(): Promise<boolean> {
  if (!buildEnv.APP_STORE_ID) return false
  const page = `apps.apple.com/cn/app/id${buildEnv.APP_STORE_ID}`
  return (await opens(`itms-apps://${page}`)) || (await opens(`https://${page}`))
}
