/** Requests from the workspace to the director, each sent as a turn of the conversation. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import type { VideoWorkspaceItem } from '@/services/videoWorkspace'
import type { VideoAction } from '../../records'

/**
 * One step in the design of an asset. It holds translation keys instead of texts, so the language
 * is the one in use when the label is needed.
 */
interface DesignRequest {
  /** The label of the workspace's button. */
  buttonKey: PlainMessageKey
  /**
   * The label of the action in the conversation, which may differ from the button's, as in
   * `update`.
   */
  labelKey: PlainMessageKey
  /**
   * The command for `video_action`, which also ends the `action_id`. The intent of the turn itself
   * is `confirm_current` for all steps.
   */
  intent: string
  message(title: string): string
}

/**
 * `satisfies` checks the entries but keeps their exact names for `DesignRequestName`. A
 * `Record<string, DesignRequest>` annotation would let any string pass as a name.
 */
export const designRequests = {
  update: {
    buttonKey: 'video_agent.video_workspace_panel.update_this_design',
    labelKey: 'video_agent.video_workspace_panel.update_design',
    intent: 'prepare_assets',
    message: (title) => translate('video_agent.director.update_named_design', { title }),
  },
  reference: {
    buttonKey: 'video_agent.video_workspace_panel.drawn_as_a_reference_picture',
    labelKey: 'video_agent.video_workspace_panel.drawn_as_a_reference_picture',
    intent: 'preview_key_visual',
    // Ignores the title, so the item is identified by the `asset_id` of the action alone.
    message: () => translate('nav.page.draw_a_reference_image_for_this'),
  },
  preview: {
    buttonKey: 'video_agent.video_workspace_panel.look_at_the_renderings',
    labelKey: 'video_agent.video_workspace_panel.look_at_the_renderings',
    intent: 'generate_standard_asset',
    message: (title) => translate('video_agent.director.render_named_design', { title }),
  },
} satisfies Record<string, DesignRequest>

export type DesignRequestName = keyof typeof designRequests

/** Returns the next step for a design, if there is one. */
export function nextDesignRequest(item: VideoWorkspaceItem): DesignRequestName | undefined {
  if (item.type !== 'asset') return undefined
  // Comes before the checks of the mode: a pending change to an item with `text_spec_only` gives
  // `update`, not `reference`.
  if (item.design_pending) return 'update'
  if (item.generation_mode === 'text_spec_only') return 'reference'
  // Other modes, such as `upload`, lead to no step, whether or not the preview is current.
  const isDrawn = ['text_to_image', 'image_to_image'].includes(item.generation_mode)
  return isDrawn && !item.preview_is_current ? 'preview' : undefined
}

/**
 * Combines a message for the conversation with a command that names the asset and the project
 * revision. For example, `update` for asset `a` at revision 7 gives the action id
 * `workspace-prepare_assets` and the command `prepare_assets` with that id and revision.
 */
export function designAction(
  name: DesignRequestName,
  { id, title }: VideoWorkspaceItem,
  project_revision: number,
): VideoAction {
  const { intent, labelKey, message } = designRequests[name]
  return {
    action_id: `workspace-${intent}`,
    label: translate(labelKey),
    intent: 'confirm_current',
    payload: { user_message: message(title) },
    video_action: { intent, asset_id: id, project_revision },
  }
}

/** Builds the turn for the user's remark about an item. */
export const opinionAction = ({ title }: VideoWorkspaceItem, text: string): VideoAction => ({
  action_id: 'workspace-opinion',
  label: translate('video_agent.video_workspace_panel.modification_requirements'),
  intent: 'provide_input',
  payload: {
    user_message: translate('video_agent.director.named_design_feedback', { title, text }),
  },
})
