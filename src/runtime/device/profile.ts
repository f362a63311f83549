/**
 * Facts about the phone that the browser simulates. Only the language comes from the browser. With simulations
 * on, they can be set in the address (`?os=ios&region=US`, kept for the browser tab) or in the console.
 */
import { createHandlers } from '@/runtime/handlers'
import { version } from '../../../package.json'
import { versionCodeOf } from './version'

export type PermissionState = 'ask' | 'granted' | 'denied' | 'deniedAlways'

export interface DeviceProfile {
  os: 'android' | 'ios' | 'other'
  /** The text that the system reports; the same as `os` unless set ("mac", "windows"). */
  platform: string
  osVersion: string
  apiLevel: number
  channel: 'standard' | 'overseas_play' | 'overseas_direct'
  packageName: string
  appId: string
  appVersion: string
  versionCode: number
  language: string
  region: string
  brand: string
  model: string
  deviceType: 'phone' | 'pc'
  /** In MB. */
  memorySize: number
  benchmarkLevel: number
  cpu: string
  textScale: number
  statusBarHeight: number
  safeAreaBottom: number
  keyboardHeight: number
  stage: 'auto' | 'full' | `${number}x${number}`
  userAgent: string
  network: 'auto' | 'wifi' | '4g' | 'none' | 'unknown'
  consent: 'ask' | 'given' | 'refused'
  /** Keyed by full name: "android.permission.CAMERA". */
  permissions: Record<string, PermissionState>
  storePayments: boolean | undefined
  installedApps: string[]
  /** Plugins and providers that are absent. */
  without: string[]
}

/**
 * True if payments, sign-ins, installers and the like are simulated. A real build has none of that code, because files
 * that import it test `import.meta.env` instead: a condition on this constant wouldn't leave the imports out.
 */
export const simulationsEnabled: boolean = import.meta.env.VITE_SIMULATIONS === 'on'

/** The full name, which the profile uses; "CAMERA" is short for "android.permission.CAMERA". */
export function permissionName(name: string): string {
  return name.includes('.') ? name : `android.permission.${name}`
}

const KEPT_KEY = 'qova/device'

function defaultsOf(os: DeviceProfile['os']): DeviceProfile {
  const ios = os === 'ios'
  const osVersion = { android: '14', ios: '17.2', other: '' }[os]
  return {
    os,
    platform: os,
    osVersion,
    apiLevel: os === 'android' ? 34 : 0,
    channel: 'standard',
    packageName: 'com.orvel.qova',
    appId: 'com.orvel.qova',
    appVersion: version,
    versionCode: versionCodeOf(version),
    language: typeof navigator === 'undefined' ? 'en-US' : navigator.language,
    region: 'CN',
    brand: ios ? 'Apple' : 'QOVA',
    model: ios ? 'iPhone' : 'QOVA Phone',
    deviceType: 'phone',
    memorySize: 8192,
    benchmarkLevel: 30,
    cpu: 'arm64-v8a',
    textScale: 1,
    statusBarHeight: ios ? 47 : 24,
    safeAreaBottom: ios ? 34 : 0,
    keyboardHeight: 0,
    stage: 'auto',
    userAgent: ios
      ? `Mozilla/5.0 (iPhone; CPU iPhone OS ${osVersion.replace('.', '_')} like Mac OS X)`
      : `Mozilla/5.0 (Linux; Android ${osVersion})`,
    network: 'auto',
    consent: 'ask',
    permissions: {},
    storePayments: ios ? true : undefined,
    installedApps: ['weixin'],
    without: [],
  }
}

type Patch = Partial<DeviceProfile>

const list = (text: string) => text.split(',').filter(Boolean)
const count = (text: string) => (Number(text) >= 0 ? Number(text) : undefined)
const oneOf =
  <T extends string>(...words: T[]) =>
  (text: string) =>
    words.find((word) => word === text)

const parameters: Record<string, (text: string) => Patch> = {
  os: (text) => ({ os: oneOf('android', 'ios', 'other')(text) }),
  platform: (text) => ({ platform: text }),
  osVersion: (text) => ({ osVersion: text }),
  api: (text) => ({ apiLevel: count(text) }),
  channel: (text) => ({ channel: oneOf('standard', 'overseas_play', 'overseas_direct')(text) }),
  lang: (text) => ({ language: text }),
  region: (text) => ({ region: text }),
  textScale: (text) => ({ textScale: count(text) || undefined }),
  stage: (text) =>
    /^(auto|full|\d+x\d+)$/.test(text) ? { stage: text as DeviceProfile['stage'] } : {},
  network: (text) => ({ network: oneOf('auto', 'wifi', '4g', 'none', 'unknown')(text) }),
  consent: (text) => ({ consent: oneOf('ask', 'given', 'refused')(text) }),
  memory: (text) => ({ memorySize: count(text) }),
  level: (text) => ({ benchmarkLevel: count(text) }),
  keyboard: (text) => ({ keyboardHeight: count(text) }),
  without: (text) => ({ without: list(text) }),
}

const present = (patch: Patch): Patch =>
  Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined))

/** Reads facts about the phone from an address, without values that make no sense. */
export function readDeviceParameters(search: string): Patch {
  const given = new URLSearchParams(search)
  const patch: Patch = {}
  for (const [name, read] of Object.entries(parameters)) {
    const text = given.get(name)
    if (text !== null) Object.assign(patch, present(read(text)))
  }
  if (given.has('grant') || given.has('deny')) {
    const names = (parameter: string) => list(given.get(parameter) ?? '').map(permissionName)
    patch.permissions = Object.fromEntries([
      ...names('grant').map((name) => [name, 'granted']),
      ...names('deny').map((name) => [name, 'denied']),
    ])
  }
  return patch
}

interface Kept {
  profile: Patch
  /** Preset outcomes of simulated flows, as written in the address: "wallet:paid". */
  outcomes: string[]
}

function readKept(): Kept {
  try {
    const kept = JSON.parse(sessionStorage.getItem(KEPT_KEY) ?? '{}') as Partial<Kept>
    return { profile: kept.profile ?? {}, outcomes: kept.outcomes ?? [] }
  } catch {
    return { profile: {}, outcomes: [] }
  }
}

function keep(kept: Kept): void {
  try {
    sessionStorage.setItem(KEPT_KEY, JSON.stringify(kept))
  } catch {
    // Without the tab's storage, the data lasts until the next reload.
  }
}

function readStart(): Kept {
  if (!simulationsEnabled || typeof location === 'undefined') {
    return { profile: {}, outcomes: [] }
  }
  // The query of a page's path belongs to the page.
  const query = location.pathname.includes('/pages/') ? '' : location.search
  const given = new URLSearchParams(query)
  const kept = given.get('reset') === 'device' ? { profile: {}, outcomes: [] } : readKept()
  const outcome = given.get('outcome')
  const start: Kept = {
    profile: { ...kept.profile, ...readDeviceParameters(query) },
    outcomes: outcome === null ? kept.outcomes : list(outcome),
  }
  if ([...given.keys()].some(isDeviceParameter)) keep(start)
  return start
}

const isDeviceParameter = (name: string) =>
  name in parameters || ['grant', 'deny', 'outcome', 'reset'].includes(name)

const start = readStart()
let facts: Patch = start.profile
let profile: Readonly<DeviceProfile> = build()

function build(): DeviceProfile {
  return { ...defaultsOf(facts.os ?? 'android'), ...facts }
}

const changed = createHandlers<[Readonly<DeviceProfile>]>()

function apply(next: Patch): void {
  facts = next
  profile = build()
  changed.run(profile)
}

export function getDeviceProfile(): Readonly<DeviceProfile> {
  return profile
}

/** Changes the profile at once. The returned function undoes the patch. */
export function setDeviceProfile(patch: Partial<DeviceProfile>): () => void {
  const names = Object.keys(patch) as (keyof DeviceProfile)[]
  const before = facts
  apply({ ...facts, ...patch })
  return () => {
    const next: Record<string, unknown> = { ...facts }
    for (const name of names) {
      if (name in before) next[name] = before[name]
      else delete next[name]
    }
    apply(next as Patch)
  }
}

export const onDeviceProfileChange = changed.add

/** Keeps the patch for this browser tab and restarts the app, for values that are read only once. */
function restartWith(patch: Partial<DeviceProfile>): void {
  if (typeof location === 'undefined') return
  const kept = readKept()
  keep({ ...kept, profile: { ...kept.profile, ...patch } })
  // Parameters in the address would override the patch at the next start.
  const address = new URL(location.href)
  for (const name of [...address.searchParams.keys()]) {
    if (isDeviceParameter(name)) address.searchParams.delete(name)
  }
  if (address.href === location.href) location.reload()
  else location.replace(address)
}

/** Preset outcomes of simulated flows from the address, e.g. ["wallet:paid"]. */
export function getPresetOutcomes(): string[] {
  return start.outcomes
}

/** Adds tools to `qovaDevice` in the browser's console, where simulations are on. */
export function addConsoleTools(tools: Record<string, unknown>): void {
  if (!simulationsEnabled || typeof window === 'undefined') return
  const holder = window as unknown as { qovaDevice?: Record<string, unknown> }
  holder.qovaDevice = Object.assign(holder.qovaDevice ?? {}, tools)
}

addConsoleTools({ set: setDeviceProfile, restartWith, get: getDeviceProfile })

export function resetProfile(): void {
  apply({})
}
