/** Rates how much motion the phone can handle. The result never changes, so it is computed once. */
import { getAppInfo } from '@/runtime/device'
import { getSystemInfoCached } from '@/utils/systemInfo'

const weakPhones = [
  /honor\s*x50i|荣耀\s*x50i|crt-an00/,
  /dimensity\s*(6020|700|720|6100)|天玑\s*(6020|700|720|6100)|mt6833|mtk6833|k6833/,
  /helio\s*(g80|g85|g88|g95)/,
  /snapdragon\s*(4\s*gen|480|680|695)|sm4350|sm4375/,
  /unisoc|t606|t610|t616/,
]
/** Phones whose system uses much power for effects of its own. */
const busyPhones = /honor|荣耀|magic ?os/

const WEAK_BENCHMARK = 25
const WEAK_MEMORY = 4_096

function once<T>(judge: () => T): () => T {
  let answer: { is: T } | undefined
  return () => (answer ??= { is: judge() }).is
}

const deviceProfileText = once(() => {
  const info = getSystemInfoCached()
  return [
    info.platform,
    info.osName,
    info.system,
    info.brand,
    info.deviceBrand,
    info.manufacturer,
    info.model,
    info.deviceModel,
    info.deviceType,
    info.cpuType,
    info.soc,
    ...Object.values(getAppInfo().androidBuild),
  ]
    .join(' ')
    .toLowerCase()
})

const isWithin = (value: unknown, limit: number) => Number(value) > 0 && Number(value) <= limit

export const isLowEndDevice = once(() => {
  const { benchmarkLevel, memorySize } = getSystemInfoCached()
  return (
    weakPhones.some((phone) => phone.test(deviceProfileText())) ||
    isWithin(benchmarkLevel, WEAK_BENCHMARK) ||
    isWithin(memorySize, WEAK_MEMORY)
  )
})

/** True if the phone should get lighter animations. */
export const isLitePerformanceDevice = once(
  () => busyPhones.test(deviceProfileText()) || isLowEndDevice(),
)
