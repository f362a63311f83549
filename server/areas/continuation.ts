/** Choosing what a conversation's next song builds on, and editing the draft that follows. */
import { Hono, type Context } from 'hono'
import type {
  ContinuationIntent,
  LyricsDraft,
  ReferencePreset,
  SelectionChoice,
} from '@/utils/chat/types'
import { answer, type OwnRefusal, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { contextOf, selectSource, type Selection } from '../chat/continuation'
import { forkSession } from '../chat/fork'
import { demoConversations } from '../chat/seed'
import { openSession, ownSession, type Session, type StoredDraft } from '../chat/sessions'
import { findTask } from '../chat/tasks'
import { bodyOf, type Fields, queryOf } from '../fields'
import { requireUser } from '../local'
import { texts } from '../texts'

const stateChanged: OwnRefusal = [
  'CONTINUATION_STATE_CHANGED',
  texts(
    'This choice has expired. Please choose again',
    '选项已过期，请重新选择',
    'Diese Auswahl ist abgelaufen. Bitte wähle noch einmal',
    'انتهت صلاحية هذا الاختيار. اختر مجددًا',
  ),
]
const referenceConflict: OwnRefusal = [
  'CREATION_REFERENCE_CONFLICT',
  texts(
    'This draft was changed meanwhile',
    '稿件已更新，请重试',
    'Dieser Entwurf wurde inzwischen geändert',
    'تغيّرت هذه المسودة في هذه الأثناء',
  ),
]
/**
 * From creative to faithful, audio_weight rises from 0.25 to 0.7 while weirdness_constraint falls
 * from 0.6 to 0.35. The keys also serve as the list of valid presets: setStrength refuses a name
 * without an entry here.
 */
const weights: Record<ReferencePreset, Partial<LyricsDraft>> = {
  creative: { weirdness_constraint: 0.6, style_weight: 0.5, audio_weight: 0.25 },
  balanced: { weirdness_constraint: 0.5, style_weight: 0.6, audio_weight: 0.45 },
  faithful: { weirdness_constraint: 0.35, style_weight: 0.65, audio_weight: 0.7 },
}

/** Answers by request id, so that a repeated request doesn't run twice. */
const answered = areaState(() => new Map<string, unknown>())
/** How closely each draft's songs follow their reference, by the message or turn that holds the draft. */
const references = areaState(() => new Map<string, NonNullable<LyricsDraft['draft_reference']>>())

/**
 * Two guards run through these routes. The revision of session.source shows whether the app still
 * sees the current state; restoring or revising a draft raises it by 1. The once helper remembers
 * answers, so that a repeated select, edit or fork gets the first result back.
 */
export default area(API, (local) => {
  const routes = new Hono()

  routes.get('/music-continuation/access', (context) => {
    requireUser(local, context)
    return answer(context, { flow_version: 1 })
  })

  // The demo conversations are set up before the lookup, so that a link straight to one of them
  // can be opened.
  const sessionOf = (context: Context): Session => {
    const user = requireUser(local, context)
    demoConversations(local)
    return openSession(local, user, context.req.param('id')!)
  }
  const path = '/sessions/:id/continuation'

  // Keys join session and request id without the route, so an id must be new within its session
  // whichever route it goes to. If work throws, nothing is stored and a retry runs it again.
  // Requests with an empty id run each time.
  const once = (session: Session, requestId: string, work: () => unknown) => {
    const key = `${session.id} ${requestId}`
    const known = answered(local).get(key)
    if (known !== undefined && requestId) return known
    const result = work()
    answered(local).set(key, result)
    return result
  }

  // Any difference is refused, not just an older number: with the session at 4, both 3 and 5 get a
  // 409.
  const checkRevision = (session: Session, fields: Fields) => {
    if (fields.number('revision') !== session.source.revision) {
      throw new Refusal(stateChanged, { http: 409 })
    }
  }

  routes.get(path, (context) => answer(context, contextOf(local, sessionOf(context))))

  routes.post(`${path}/select`, async (context) => {
    const session = sessionOf(context)
    const fields = await bodyOf(context)
    const choice = fields.raw('choice') as SelectionChoice | undefined
    const select = () => {
      // A choice that may be made again skips the check; mayChooseAgain has its own conditions for
      // that.
      if (!mayChooseAgain(session, choice)) checkRevision(session, fields)
      return selectSource(local, session, { ...selectionIn(fields), choice })
    }
    // The request id is part of the choice, so without a choice there is nothing to recognize a
    // repeat by and the selection runs directly.
    return answer(context, choice ? once(session, choice.request_id, select) : select())
  })

  // Searches this session's drafts alone, so the id of a draft from another session ends in a 404.
  const draftOf = (session: Session, id: string): StoredDraft => {
    const draft = session.drafts.get(id)
    if (!draft) throw new Refusal('NOT_FOUND', { http: 404 })
    return draft
  }

  routes.get(`${path}/drafts/:draft`, (context) => {
    const { document, taskId } = draftOf(sessionOf(context), context.req.param('draft'))
    return answer(context, { document, generation_task_id: taskId })
  })

  routes.post(`${path}/restore`, async (context) => {
    const session = sessionOf(context)
    const fields = await bodyOf(context)
    checkRevision(session, fields)
    const { id, document } = draftOf(session, fields.text('draft_id'))
    // Raised so that requests based on the state before the restore are refused. The source and
    // the memory change together here, as in revise, so that both point to the same draft.
    const revision = session.source.revision + 1
    session.source = { ...session.source, revision, draft_id: id }
    session.memory = { ...session.memory, draft: document }
    return answer(context)
  })

  routes.get(`${path}/reference`, (context) => {
    const session = sessionOf(context)
    const query = queryOf(context)
    const key = referenceKey(session, query.text('message_id'), query.text('request_id'))
    const known = references(local).get(key)
    const name = query.has('message_id')
      ? { message_id: query.number('message_id') }
      : { request_id: query.text('request_id') }
    // A reference that was never set has revision 0, the same start that setStrength assumes, so
    // the app can send this number back with its first change.
    return answer(context, known ?? { ...name, revision: 0 })
  })

  routes.post(`${path}/edit`, async (context) => {
    const session = sessionOf(context)
    const fields = await bodyOf(context)
    const sent = fields.record('document').all() as LyricsDraft
    // The checks run inside edit, after once has looked for a known answer. Outside it, the repeat
    // of a successful revise would carry the old revision and be refused instead of getting its
    // document.
    const edit = () =>
      fields.has('reference_preset')
        ? { document: setStrength(session, fields, sent) }
        : { document: revise(session, fields, sent) }
    return answer(context, once(session, fields.text('request_id'), edit))
  })

  /** Saves a new version of a draft. If songs were already made from the draft, the version becomes a separate draft. */
  function revise(session: Session, fields: Fields, sent: LyricsDraft): LyricsDraft {
    checkRevision(session, fields)
    const draft = draftOf(session, fields.text('draft_id'))
    // A draft with songs keeps its content under its old id. If A has a task, the edit is stored
    // as a new draft B; B has no task yet, so the next edit of B replaces it in place.
    const id = draft.taskId ? crypto.randomUUID() : draft.id
    // Takes accepted_task_id out of the copy, since no songs were made from the new version. The
    // rest of the continuation comes from the stored draft, and what the app sent in its place is
    // dropped.
    const { accepted_task_id: _made, ...continuation } = { ...draft.document.continuation }
    const document = { ...sent, continuation: { ...continuation, draft_id: id } }
    session.drafts.set(id, { id, document })
    const revision = session.source.revision + 1
    session.source = { ...session.source, revision, draft_id: id }
    session.memory = { ...session.memory, draft: document }
    return document
  }

  // Guarded by the reference's own revision and not by that of the session, so changing the
  // strength neither needs nor raises session.source.revision.
  function setStrength(session: Session, fields: Fields, sent: LyricsDraft): LyricsDraft {
    const asked = fields.record('draft_reference')
    const name = asked.has('message_id')
      ? { message_id: asked.number('message_id') }
      : { request_id: asked.text('request_id') }
    const key = referenceKey(session, asked.text('message_id'), asked.text('request_id'))
    const revision = references(local).get(key)?.revision ?? 0
    // Refuses a number older than the stored one. With 2 stored, 1 gets a 409, while 2 is accepted
    // and becomes 3.
    if (asked.number('revision') < revision) throw new Refusal(referenceConflict, { http: 409 })
    const preset = fields.text('reference_preset') as ReferencePreset
    if (!weights[preset]) throw new Refusal('INVALID_REQUEST', { http: 400 })
    const strength = { audio_reference_preset: preset, ...weights[preset] }
    const reference = {
      ...name,
      revision: revision + 1,
      ...strength,
      continuation: sent.continuation,
    }
    references(local).set(key, reference)
    const document = { ...sent, ...strength, draft_reference: reference }
    const draft = session.drafts.get(sent.continuation?.draft_id ?? '')
    // Copies the strength and nothing else into the stored draft: other changes in the sent
    // document are returned to the app but saved by revise alone. Without a stored draft, the
    // strength lives on in the references.
    if (draft) draft.document = { ...draft.document, ...strength }
    return document
  }

  routes.post(`${path}/fork`, async (context) => {
    const user = requireUser(local, context)
    const session = ownSession(local, user, context.req.param('id'))
    const fields = await bodyOf(context)
    const task = findTask(local, fields.number('task_id'))
    // A missing task has no userId and fails the same comparison, so the answer doesn't tell
    // whether the task exists or belongs to someone else.
    if (task?.userId !== user.id) throw new Refusal('NOT_FOUND', { http: 404 })
    // Run through once, so a repeated request returns the same new session and doesn't make a
    // second copy.
    const fork = () => ({ session_id: forkSession(local, session, task).id })
    return answer(context, once(session, fields.text('request_id'), fork))
  })
  return routes
})

/** A choice may be changed if its turn was never sent or has failed, and nothing else was chosen since. */
function mayChooseAgain({ source }: Session, choice: SelectionChoice | undefined): boolean {
  const last = source.selection_receipt
  // An equal revision means that the source hasn't moved since the last choice. The card and the
  // original message tie the new choice to the same question, and any status besides these two
  // rules it out.
  return (
    last !== undefined &&
    last.revision === source.revision &&
    last.card_revision === choice?.card_revision &&
    last.original_message === choice.original_message &&
    ['selected', 'failed'].includes(last.status)
  )
}

/**
 * The words "message" and "turn" keep the two kinds of id apart, even if their values are equal.
 * When both are given the message wins: session s1 with message 42 gives "s1 message:42".
 */
const referenceKey = ({ id }: Session, messageId: string, requestId: string) =>
  messageId ? `${id} message:${messageId}` : `${id} turn:${requestId}`

/**
 * Reads the flat fields of the request; the select route adds the choice to them. A request that
 * names no intent counts as 'auto', and a reference without a kind as 'style'.
 */
function selectionIn(fields: Fields): Selection {
  return {
    intent: fields.text('intent', 'auto') as ContinuationIntent,
    songId: fields.number('source_song_id'),
    referenceKind: fields.text('reference_kind', 'style'),
    audioId: fields.number('source_audio_id'),
    audioCoverType: fields.text('audio_cover_type', 'upload_cover'),
    melodyId: fields.text('melody_reference_id'),
    resetsDraft: fields.flag('reset_draft'),
  }
}
