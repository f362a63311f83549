/** Songs in the making: a confirmed draft becomes a task, and the task makes two songs. */
import type { ChatExtension, LyricsDraft } from '@/utils/chat/types'
import { areaState } from '../areaState'
import { guarded, later } from '../guard'
import type { Local } from '../local'
import { takeRule } from '../rules'
import { texts } from '../texts'
import { type CreditCharge, musicGeneration, refundCredits, spendCredits } from '../world/credits'
import { rewardInviter } from '../world/invitations'
import { notify } from '../world/notifications'
import { countAction } from '../world/tasks'
import type { Song, User } from '../world/types'
import { newId } from '../world/world'
import { makeSongs } from './newSongs'
import { addMessage, conversations, type Session } from './sessions'

/** The states of a task, and when each ends. */
const steps = [
  { status: 'queue', until: 2000 },
  { status: 'pending', until: 4000 },
  { status: 'processing', until: 8000 },
  { status: 'streaming', until: 12_000 },
] as const
/**
 * Equal to the end of `processing`, so the songs exist by the time a task is reported as
 * `streaming`. Like the other times here, it is scaled by `local.pace`.
 */
const SONGS_AFTER = 8000
/** The user is notified after this time, unless the app has learned the result by then. */
const TOLD_AFTER = 18_000

/**
 * A task is open while `songs` is empty and `hasFailed` is false. `deliver` then settles it one
 * way or the other.
 */
export interface Task {
  id: number
  userId: number
  sessionId: string
  /** The app's id for the order. A repeated order has the same one. */
  presentationId: string
  acceptedAt: number
  draft: LyricsDraft
  prompt: string
  isInstrumental: boolean
  /**
   * The number of the task's first song among all takes of the conversation, starting at 1.
   */
  firstVersion: number
  /**
   * Kept so that a failure can give back what was taken.
   */
  charge: CreditCharge
  songs: Song[]
  hasFailed: boolean
  /** The app has asked and learned the result. */
  isEndKnown?: true
}

const tasks = areaState(() => new Map<number, Task>())

export const findTask = (local: Local, id: number) => tasks(local).get(id)

/**
 * Includes the tasks of the conversation that this one directly continues, so that their takes
 * count too.
 */
export function tasksOf(local: Local, { id, parentId }: Session): Task[] {
  return [...tasks(local).values()].filter(
    ({ sessionId }) => sessionId === id || (parentId !== undefined && sessionId === parentId),
  )
}

/**
 * An empty id finds nothing. Without this check it would match the tasks from `keepTask`, which
 * all store an empty one.
 */
export const taskPresentedAs = (local: Local, userId: number, presentationId: string) =>
  presentationId
    ? [...tasks(local).values()].find(
        (task) => task.userId === userId && task.presentationId === presentationId,
      )
    : undefined

export interface TaskOrder {
  session: Session
  user: User
  draft: LyricsDraft
  presentationId: string
  cost: number
  isInstrumental?: boolean
}

/** Creates a task, and takes the credits for it. They are refunded if no songs are made. */
export function acceptTask(local: Local, order: TaskOrder): Task {
  const { session, user, draft, presentationId, cost } = order
  // Comes before the task is stored, so an error while taking credits leaves no task behind.
  const charge = spendCredits(user, { amount: cost, at: local.now() })
  // A task without songs, whether open or failed, counts as two, so that its numbers aren't given
  // out again. After one open task and one with three songs, the sum is 5 and the next version is
  // 6.
  const takes = tasksOf(local, session).reduce(
    (sum, { songs }) => sum + Math.max(2, songs.length),
    0,
  )
  const task: Task = {
    id: newId(local.world),
    userId: user.id,
    sessionId: session.id,
    presentationId,
    acceptedAt: local.now(),
    draft,
    prompt: session.memory.idea?.told ?? session.title,
    isInstrumental: order.isInstrumental ?? false,
    firstVersion: takes + 1,
    charge,
    songs: [],
    hasFailed: false,
  }
  tasks(local).set(task.id, task)
  // At pace 0 the songs are made before this function returns. Otherwise a timer makes them,
  // unless `statusOf` gets there first.
  if (local.pace > 0) {
    later(local, 'A song', SONGS_AFTER * local.pace, () => deliver(local, task))
  } else deliver(local, task)
  later(local, 'News of a song', TOLD_AFTER * local.pace, () => tellMaker(local, task))
  return task
}

const songReady = texts(
  '“{0}” is ready. Come and listen.',
  '《{0}》已完成，来听听吧。',
  '„{0}“ ist fertig. Komm und hör es dir an.',
  '«{0}» جاهزة. تعال واستمع.',
)
const songFailed = texts(
  '“{0}” couldn’t be recorded. Your credits are back.',
  '《{0}》生成失败，积分已退回。',
  '„{0}“ ließ sich nicht aufnehmen. Deine Credits sind zurück.',
  'تعذّر تسجيل «{0}». عادت أرصدتك.',
)

/**
 * Runs for failed tasks too, and picks the text by the result. Does nothing if the user no longer
 * exists or `statusOf` has already reported the end.
 */
function tellMaker(local: Local, { userId, sessionId, draft, ...task }: Task): void {
  const to = local.world.users.get(userId)
  if (!to || task.isEndKnown) return
  const title = draft.title || task.songs[0]?.title || 'QOVA'
  const url = `/pages/chat/chatdetail?id=${encodeURIComponent(sessionId)}`
  const text = (task.hasFailed ? songFailed : songReady).with(title)
  notify(local, { to, kind: 'notice', notice: { text, url } })
}

/** Stores a finished task for songs that already exist. */
export function keepTask(local: Local, session: Session, draft: LyricsDraft, songs: Song[]): Task {
  const user = local.world.users.get(session.userId)!
  // The songs are there from the start, so `deliver` leaves this task alone. It starts at the
  // first song's creation, which makes old songs count as completed, and its charge is empty
  // because nothing was paid.
  const task: Task = {
    id: newId(local.world),
    userId: user.id,
    sessionId: session.id,
    presentationId: '',
    acceptedAt: songs[0]?.createdAt ?? 0,
    draft,
    prompt: session.title,
    isInstrumental: false,
    firstVersion: 1,
    charge: { user, taken: [], action: '', text: musicGeneration, isRefunded: false },
    songs,
    hasFailed: false,
  }
  tasks(local).set(task.id, task)
  return task
}

/**
 * Both the timer and `statusOf` call this. The first line makes a second call harmless: no new
 * songs, refund or counts.
 */
function deliver(local: Local, task: Task): void {
  if (task.songs.length > 0 || task.hasFailed) return
  const fail = () => {
    task.hasFailed = true
    refundCredits(task.charge, local.now())
    freeDraft(local, task)
  }
  if (takeRule(local, 'JOB', `/music/${task.id}`)) return fail()
  // `fail` also runs if making the songs throws. The check below then keeps a failed task from
  // adding songs or earning rewards.
  guarded(local, 'Making a song', () => (task.songs = makeSongs(local, task)), fail)
  if (task.hasFailed) return
  const maker = local.world.users.get(task.userId)
  // Publishing is counted for each public song, but creation only once for the task.
  for (const song of task.songs) {
    local.world.songs.set(song.id, song)
    if (song.isPublic) countAction(local, maker, 'song_published')
  }
  rewardInviter(local, task.userId)
  countAction(local, maker, 'song_created')
}

/** Releases a failed task's draft, so that songs can be ordered from it again. */
function freeDraft(local: Local, { id, sessionId }: Task): void {
  const drafts = conversations(local).sessions.get(sessionId)?.drafts.values() ?? []
  for (const draft of drafts) {
    if (draft.taskId !== id) continue
    // Drops the task's id from the continuation and keeps its other fields. The document is
    // replaced by a copy, so whoever still holds the old one sees no change.
    const { accepted_task_id: _failed, ...continuation } = { ...draft.document.continuation }
    draft.document = { ...draft.document, continuation }
    draft.taskId = undefined
  }
}

/** Returns the task's status. Makes the songs first, if they are due. */
export function statusOf(local: Local, task: Task): string {
  // Converts the time passed to the scale of `steps`: at pace 0.5, 4000 ms count as 8000. At pace
  // 0 the tiny divisor turns any time passed into Infinity, beyond the last step, and avoids NaN
  // when none has passed.
  const age = (local.now() - task.acceptedAt) / (local.pace || Number.MIN_VALUE)
  if (age >= SONGS_AFTER) deliver(local, task)
  // Picks the first step that hasn't ended: age 5000 gives `processing`, and 12000 gives none, so
  // the task is over. A failed task skips the steps.
  const step = task.hasFailed ? undefined : steps.find(({ until }) => age < until)
  if (step) return step.status
  // Only reached with a final result, and stops the later notification.
  task.isEndKnown = true
  return task.hasFailed ? 'failed' : 'completed'
}

/** Adds the user's confirmation and the task's card to the conversation. */
export function tellTask(
  local: Local,
  session: Session,
  task: Task,
  confirmation: { content?: string; ext?: ChatExtension; requestId: string },
): void {
  const { content = '', ext, requestId } = confirmation
  addMessage(local, session, { role: 'user', content, requestId, ext })
  const { title, styles, tags } = task.draft
  // The stored card stays at `queue`. The current status comes from `statusOf`, by the task's id.
  const card = {
    tpl: 'music_queue',
    task_id: task.id,
    status: 'queue',
    params: { title, styles, tags },
  }
  addMessage(local, session, {
    role: 'assistant',
    content: JSON.stringify(card),
    requestId,
    taskId: task.id,
  })
}
