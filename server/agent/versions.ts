/** Goes back to earlier versions of a draft. */
import type { LyricsDraft } from '@/utils/chat/types'
import type { AgentMemory } from './types'

export type VersionWish = 'previous' | 'first'

const KEPT = 20

/** Stores a draft, with the user's edits, before it is replaced. */
export function keepVersion(versions: readonly LyricsDraft[], draft: LyricsDraft): LyricsDraft[] {
  const kept = [...versions, draft]
  return kept.length > KEPT ? [kept[0]!, ...kept.slice(1 - KEPT)] : kept
}

/** The draft to go back to, and the versions that remain. Undefined if there is none. */
export function goBack(
  { versions = [], draft }: Pick<AgentMemory, 'versions' | 'draft'>,
  wish: VersionWish,
): { draft: LyricsDraft; versions: LyricsDraft[] } | undefined {
  if (versions.length === 0 || !draft) return undefined
  return wish === 'first'
    ? { draft: versions[0]!, versions: keepVersion(versions, draft) }
    : { draft: versions.at(-1)!, versions: versions.slice(0, -1) }
}
