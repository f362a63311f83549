/** A page's place in the share experiment: the origin of its visitor, and its own shares. */
import { computed, shallowRef } from 'vue'
import { storage } from '@/runtime/storage'
import { readShareGroupContext } from '@/services/base/shareGroupContext'
import type { ClientSong } from '@/services/songMapper'
import { parseRecord, positiveWhole } from '@/utils/serverFields'
import {
  buildShareExperimentFields,
  createShareId,
  newShareContext,
  readInboundContext,
  readShareAssignment,
  type ShareAssignment,
  type ShareChannel,
  type ShareExperimentContext,
  shareExperimentCode,
  shareExperimentName,
} from '@/utils/shareExperiment'
import { keepShareSource, type ShareEntryChannel } from '@/utils/shareSource'
import { useConfig } from '../useConfig'
import { useMinorMode } from '../useMinorMode'

const ROOT_KEY = 'qova_wechat_share_experiment_v1'
const ROOT_COUNTS_FOR = 10_800_000
const MODAL_DELAY = 60_000

/** Keeps the user's variant for some hours if the server assigns another, unless the shadow mode has changed. */
function rootContext(assignment: ShareAssignment): ShareExperimentContext {
  const cached = parseRecord(storage.get(ROOT_KEY)) as ShareExperimentContext | undefined
  const kept = readShareAssignment({
    enabled: true,
    control_percent: 0,
    shadow_mode: cached?.treatmentActive === false,
    assigned_variant: cached?.variant,
    assignment_unit_id: cached?.assignmentUnitId,
  })
  const isOurs =
    cached?.name === shareExperimentName &&
    cached.code === shareExperimentCode &&
    cached.assignmentSource === 'server_ip' &&
    Number(cached.expiresAt) > Date.now()
  if (isOurs && kept && kept.treatmentActive === assignment.treatmentActive) {
    return { ...cached, ...kept }
  }
  const cachedAt = Date.now()
  const context = {
    ...newShareContext(assignment, 'server_ip'),
    cachedAt,
    expiresAt: cachedAt + ROOT_COUNTS_FOR,
  }
  storage.keep(ROOT_KEY, JSON.stringify(context))
  return context
}

/** True for songs that everybody may open, so not for private or deleted ones. */
export const isSongShareable = (song?: ClientSong): song is ClientSong =>
  positiveWhole(song?.backendId ?? song?.id) !== undefined &&
  song?.isPublic !== false &&
  !song?.isDeleted &&
  !song?.isUnavailable &&
  song?.status !== 0

function entryChannelOf(context: ShareExperimentContext | null): ShareEntryChannel {
  if (context?.channel === 'wechat_timeline') return 'wechat_timeline'
  return readShareGroupContext() ? 'wechat_group' : 'wechat_friend'
}

export function useShareExperimentContext() {
  const { globalConfig, fetchGlobalConfig } = useConfig()
  const minorMode = useMinorMode()
  const context = shallowRef<ShareExperimentContext | null>(null)
  const config = computed(() => globalConfig.value.wechat_song_share_experiment)

  function ensureRootContext(): ShareExperimentContext | null {
    if (minorMode.isEnabled.value) return null
    const assignment = readShareAssignment(config.value)
    if (!context.value && assignment) context.value = rootContext(assignment)
    return context.value
  }

  /** Reads the context of a shared link. Never rejects: without an answer, the stored configuration applies. */
  async function initializeInbound(
    query: Record<string, string>,
  ): Promise<ShareExperimentContext | null> {
    await Promise.all([fetchGlobalConfig(true), minorMode.syncStatus()])
    if (minorMode.isEnabled.value) return (context.value = null)
    const inbound = readInboundContext(query, readShareAssignment(config.value))
    // Without a shared link, the context that the page may have created meanwhile stays.
    if (inbound) context.value = inbound
    return inbound
  }

  /**
   * Creates a new share from this page. Returns null for visitors who came through a shared link, as they
   * only pass that one on.
   */
  function createOutboundContext(channel: ShareChannel): ShareExperimentContext | null {
    const base = context.value ?? ensureRootContext()
    if (!base || base.assignmentSource === 'share_link') return null
    const rootShareId = base.rootShareId ?? createShareId('root')
    context.value = { ...base, rootShareId }
    return {
      ...base,
      rootShareId,
      parentShareId: base.shareNodeId,
      shareNodeId: createShareId('node'),
      channel,
    }
  }

  /** Remembers the song that brought the user, for a day. */
  function persistLandingAttribution(song: ClientSong): void {
    const inbound = context.value
    if (!inbound) return
    keepShareSource({
      ...buildShareExperimentFields(inbound),
      root_share_id: inbound.rootShareId,
      landing_share_id: inbound.rootShareId ?? createShareId('landing'),
      share_node_id: inbound.shareNodeId,
      source_song_id: positiveWhole(song.backendId ?? song.id),
      source_song_title: song.title.trim() || undefined,
      source_creator_id: positiveWhole(song.creator?.id),
      source_song_allow_remix: song.allowRemix,
      share_entry_channel: entryChannelOf(inbound),
    })
  }

  return {
    context,
    logContext: computed(() => buildShareExperimentFields(context.value)),
    reportingChannel: computed(() => entryChannelOf(context.value)),
    inviteLoginModalDelayMs: computed(() => {
      const delay = config.value?.invite_login_modal_delay_ms
      const isGiven = Number.isInteger(delay) && delay! >= 1_000 && delay! <= 300_000
      return isGiven ? delay! : MODAL_DELAY
    }),
    ensureRootContext,
    initializeInbound,
    createOutboundContext,
    persistLandingAttribution,
  }
}

export type ShareExperience = ReturnType<typeof useShareExperimentContext>
