/*
 * Builds the action for going back to a design's earlier picture from the asset's record and the
 * project's revision. It sends nothing itself.
 */
import { translate } from '@/locales/translate'
import { numberOf, type ServerRecord } from '@/utils/serverFields'
import type { VideoAction } from '../../records'
import { previousPreviewVersion, textOf } from './cardData'

/** Returns the action that restores a design's previous picture, if there is one. */
export function restoreAction(asset: ServerRecord, revision: unknown): VideoAction | undefined {
  const previous = previousPreviewVersion(asset)
  if (!previous) return undefined
  const asset_id = textOf(asset.asset_id)
  // The id depends on the asset alone, so it stays the same whichever version is restored.
  // `preview_revision` names the picture to bring back, `project_revision` the state of the
  // project.
  return {
    action_id: `restore-${asset_id}`,
    label: translate('video_agent.video_message_item.restore_the_previous_version'),
    intent: 'apply_improvement',
    payload: {
      user_message: translate(
        'video_agent.video_message_item.restore_the_previous_preview_of_this',
      ),
    },
    video_action: {
      intent: 'restore_asset_preview',
      asset_id,
      preview_revision: Number(previous.revision),
      project_revision: numberOf(revision),
    },
  }
}
