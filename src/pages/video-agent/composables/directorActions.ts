/** The actions of the cards' buttons and of the composer. */
import { computed, type ComputedRef, ref } from 'vue'
import { translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import type { VideoReferencePreset } from '@/services/videoAgentRecords'
import type { VideoAction, VideoDirectorMessage } from '../records'
import type { DirectorState } from './directorState'
import type { DirectorTurns } from './directorTurns'
import { failedSegmentRetryAction, isLive, isStalled, recoveryLabelOf } from './liveButtons'
import type { MaterialIntake } from './materialIntake'
import { type MaterialFile, mediaOf, nextStepOf } from './materialKinds'
import type { createMaterialLibrary } from './materialLibrary'
import { retriedChatId } from './turnFailure'

/**
 * The set holds unknown values so that a creative_mode can be looked up whatever its type;
 * anything outside these three fails hasMode.
 */
const MODES = new Set<unknown>(['faithful', 'reference', 'original'])

/** True for actions that are allowed while the director is answering. */
function mayOverlap({ intent, video_action: command }: VideoAction): boolean {
  // Without a video command only the intent counts: 'provide_input' goes through during an answer,
  // while for example 'confirm_current' is dropped.
  if (!command) return intent === 'provide_input'
  // Preparing assets may overlap only when it names one asset. The same command without an
  // asset_id is ignored until the director has finished.
  return command.intent === 'prepare_assets' && Boolean(command.asset_id)
}

const hasMode = ({ video_action: command }: VideoAction) =>
  command?.intent === 'confirm_mode' && MODES.has(command.creative_mode)

/** Returns a text for users who send only files or a reference. */
export function defaultComposerText(
  files: Pick<MaterialFile, 'type'>[],
  preset: VideoReferencePreset | undefined,
  isFirst: boolean,
): string {
  const has = (type: MaterialFile['type']) => files.some((file) => file.type === type)
  // After the first message the reference plays no part here: files alone give a text, and with
  // neither files nor typed words the empty result makes sendText stop.
  if (!isFirst) {
    return files.length > 0 ? translate('video_agent.director.continue_with_new_assets') : ''
  }
  // A reference outranks the file types. With a preset and one video the text is the one for
  // reference and assets, not the remix one below.
  if (preset) {
    const { title } = preset
    return files.length > 0
      ? translate('video_agent.director.plan_from_reference_and_assets', { title })
      : translate('video_agent.director.plan_from_reference', { title })
  }
  // The order settles mixed files: a picture and a sound together give the text for people and
  // images, because audio is looked at last.
  if (has('video')) return translate('video_agent.director.plan_reference_remix')
  if (has('image')) return translate('video_agent.director.plan_with_people_and_images')
  return has('audio') ? translate('video_agent.director.plan_from_audio') : ''
}

export interface ActionParts {
  state: DirectorState
  messages: ComputedRef<VideoDirectorMessage[]>
  /** True if the conversation was loaded after the film's last change. */
  isRead: ComputedRef<boolean>
  turns: DirectorTurns
  intake: MaterialIntake
  library: ReturnType<typeof createMaterialLibrary>
  /** The reference that is being attached to the film. */
  preset(): VideoReferencePreset | undefined
}

export function createDirectorActions(parts: ActionParts) {
  const { state, messages, isRead, intake, library, preset } = parts
  const { project, turns, editingSource, isTalking, isUploading } = state
  const { sendTurn, retryTurn } = parts.turns
  const input = ref('')

  // While a turn is running or awaited, no message has active buttons. Otherwise isLive decides.
  // The last message is found by its id, since a reload or a job update can replace the object.
  const isMessageActive = (message: VideoDirectorMessage): boolean =>
    !isTalking.value && isLive(message, project.value, message.id === messages.value.at(-1)?.id)

  /** Lets the user choose a file for the director's request. */
  async function answerRequest(command: NonNullable<VideoAction['video_action']>): Promise<void> {
    // The project can't be null here, because sendAction returns early without one and nothing is
    // awaited in between.
    const { input_request: request, current_revision } = project.value!
    // All three must match. A request made at revision 4 counts as closed once the film is at
    // revision 5, even if its status is still 'waiting'.
    const isOpen =
      request?.status === 'waiting' &&
      request.request_id === command.request_id &&
      request.project_revision === current_revision
    if (!isOpen) return showToast(translate('ui.notifications.the_plan_has_changed_please_use_the'))
    const { asset_kind: kind } = request
    if (command.intent === 'upload_input') return library.uploadForKind(kind)
    const step = nextStepOf({ kind, request })
    // These two kinds are edited above the conversation, so only editingSource changes; other
    // steps open the library, limited to the requested kind.
    if (step === 'music' || step === 'reference') editingSource.value = step
    else library.openLibrary(kind, request)
  }

  async function sendAction(action: VideoAction): Promise<void> {
    if (!project.value || isUploading.value) return
    if (isTalking.value && !mayOverlap(action)) return
    // A retry reuses the failed turn with its chat id, so it must be recognised before the
    // action's intent and text are read and sent as a new turn.
    const failed = retriedChatId(action.action_id)
    if (failed) return retryTurn(failed)
    const { intent, video_action: command, payload } = action
    if (command?.intent === 'upload_input' || command?.intent === 'choose_input_asset') {
      return answerRequest(command)
    }
    // Changing the mode needs a 'confirm_mode' command with a known mode; otherwise the user gets
    // a message and nothing is sent.
    if (intent === 'change_mode' && !hasMode(action)) {
      return showToast(translate('ui.notifications.this_option_is_no_longer_available_please'))
    }
    const text = payload?.user_message?.trim()
    if (text) return sendTurn(text, action)
    showToast(translate('ui.notifications.this_option_has_changed_please_use_the'))
  }

  /** Sends the text and the uploaded files. Files whose upload failed stay in the composer. */
  async function sendText(): Promise<void> {
    if (!project.value || isUploading.value) return
    const typed = input.value.trim()
    const held = preset()
    const isFirst = messages.value.length === 0
    const text = typed || defaultComposerText(intake.readyFiles(), held, isFirst)
    if (!text) return
    // The field is emptied before the await, so that words typed while the director answers aren't
    // wiped afterwards.
    input.value = ''
    const ready = intake.takeReady()
    const { title = '' } = held ?? {}
    // Only typed words are wrapped in the sentence that names the reference; a default text is
    // sent as it is.
    await sendTurn(
      held && typed ? translate('video_agent.director.use_named_reference', { title, text }) : text,
      undefined,
      ready.flatMap(mediaOf),
    )
  }

  async function resumeWorkflow(): Promise<void> {
    const open = project.value
    if (!open || isTalking.value) return
    // A failed segment comes first: its own retry action is sent, and the general request to
    // resume is used only when there is none.
    const retry = failedSegmentRetryAction(open)
    if (retry) return sendTurn(retry.label, retry)
    const label = translate('video_agent.director.continue_plan')
    await sendTurn(label, {
      action_id: 'resume-current-stage',
      label,
      intent: 'confirm_current',
      video_action: { intent: 'resume_current', project_revision: open.current_revision },
    })
  }

  // The recovery button accepts an empty list of turns or one with failures only, as `every` is
  // true for no turns. An answered turn that isn't stored yet still hides it.
  return {
    input,
    isMessageActive,
    sendAction,
    sendText,
    recoveryVisible: computed(
      () =>
        isRead.value &&
        turns.value.every(({ phase }) => phase === 'failed') &&
        isStalled(project.value, messages.value.at(-1)),
    ),
    recoveryLabel: computed(() => (project.value ? recoveryLabelOf(project.value) : '')),
    resumeWorkflow,
  }
}
