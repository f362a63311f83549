/** The card for the director's current request, with its latest state. */
import { translate } from '@/locales/translate'
import type { VideoInputRequest, VideoProject } from '@/services/videoAgentRecords'
import { asRecord } from '@/utils/serverFields'
import type { VideoAction, VideoActionCommand, VideoDirectorMessage } from '../records'
import { createMessage } from './directorReply'

/**
 * What the card needs from the project, taken together so that the request and the revision in its
 * buttons belong to the same state.
 */
interface OpenRequest {
  request: VideoInputRequest
  revision: number
  /** A turn has failed, so the card keeps its buttons. */
  hasFailed: boolean
}

export function describeRequest(
  project: VideoProject | null,
  hasFailed: boolean,
): OpenRequest | null {
  // Without a project there is no request, and the result is null. Fulfilled requests still count
  // as open, because the user may have to confirm the file; `isSettled` decides later whether that
  // is over.
  const { input_request: request, current_revision: revision = 0 } = project ?? {}
  const isOpen = request?.status === 'waiting' || request?.status === 'fulfilled'
  return isOpen ? { request, revision, hasFailed } : null
}

/**
 * Templates of messages that show, as the last message, that the director has moved past the
 * request.
 */
const CARRIED_ON = new Set<string>([
  'video_asset_review',
  'video_asset_plan',
  'video_generation_confirmation',
])

/** True when the director has continued with the given file. */
function isSettled({ request, hasFailed }: OpenRequest, last?: VideoDirectorMessage): boolean {
  // A waiting request is never settled. After a failed turn the card must stay too, or the user
  // would lose the button to continue.
  if (request.status !== 'fulfilled' || hasFailed || !last) return false
  const { userDecision, directorResult } = asRecord(request.asset?.profile)
  // One sign is enough: the last message is about this very asset, has a template of a later step,
  // or the asset's profile holds a decision by the user. A result by the director counts only if
  // the last message also offers actions.
  return (
    last.templateData.asset_id === request.asset_id ||
    CARRIED_ON.has(last.template) ||
    Boolean(userDecision) ||
    Boolean(directorResult && last.actions.length > 0)
  )
}

function actionsOf({ request, revision }: OpenRequest): VideoAction[] {
  const { request_id, need_id, name, asset_kind, can_design, required, status } = request
  // Adds the request's id and the project's revision to every command, so each button is tied to
  // the state it was built from. Without a `user_message` the payload is left out, as for
  // uploading and choosing.
  const action = (
    action_id: string,
    label: string,
    intent: string,
    command: VideoActionCommand,
    user_message?: string,
  ): VideoAction => ({
    action_id,
    label,
    intent,
    ...(user_message && { payload: { user_message } }),
    video_action: { ...command, request_id, project_revision: revision },
  })

  if (status === 'fulfilled') {
    return [
      action(
        'complete-input',
        translate('video_agent.director.continue_creation'),
        'confirm_current',
        { intent: 'complete_input' },
        translate('video_agent.director.check_selected_assets'),
      ),
    ]
  }
  const uploadKey =
    asset_kind === 'character'
      ? 'video_agent.director.upload_character_photo'
      : 'video_agent.director.upload_asset'
  const design = action(
    'design-input',
    translate('video_agent.director.design_for_me'),
    'confirm_current',
    { intent: 'choose_asset_source', need_id, choice: 'generate' },
    translate('video_agent.director.show_design_first', { name }),
  )
  const skip = action(
    'skip-input',
    translate('video_agent.director.skip_input'),
    'provide_input',
    { intent: 'skip_input' },
    translate('video_agent.director.continue_with_references'),
  )
  // The first button has the intent "confirm_current": the design if one is possible, otherwise
  // the upload. An optional request with `can_design` gives design, upload, library and skip; a
  // required one without it gives only upload and library.
  return [
    ...(can_design ? [design] : []),
    action('upload-input', translate(uploadKey), can_design ? 'provide_input' : 'confirm_current', {
      intent: 'upload_input',
    }),
    action('choose-input', translate('video_agent.director.choose_from_library'), 'provide_input', {
      intent: 'choose_input_asset',
    }),
    ...(required ? [] : [skip]),
  ]
}

/** Updates the director's card for the request, or adds one at the end. */
export function withRequestCard(
  messages: VideoDirectorMessage[],
  open: OpenRequest | null,
): { messages: VideoDirectorMessage[]; card: VideoDirectorMessage[] } {
  if (!open) return { messages, card: [] }
  const { request } = open
  const { request_id, name, status, can_design } = request
  const isOwn = ({ template, templateData }: VideoDirectorMessage) =>
    template === 'video_input_request' && asRecord(templateData.request).request_id === request_id
  // Copies the cards instead of changing the caller's messages. This comes before the check for a
  // settled request, so that older cards show the latest request even when no buttons are added.
  const fresh = messages.map((message) =>
    isOwn(message) ? { ...message, templateData: { ...message.templateData, request } } : message,
  )
  if (isSettled(open, fresh.at(-1))) return { messages: fresh, card: [] }

  const actions = actionsOf(open)
  const told = fresh.findIndex(isOwn)
  // The card keeps its place in the conversation. Its text changes only while the request waits
  // and a design is possible; the actions are replaced both in the message and in its template
  // data.
  if (told >= 0) {
    const { text, templateData } = fresh[told]!
    const offer = translate('video_agent.director.design_or_choose_reference', { name })
    const card = {
      ...fresh[told]!,
      text: status === 'waiting' && can_design ? offer : text,
      templateData: { ...templateData, actions },
      actions,
    }
    return { messages: fresh.with(told, card), card: [] }
  }
  const key =
    status === 'waiting'
      ? 'video_agent.director.select_requested_asset'
      : 'video_agent.director.requested_asset_selected'
  // The id depends only on the request, so building the card again for the same request gives the
  // same id.
  const card = createMessage({
    id: `input-${request_id}`,
    role: 'assistant',
    message_type: 'decision',
    text: translate(key, { name }),
    template: 'video_input_request',
    templateData: { request, actions },
    actions,
  })
  // The new card is not in `messages`; it is handed over separately. In every other case `card` is
  // empty.
  return { messages: fresh, card: [card] }
}
