/**
 * An experiment that shows different texts to listeners of shared songs. If they share the song again, analytics
 * can follow the chain back to the first share.
 */
import { randomText } from './randomText'
import { asRecord } from './serverFields'

export const shareExperimentName = 'wechat_song_share_unauth_nudge_v1'
/** The experiment's name in links. */
export const shareExperimentCode = 'wsun1'
const DESIGN_REVISION = 'prestige_cta_gold_v2'

export type ShareVariant = 'control' | 'create_nudge'
export type ShareChannel = 'wechat_chat' | 'wechat_timeline'

export interface ShareExperimentContext {
  name: string
  code: string
  variant: ShareVariant
  /** The sharer's variant. */
  inboundVariant?: ShareVariant
  rootShareId?: string
  shareNodeId?: string
  parentShareId?: string
  channel?: ShareChannel
  assignmentUnitId: string
  /** False while the experiment only collects data. */
  treatmentActive: boolean
  /** ms, like all times here. */
  assignedAt: number
  assignmentSource: 'server_ip' | 'share_link'
  cachedAt?: number
  expiresAt?: number
}

export const normalizeShareVariant = (value: unknown): ShareVariant | undefined =>
  value === 'control' || value === 'create_nudge' ? value : undefined

export function normalizeShareId(value: unknown): string | undefined {
  const text = String(value ?? '').trim()
  return /^[\w-]{1,128}$/.test(text) ? text : undefined
}

export const createShareId = (prefix = 'share') =>
  `${prefix}_${Date.now().toString(36)}_${randomText(10)}`

/** The server's decision for this viewer; undefined while the experiment is off. */
export function readShareAssignment(config: unknown) {
  const { enabled, shadow_mode, control_percent, assigned_variant, assignment_unit_id } =
    asRecord(config)
  const variant = normalizeShareVariant(assigned_variant)
  const assignmentUnitId = normalizeShareId(assignment_unit_id)
  const isWhole = enabled === true && [0, 50, 100].includes(control_percent)
  const hasMode = shadow_mode === undefined || typeof shadow_mode === 'boolean'
  if (!isWhole || !hasMode || !variant || !assignmentUnitId) return undefined
  return { variant, assignmentUnitId, treatmentActive: shadow_mode !== true }
}
export type ShareAssignment = NonNullable<ReturnType<typeof readShareAssignment>>

export const newShareContext = (
  assignment: ShareAssignment,
  assignmentSource: ShareExperimentContext['assignmentSource'],
): ShareExperimentContext => ({
  name: shareExperimentName,
  code: shareExperimentCode,
  ...assignment,
  assignedAt: Date.now(),
  assignmentSource,
})

/** Returns the context of a visitor who came by a shared link, or null if the link contains none. */
export function readInboundContext(
  query: Record<string, unknown>,
  assignment?: ShareAssignment,
): ShareExperimentContext | null {
  const inboundVariant = normalizeShareVariant(query.share_variant)
  const rootShareId = normalizeShareId(query.root_share_id)
  const shareNodeId = normalizeShareId(query.share_node_id)
  const channel = query.share_channel
  if (!assignment || query.share_exp !== shareExperimentCode) return null
  if (!inboundVariant || !rootShareId || !shareNodeId) return null
  if (channel !== 'wechat_chat' && channel !== 'wechat_timeline') return null
  return {
    ...newShareContext(assignment, 'share_link'),
    inboundVariant,
    rootShareId,
    shareNodeId,
    parentShareId: normalizeShareId(query.parent_share_id),
    channel,
  }
}

/** Builds the fields for analytics events. */
export function buildShareExperimentFields(
  context?: ShareExperimentContext | null,
): Record<string, unknown> {
  if (!context) return {}
  return {
    share_experiment_name: context.name,
    share_experiment_code: context.code,
    share_experiment_variant: context.variant,
    share_experiment_design_revision: DESIGN_REVISION,
    share_inbound_variant: context.inboundVariant,
    share_root_id: context.rootShareId,
    share_node_id: context.shareNodeId,
    share_parent_id: context.parentShareId,
    share_channel: context.channel,
    share_assignment_source: context.assignmentSource,
    share_assignment_unit_id: context.assignmentUnitId,
    share_experiment_assigned_at: context.assignedAt,
    share_experiment_phase: context.treatmentActive === false ? 'shadow' : 'live',
  }
}
