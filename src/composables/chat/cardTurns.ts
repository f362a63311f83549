/** Sends the turns of the buttons on plan and title cards. */
import { type PlainMessageKey, translate } from '@/locales/translate'
import { showToast } from '@/runtime/feedback'
import { buildChatExtension, type ChatExtensionFieldInput } from '@/utils/chat/extension'
import { checkLyricsEditMode, LyricsEditModeValidationError } from '@/utils/chat/lyricsEditMode'
import { referenceAudioUrl } from '@/utils/chat/referenceAudio'
import type { ChatExtension, CreationPlan, LyricsEditMode, TitleOption } from '@/utils/chat/types'
import { positiveWhole } from '@/utils/serverFields'
import { useMusicContinuation } from '../creationSource/useMusicContinuation'
import {
  currentQuote,
  discardReferencedSong,
  getRemixReferenceSnapshot,
  referencedCoverType,
  referencedSong,
} from './quotedSong'
import { type CreationTurn, runTurn } from './runTurn'
import { getThinkingKey, type ThinkingCategory } from './thinkingPhrases'
import { resolveTurnLyricsEditMode } from './turnRefusals'
import type { TurnOutcome } from './turnOutcome'
import { currentOwner } from './turnScope'
import { isActiveSession, useChatSession } from './useChatSession'

/**
 * Fixes the source to `tpl_button`, so the handlers below differ only in intent, fields and
 * payload.
 */
const button = (
  intent: string,
  fields: (ChatExtensionFieldInput | undefined)[],
  payload?: ChatExtension['payload'],
) => buildChatExtension({ source: 'tpl_button', intent, fields, payload })

const field = (
  key: string,
  label: string,
  value: unknown,
  value_type: ChatExtensionFieldInput['value_type'] = 'text',
): ChatExtensionFieldInput => ({ key, label, value, value_type })

/**
 * Works on a copy. The field still travels with the extension, and only its display flag says that
 * it isn't to be shown.
 */
const hidden = (input: ChatExtensionFieldInput): ChatExtensionFieldInput => ({
  ...input,
  display: { visible: false },
})

/**
 * The shared last step of the handlers here: it fills in the session, owner, thinking phrase,
 * quote, cover type and lyrics mode, then hands over to `runTurn`. A handler passes only what
 * differs from these.
 */
function pressed(
  turn: Pick<CreationTurn, 'text'> & Partial<CreationTurn>,
  thinking: ThinkingCategory,
  failureKey: PlainMessageKey,
): Promise<TurnOutcome> {
  const sessionId = useChatSession().ensureSession()
  const coverType = referencedCoverType.value ?? undefined
  // A mode that the handler has settled already isn't resolved again. `handleSelectPlan` relies on
  // this, as its mode also depends on the plan, which isn't known here.
  const lyricsMode = turn.lyricsMode ?? resolveTurnLyricsEditMode(sessionId, { coverType })
  // The order of the keys matters. `...turn` comes after the defaults, so even an explicit `quote:
  // undefined` replaces the current quote. `lyricsMode` comes last, or a turn with an undefined
  // mode would erase the resolved one.
  return runTurn({
    sessionId,
    owner: currentOwner(),
    thinkingKey: getThinkingKey(thinking),
    quote: currentQuote(lyricsMode.status === 'valid' ? lyricsMode.mode : undefined),
    failureKey,
    coverType,
    ...turn,
    lyricsMode,
  })
}

export function handleSelectPlan(plan: CreationPlan): Promise<TurnOutcome> {
  const sessionId = useChatSession().ensureSession()
  // A continued plan builds on songs of its conversation, so a quoted song is dropped.
  const isContinued = plan.continuation_context?.flow_version === 1
  // A plan that isn't continued takes its song from three places, in this order: the remix
  // snapshot of the session, the plan itself, the quoted song. A continued plan uses only its own
  // values.
  const snapshot = isContinued ? undefined : getRemixReferenceSnapshot(sessionId)
  const quoted = isContinued ? null : referencedSong.value
  const quotedType = quoted && referencedCoverType.value
  // `??` lets any value of the snapshot win, while `||` skips empty ones. Without a snapshot, a
  // plan with an empty `cover_type` takes the type of the quoted song, and without a quoted song
  // the result is undefined.
  const coverType = snapshot?.cover_type ?? (plan.cover_type || quotedType || undefined)
  const songId =
    snapshot?.qova_song_id ?? (plan.qova_song_id || quoted?.backendId || quoted?.id || '')
  // The mode of a continued plan is checked on its own. For other plans the session takes part in
  // the decision as well.
  const lyricsMode = isContinued
    ? checkLyricsEditMode(coverType, plan.lyrics_edit_mode)
    : resolveTurnLyricsEditMode(sessionId, { coverType, mode: plan.lyrics_edit_mode })
  const mode = lyricsMode.status === 'valid' ? lyricsMode.mode : undefined
  const text = planSelectionText(plan)
  // With an invalid mode no extension is built, because `planExtension` would throw. The turn
  // still carries the `lyricsMode` that tells of the problem.
  return pressed(
    {
      text,
      shownText: plan.reply_text || text,
      songId: positiveWhole(songId),
      coverType,
      lyricsMode,
      extension:
        lyricsMode.status === 'invalid'
          ? undefined
          : planExtension(plan, { coverType, songId: String(songId), mode }),
      ...(isContinued && { quote: undefined, prepare: () => preparePlan(plan) }),
      // Keeps the plan with a plain text answer, so that the choice isn't lost when the agent
      // replies with text instead of a card. Data that the answer brought itself is left alone.
      onAnswer(answer) {
        if (answer.type === 'text' && !answer.data) answer.data = { pendingPlan: plan }
      },
    },
    'arranging',
    'chat.creation.draft_generation_failed',
  )
}

/**
 * A plan named "A" with the title "Rain" gives "【A】Rain" after the prefix, and without a name
 * "【Rain】". A reply text follows on a line of its own.
 */
function planSelectionText({ name, title = '', reply_text: reply }: CreationPlan): string {
  const prefix = translate('chat.message.plan_selection_prefix')
  const choice = name ? `【${name}】${title}` : `【${title}】`
  return `${prefix} ${choice}${reply ? `\n${reply}` : ''}`
}

function planExtension(
  plan: CreationPlan,
  settled: { coverType?: string; songId: string; mode?: LyricsEditMode },
) {
  const { coverType, songId } = settled
  // If the caller settled no mode, the plan's own is checked here, so the extension can't carry a
  // mode that doesn't suit the cover type.
  const check = checkLyricsEditMode(coverType, settled.mode ?? plan.lyrics_edit_mode)
  if (check.status === 'invalid') throw new LyricsEditModeValidationError(check)
  const lyrics_edit_mode = check.status === 'valid' ? check.mode : undefined
  const audio = referenceAudioUrl(plan)
  // The plan's own mode is taken out and put back only as the checked one. Otherwise
  // `selected_plan` could contradict the `lyrics_edit_mode` beside it in the payload.
  const { lyrics_edit_mode: _own, ...rest } = plan
  const settledMode = lyrics_edit_mode && { lyrics_edit_mode }
  return button(
    'select_plan',
    [
      field('plan_name', translate('membership.plan_card.solution'), plan.name),
      field('plan_title', translate('ui.chat_extensions.title'), plan.title),
      hidden(field('cover_type', translate('ui.chat_extensions.cover_type'), coverType, 'enum')),
      hidden(
        field('qova_song_id', translate('ui.chat_extensions.qova_song_id'), songId, 'song_id'),
      ),
      hidden(
        field(
          'lyrics_edit_mode',
          translate('ui.chat_extensions.lyrics_processing_strategy'),
          lyrics_edit_mode,
          'enum',
        ),
      ),
      field('audio_url', translate('chat.draft.reference_audio'), audio, 'audio_url'),
    ],
    {
      selected_plan: { ...rest, ...settledMode },
      ...(coverType && { cover_type: coverType }),
      qova_song_id: songId,
      ...settledMode,
      audio_url: audio,
    },
  )
}

/** Checks that a plan still fits the songs on which the conversation builds. */
async function preparePlan(plan: CreationPlan): Promise<boolean> {
  // Remembered before the wait, since the user may open another conversation while the plan is
  // being prepared.
  const sessionId = useChatSession().ensureSession()
  try {
    await useMusicContinuation().preparePlan(sessionId, plan)
  } catch (error) {
    const text = (error as Error).message
    showToast(text || translate('ui.notifications.unable_to_load_the_plan_source'))
    return false
  }
  // Must come before the quoted song is discarded: after a switch, that song may belong to the
  // other conversation. A failed preparation also returns earlier and leaves the quote in place.
  if (!isActiveSession(sessionId)) return false
  discardReferencedSong()
  return true
}

export async function handleSelectTitle(option: TitleOption): Promise<TurnOutcome> {
  // A blank title ends the turn before any session is created. The trimmed title serves only the
  // visible text, while the extension carries the option as it came.
  const title = option.title?.trim()
  if (!title) return 'dropped'
  const text = option.reply_text || translate('chat.creation.selected_title', { title })
  const extension = button(
    'select_title',
    [
      field('title', translate('ui.chat_extensions.select_song_title'), option.title),
      field(
        'description',
        translate('ui.chat_extensions.description'),
        option.description,
        'long_text',
      ),
    ],
    { selected_title: option },
  )
  const failureKey = 'song.actions.network_abnormality_try_again_later'
  return pressed({ text, extension }, 'writing_lyrics', failureKey)
}

/** Asks for other plans. `text` is the label of the button. */
export const handleRefinePlan = (text: string): Promise<TurnOutcome> =>
  pressed(
    { text, extension: button('refine_plan', [field('action', '操作', text)]) },
    'refining',
    'chat.creation.rephrase_request',
  )
