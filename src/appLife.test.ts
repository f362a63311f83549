// @vitest-environment jsdom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { followAppLife } from './appLife'
import { saveMinorModeState } from './composables/useMinorMode'
import { routeTable, tabPages } from './pages'
import BootPage from './pages/boot/index.vue'
import { setDeviceProfile } from './runtime/device'
import type { RuntimeError } from './runtime/error'
import * as feedback from './runtime/feedback'
import { launchApp, setLaunchArgument } from './runtime/lifecycle/app'
import {
  getOpenPages,
  navigateBack,
  navigateTo,
  openEntryPage,
  switchTab,
} from './runtime/navigation'
import { openStage, resetRuntime, setAppVisible } from './runtime/testing'
import { setForcedUpdatePending } from './services/forcedUpdate'

// Code loaded after the first screen would arrive when the test is over.
vi.mock('./services/adAttribution', () => ({ trackLaunchConversions() {} }))
vi.mock('./services/deviceIdentity/oaid', () => ({ readOaid: () => ({ value: '' }) }))
vi.mock('./services/launch/oceanEngineConvert', () => ({
  analyseOceanEngineDeeplink() {},
  initOceanEngineConvert() {},
}))
vi.mock('./services/launch/pushBinding', () => ({ bindPushDevice() {} }))

const entry = 'pages/boot/index'
/**
 * Lists the routes from the bottom of the page stack to the top, so a test sees which pages are
 * open and also that the boot page is gone.
 */
const routes = () => getOpenPages().map(({ route }) => route)
let toast: ReturnType<typeof vi.spyOn>

/** Opens the real boot page among pages without content. */
async function start(profile: Parameters<typeof setDeviceProfile>[0], link = '') {
  // The profile is spread last, so a test can override each default.
  setDeviceProfile({ os: 'android', consent: 'given', network: 'none', ...profile })
  setLaunchArgument(link)
  openStage({
    entry,
    tabs: tabPages,
    pages: routeTable.map(({ route }) => ({
      route,
      // Only the boot page has real content. The other routes render nothing, so a test depends on
      // where the app goes and not on what those pages load.
      component: async () => ({ default: route === entry ? BootPage : { render: () => null } }),
    })),
    defaultTitle: '',
    timeoutMs: 1,
    originMap: {},
    privacyTexts: {},
  })
  // Must come before the entry page is opened: `launchApp` runs during that call, and the launch
  // listener has to be registered by then.
  followAppLife()
  await openEntryPage(entry, () => launchApp(entry))
}

/**
 * The async variant also lets promises settle between timers. The start needs this, as it mixes
 * timers with awaited navigation and imports.
 */
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  // Comes first, so that timers and `Date.now()` are already fake when the app schedules its first
  // job.
  vi.useFakeTimers()
  resetRuntime()
  saveMinorModeState({ enabled: false })
  toast = vi.spyOn(feedback, 'showToast')
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
})
afterEach(() => {
  // The last guard case ends with the update still pending, so the flag is cleared here.
  setForcedUpdatePending(false)
  resetRuntime()
  vi.useRealTimers()
})

describe('the start of the app', () => {
  it('takes 1,500 ms', async () => {
    await start({})
    // Stops 10 ms short of the 1,500 ms. The next wait ends at 1,590 ms, so the switch has to
    // happen between these two points.
    await wait(1_490)
    expect(routes()).toEqual([entry])
    await wait(100)
    expect(routes()).toEqual(['pages/index/index'])
  })

  it('lasts until the user comes back if they leave the app meanwhile', async () => {
    await start({})
    await wait(500)
    // Leaves at 500 ms and stays away for 5,000 ms, far beyond the normal end of the start.
    setAppVisible(false)
    await wait(5_000)
    expect(routes()).toEqual([entry])
    setAppVisible(true)
    // 50 ms are enough, which shows that the remaining 1,000 ms are not waited for again after the
    // return.
    await wait(50)
    expect(routes()).toEqual(['pages/index/index'])
  })

  it('opens the page of a link instead of the home page', async () => {
    await start({}, 'qova://song/player?id=7')
    await wait(1_600)
    // The link says `song/player` but the page is `song/detail`: names in links are mapped to
    // routes and need not equal them.
    expect(routes()).toEqual(['pages/song/detail'])
  })

  it('waits while an update is required, and then goes on by itself', async () => {
    await start({}, 'qova://playlist/detail?id=7')
    setForcedUpdatePending(true)
    await wait(5_000)
    expect(routes()).toEqual([entry])
    // One message for the whole 5,000 ms: however the boot page waits, it must not repeat the
    // toast.
    expect(toast).toHaveBeenCalledOnce()
    setForcedUpdatePending(false)
    await wait(100)
    expect(routes()).toEqual(['pages/playlist/detail'])
  })
})

describe('while a page is open', () => {
  // Functions, so that nothing navigates before the guard is on. Their order matters too: in minor
  // mode the second song really opens, and the way back then closes it.
  const calls = {
    'another tab': () => switchTab('/pages/mine/index'),
    'another song': () => navigateTo('/pages/song/detail?id=2'),
    'the way back': () => navigateBack(),
  }
  it.each([
    { guard: 'minor mode', refuses: ['another tab'] },
    { guard: 'an update', refuses: ['another tab', 'another song', 'the way back'] },
  ])('$guard blocks $refuses, with one message for each', async ({ guard, refuses }) => {
    await start({})
    await wait(1_600)
    // Puts a page above the home tab, so that there is something to go back to. It has to open
    // before the guard is on, because a pending update refuses it.
    await navigateTo('/pages/song/detail?id=1')
    if (guard === 'minor mode') saveMinorModeState({ enabled: true })
    else setForcedUpdatePending(true)

    const refused: string[] = []
    for (const [name, call] of Object.entries(calls)) {
      // Only a rejection marked as cancelled counts as a refusal.
      await call().catch((error: RuntimeError) => error.cancelled && refused.push(name))
    }
    expect(refused).toEqual(refuses)
    expect(toast).toHaveBeenCalledTimes(refuses.length)
  })
})
