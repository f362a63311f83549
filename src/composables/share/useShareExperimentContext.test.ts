/*
 * Runs the share experiment from the server's configuration to the stored attribution, with only
 * the configuration request replaced. Each test starts from cleared storage and a fresh
 * assignment, then creates pages by calling the composable, since the context belongs to a page
 * while the variant is shared through storage. Visitors from a link and users who start a share
 * themselves are checked separately, because only the latter create new shares.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { storage } from '@/runtime/storage'
import { resetRuntime } from '@/runtime/testing'
import {
  configService,
  type GlobalConfig,
  type SongShareExperiment,
} from '@/services/configService'
import { mapSong } from '@/services/songMapper'
import { getActiveShareSource, mergeShareSourceData } from '@/utils/shareSource'
import { useConfig } from '../useConfig'
import { saveMinorModeState } from '../useMinorMode'
import { useSongLanding } from './useSongLanding'
import { isSongShareable, useShareExperimentContext } from './useShareExperimentContext'

const DAY = 86_400_000
const experiment: SongShareExperiment = {
  enabled: true,
  shadow_mode: false,
  control_percent: 50,
  assigned_variant: 'create_nudge',
  assignment_unit_id: 'unit_1',
  invite_login_modal_delay_ms: 1_000,
}
const link = {
  share_exp: 'wsun1',
  share_variant: 'control',
  share_channel: 'wechat_chat',
  root_share_id: 'root_1',
  share_node_id: 'node_1',
}

/**
 * The replaced request must be in place before the fetch, and the fetch is awaited so that pages
 * created afterwards see the new assignment.
 */
async function assign(change: object = {}) {
  const config = { wechat_song_share_experiment: { ...experiment, ...change } }
  vi.spyOn(configService, 'getGlobalConfig').mockResolvedValue(config)
  await useConfig().fetchGlobalConfig(true)
}

// Storage is cleared because a root context kept by one test would impose its variant on the next.
// Minor mode is switched off as it would end all participation.
beforeEach(async () => {
  resetRuntime()
  storage.clear()
  saveMinorModeState({ enabled: false })
  await assign()
})

describe('a visitor from a shared link', () => {
  it.each([
    { with: 'complete parameters', change: {}, isCounted: true },
    { with: 'no experiment', change: { share_exp: undefined }, isCounted: false },
    { with: 'another experiment', change: { share_exp: 'other' }, isCounted: false },
    { with: 'an unknown channel', change: { share_channel: 'wechat_group' }, isCounted: false },
    {
      with: 'an id that is too long',
      change: { root_share_id: 'a'.repeat(129) },
      isCounted: false,
    },
  ])('with $with takes part: $isCounted', async ({ change, isCounted }) => {
    // A rejected link leaves the new page's context at null, so the optional access below yields
    // undefined.
    const { initializeInbound, context } = useShareExperimentContext()
    await initializeInbound({ ...link, ...change } as Record<string, string>)
    expect(context.value?.rootShareId).toBe(isCounted ? 'root_1' : undefined)
  })

  it('starts no share tree, and is attributed to the first song for a day', async () => {
    // Only `Date` is faked, so timers keep running normally while the test moves the clock.
    vi.useFakeTimers({ now: 1_800_000_000_000, toFake: ['Date'] })
    const page = useShareExperimentContext()
    await page.initializeInbound(link)
    // The context came from a shared link, so the page passes that link on instead of creating a
    // node.
    expect(page.createOutboundContext('wechat_chat')).toBeNull()
    page.persistLandingAttribution(mapSong({ id: 7, title: 'First' }))
    // The second song must not replace the first while the attribution lasts.
    page.persistLandingAttribution(mapSong({ id: 8, title: 'Second' }))
    expect(getActiveShareSource()).toMatchObject({ source_song_id: 7, root_share_id: 'root_1' })
    expect(mergeShareSourceData({ a: 1 })).toMatchObject({ a: 1, share_source_page: 'song_share' })
    // Exactly one day later counts as expired already.
    vi.setSystemTime(Date.now() + DAY)
    expect(getActiveShareSource()).toBeNull()
    vi.useRealTimers()
  })

  it('is attributed even if the song loads before the configuration', async () => {
    let tell = (_config: GlobalConfig) => {}
    // The promise executor runs at once, so `tell` is the real resolver before the page asks for
    // the configuration.
    vi.spyOn(configService, 'getGlobalConfig').mockReturnValue(new Promise((done) => (tell = done)))
    const { arrive, welcome } = useSongLanding('index_page')
    void arrive(link)
    // Started before the configuration arrives and awaited only after `tell`; awaiting it here
    // would block forever. `arrive` has to come first, as it sets the promise that `welcome` waits
    // for.
    const welcomed = welcome(mapSong({ id: 7 }))
    tell({ wechat_song_share_experiment: experiment })
    await welcomed
    expect(getActiveShareSource()).toMatchObject({ source_song_id: 7, root_share_id: 'root_1' })
  })
})

describe('a user who shares without having followed a link', () => {
  it('starts a share tree on each page, and keeps the variant if the server assigns another', async () => {
    const page = useShareExperimentContext()
    // Both shares come from one page, so they have the same root but separate nodes.
    const [first, second] = [1, 2].map(() => page.createOutboundContext('wechat_chat')!)
    expect(first!.rootShareId).toBe(second!.rootShareId)
    expect(first!.shareNodeId).not.toBe(second!.shareNodeId)

    // Another page now reads the stored context, whose variant outlasts the new assignment. The
    // root id is still its own.
    await assign({ assigned_variant: 'control' })
    const other = useShareExperimentContext()
    expect(other.createOutboundContext('wechat_chat')).toMatchObject({ variant: 'create_nudge' })
    expect(other.context.value?.rootShareId).not.toBe(first!.rootShareId)

    // Shadow mode makes the treatment inactive, which no longer matches the stored context, so the
    // new variant takes effect.
    await assign({ assigned_variant: 'control', shadow_mode: true })
    const watched = useShareExperimentContext().ensureRootContext()
    expect(watched).toMatchObject({ variant: 'control', treatmentActive: false })
  })

  // Each change spoils one condition of an otherwise valid assignment, so no context is created.
  it.each([{ enabled: false }, { control_percent: 30 }, { assignment_unit_id: 'a b' }])(
    'takes no part with %j',
    async (change) => {
      await assign(change)
      expect(useShareExperimentContext().ensureRootContext()).toBeNull()
    },
  )
})

// The first row passes with only an id, so unknown visibility or status doesn't block sharing. The
// last one fails for lack of an id.
it.each([
  { song: { id: 7 }, isShareable: true },
  { song: { id: 7, is_public: false }, isShareable: false },
  { song: { id: 7, status: 0 }, isShareable: false },
  { song: {}, isShareable: false },
])('$song can be shared: $isShareable', ({ song, isShareable }) => {
  expect(isSongShareable(mapSong(song))).toBe(isShareable)
})
