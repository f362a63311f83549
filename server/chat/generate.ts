/** Turns a confirmed draft into a task, or into the preparation of its melody. */
import type { ChatExtension, LyricsDraft, MelodyGeneration } from '@/utils/chat/types'
import { writeAtOnce } from '../agent'
import { type OwnRefusal, Refusal } from '../answers'
import { areaState } from '../areaState'
import { globalConfig } from '../areas/config'
import type { Fields } from '../fields'
import type { Local } from '../local'
import type { User } from '../world/types'
import { findMelody, melodyRecord } from './melodies'
import { addMessage, nameSession, openSession, type Session, type StoredMessage } from './sessions'
import { acceptTask, findTask, type Task, taskPresentedAs, tellTask } from './tasks'
import { texts } from '../texts'

/**
 * Thrown with status 400 in two places: for a draft without lyrics that isn't instrumental, and
 * for a quick request with neither lyrics nor a description.
 */
const invalidInput: OwnRefusal = [
  'CREATION_INPUT_INVALID',
  texts(
    'Say what the song is about, or write its lyrics',
    '请写下想法或歌词',
    'Sag, worum es im Lied geht, oder schreib seinen Text',
    'قل عمّ تتحدث الأغنية، أو اكتب كلماتها',
  ),
]

/**
 * Derived from the signature of acceptTask, so an order kept in a preparation always has the form
 * that acceptTask takes later.
 */
type Order = Parameters<typeof acceptTask>[1]

/** A confirmed draft whose melody is still being prepared. */
interface Preparation {
  id: string
  userId: number
  melodyId: string
  order: Order
  /** The conversation's own record of the draft. */
  draftId?: string
  /**
   * Unset while the melody isn't ready. Once set, later calls of preparationRecord return this
   * task instead of starting another.
   */
  taskId?: number
}

/** The user's message that ordered the songs: typed words, or a draft's button. */
type Said = Pick<StoredMessage, 'content' | 'ext'>

/**
 * Keyed by the preparation's id, which prepare builds and preparationRecord looks up.
 */
const preparations = areaState(() => new Map<string, Preparation>())

/**
 * New and already known tasks get the same reply, so a repeated request can't be told from the
 * first. The status is a fixed "queue", not the task's current state.
 */
const accepted = ({ id }: Task) => ({ success: true, task_id: id, status: 'queue', message: '' })

/**
 * Repeats are answered first, by presentation id and then by draft. Only a new order goes on to
 * get its draft and cost, and then either starts its task at once or, with a melody, waits in a
 * preparation.
 */
export function generate(local: Local, user: User, request: Fields) {
  const isQuick = request.text('creation_entry') === 'quick_create'
  const ext = request.has('ext') ? (request.raw('ext') as ChatExtension) : undefined
  const presentationId = isQuick
    ? request.text('creation_request_id')
    : String(ext?.payload?.message_presentation_id ?? '')
  // This comes before the session is opened and any message is added, so sending the same request
  // twice leaves the conversation as it was after the first.
  const known = taskPresentedAs(local, user.id, presentationId)
  if (known) return accepted(known)

  const session = openSession(local, user, request.text('session_id'))
  // A second guard, for a draft confirmed again under another presentation id: acceptOnce has
  // noted the task on the stored draft, so that task is returned.
  const kept = session.drafts.get(request.text('continuation_draft_id'))
  if (kept?.taskId) return accepted(findTask(local, kept.taskId)!)

  const draft = isQuick ? quickDraft(session, request) : confirmedDraft(request)
  if (!draft.lyrics && !request.flag('make_instrumental')) {
    throw new Refusal(invalidInput, { http: 400 })
  }
  const order = {
    session,
    user,
    draft,
    presentationId,
    isInstrumental: request.flag('make_instrumental'),
    cost: costOf(request),
  }
  const melodyId = request.text('melody_reference_id')
  // A confirmed draft has no typed words, so its content stays empty and only ext tells of the
  // button. For a quick request, own lyrics take precedence over the description.
  const said = {
    content: isQuick ? request.text('lyrics') || request.text('gpt_description_prompt') : '',
    ext,
  }
  if (melodyId) return prepare(local, { order, melodyId, draftId: kept?.id }, said)
  return accepted(begin(local, order, said, kept?.id))
}

/**
 * The base price comes from the shared config. A voice_id above 0 adds the extra cost of a custom
 * voice; a missing or zero one adds nothing.
 */
function costOf(request: Fields): number {
  const { invite_registration_rewards: rewards, vip_features: features } = globalConfig
  const voice = request.number('voice_id') > 0
  return (
    rewards.credit_per_creation + (voice ? features.custom_voice.generation_extra_credit_cost : 0)
  )
}

/** Notes the task on the conversation's draft, so that confirming the draft again starts no second one. */
function acceptOnce(local: Local, order: Order, draftId = ''): Task {
  // A task that failed at once isn't noted on the draft, so the user can confirm the same draft
  // again. Both begin and preparationRecord go through here, which keeps the rule the same with
  // and without a melody.
  const task = acceptTask(local, order)
  const kept = order.session.drafts.get(draftId)
  if (kept && !task.hasFailed) {
    kept.taskId = task.id
    kept.document = {
      ...kept.document,
      continuation: { ...kept.document.continuation, accepted_task_id: task.id },
    }
  }
  return task
}

function begin(local: Local, order: Order, { content, ext }: Said, draftId?: string): Task {
  const { session, presentationId } = order
  const task = acceptOnce(local, order, draftId)
  // A copy, so that the new presentation id doesn't change the payload of the request itself.
  const payload = { ...ext?.payload }
  if (draftId) payload.message_presentation_id = `continuation-task-${task.id}`
  tellTask(local, session, task, {
    content,
    ext: ext && { ...ext, payload },
    requestId: presentationId || `task-${task.id}`,
  })
  return task
}

/**
 * Lyrics and tags may arrive as a list or as one text. The form is kept, and only the items of a
 * list are turned into strings.
 */
function confirmedDraft(request: Fields): LyricsDraft {
  const lyrics = request.raw('lyrics')
  const tags = request.raw('tags')
  return {
    title: request.text('title'),
    lyrics: Array.isArray(lyrics) ? lyrics.map(String) : request.text('lyrics'),
    styles: request.text('styles'),
    tags: Array.isArray(tags) ? tags.map(String) : request.text('tags'),
  }
}

/** Makes the draft of a song that was ordered without a conversation. Its lyrics are the user's own, or the agent's. */
function quickDraft(session: Session, request: Fields): LyricsDraft {
  const own = request.text('lyrics')
  const prompt = request.text('gpt_description_prompt')
  // The first one that isn't empty names the conversation: the title, then the description, then
  // the first line of the user's lyrics.
  nameSession(session, request.text('title') || prompt || own.split('\n')[0]!)
  if (own) return confirmedDraft(request)
  if (!prompt) throw new Refusal(invalidInput, { http: 400 })
  // The agent's memory is stored on the session so that later turns can build on this song. If the
  // agent returns no draft, the description serves as both title and lyrics.
  const { memory, draft } = writeAtOnce(session.id, prompt)
  session.memory = memory
  return draft ?? { title: prompt, lyrics: prompt }
}

function prepare(
  local: Local,
  { order, melodyId, draftId }: Pick<Preparation, 'order' | 'melodyId' | 'draftId'>,
  { content, ext }: Said,
) {
  const { user, session, draft, presentationId } = order
  // The same request gives the same id: presentation id "p7" always leads to "prepare-p7". Without
  // a presentation id the melody's id takes its place, so one melody then has one preparation.
  const id = `prepare-${presentationId || melodyId}`
  // Only the first call stores the order and adds the two messages. A repeat skips this block and
  // gets the same reply.
  if (!preparations(local).has(id)) {
    // A melody of another user counts as not found. Checking before anything is stored also lets
    // preparationRecord rely on the melody being there.
    if (!findMelody(local, user.id, melodyId)) throw new Refusal('NOT_FOUND', { http: 404 })
    preparations(local).set(id, { id, userId: user.id, melodyId, order, draftId })
    const payload = { ...ext?.payload, message_presentation_id: `melody-confirm-${id}` }
    const requestId = presentationId || id
    addMessage(local, session, {
      role: 'user',
      content,
      requestId,
      ext: ext && { ...ext, payload },
    })
    const { title, tags } = draft
    // The card must contain the preparation's id, because showTask later finds the message by it.
    const card = {
      tpl: 'melody_preparation',
      preparation_id: id,
      melody_reference_id: melodyId,
      params: { title, tags },
    }
    addMessage(local, session, { role: 'assistant', content: JSON.stringify(card), requestId })
  }
  return { success: true, preparation_id: id, status: 'preparing', message: '' }
}

/** Returns the state of a preparation. Starts its task once the melody is ready. */
export function preparationRecord(
  local: Local,
  user: User,
  id: string,
): MelodyGeneration | undefined {
  // An unknown id and another user's preparation both give undefined. Nothing runs in the
  // background: the task starts during the first call that finds the melody ready, with the order
  // as it was confirmed.
  const preparation = preparations(local).get(id)
  if (preparation?.userId !== user.id) return undefined
  const { melodyId, order, draftId } = preparation
  const melody = melodyRecord(local, findMelody(local, user.id, melodyId)!)
  // The user still has to choose a tune, so the candidates are passed on. The order waits until a
  // choice makes the melody ready.
  if (melody.status === 'needs_input') {
    return { status: 'needs_input', reference_id: melodyId, resolution: melody.resolution }
  }
  if (melody.status !== 'ready') return { status: 'preparing', reference_id: melodyId }
  // The check keeps repeated calls from starting, and charging for, a second task.
  if (!preparation.taskId) {
    const task = acceptOnce(local, order, draftId)
    preparation.taskId = task.id
    showTask(order.session, id, task)
  }
  return { status: 'queued', task_id: preparation.taskId, reference_id: melodyId }
}

/** Replaces the preparation's card by the queue card. */
function showTask(session: Session, preparationId: string, task: Task): void {
  // The quotes are part of the search, so "prepare-1" doesn't match a card for "prepare-12".
  const message = session.messages.find(
    ({ role, content }) => role === 'assistant' && content.includes(`"${preparationId}"`),
  )
  if (!message) return
  const { title, tags } = task.draft
  const params = { title, tags }
  // The message is changed in place and keeps its id and its position in the conversation.
  message.content = JSON.stringify({
    tpl: 'music_queue',
    task_id: task.id,
    status: 'queue',
    params,
  })
  // With the task's id on it, the message can be found as a song's anchor in the history and as
  // the end point of a fork.
  message.taskId = task.id
}
