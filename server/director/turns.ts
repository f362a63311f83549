/**
 * Turns with the director: a message and its reply. A turn has an id. If the app sends the same id again, it joins the
 * running turn, gets the same reply, or starts a new attempt after a failure. A turn also goes on after the user has
 * left the page, and can't be cancelled.
 */
import type { Language } from '../agent/types'
import { languageWithin } from '../agent/language'
import { replyText } from '../agent/speak'
import { type OwnRefusal, Refusal } from '../answers'
import { areaState } from '../areaState'
import type { Fields } from '../fields'
import { guarded } from '../guard'
import { type Local, pause } from '../local'
import { takeRule } from '../rules'
import type { User } from '../world/types'
import { answer } from './answer'
import { ownWordsIn } from './appTexts'
import { cardRecord } from './cards'
import { subjectOf } from './orders'
import { addMessage, projectOf } from './projects'
import type { DirectorMessage, Project } from './records'
import type { Reply } from './road'
import { referenceOf, soundOfProject } from './sources'
import { directorTalk } from './talk/talk'
import { texts } from '../texts'

const PROJECT_REQUIRED: OwnRefusal = [
  'VIDEO_PROJECT_REQUIRED',
  texts(
    'This film is no longer there',
    '项目已不存在',
    'Diesen Film gibt es nicht mehr',
    'لم يعد هذا الفيلم موجودًا',
  ),
]

/**
 * `onEnd` carries no result. A listener reads `said` and `hasFailed` from the turn, which are set
 * before the call.
 */
export interface DirectorListener {
  onProgress(text: string, stage: string): void
  onEnd(): void
}

export interface DirectorTurn {
  id: string
  project: Project
  /** The whole reply. */
  said: string
  /**
   * True after a failure too, so success means `isOver` without `hasFailed`.
   */
  isOver: boolean
  hasFailed: boolean
  listeners: Set<DirectorListener>
}

/**
 * Holds running turns only: `takeDirectorTurn` adds them and `end` removes them. Finished ones are
 * found through the project's messages.
 */
const turns = areaState(() => new Map<string, DirectorTurn>())

/**
 * The project's id is part of the key, so the same chat id in two projects means two turns.
 */
const keyOf = ({ id }: Project, chatId: string) => `${id} ${chatId}`

const newTurn = (project: Project, id: string): DirectorTurn => ({
  id,
  project,
  said: '',
  isOver: false,
  hasFailed: false,
  listeners: new Set(),
})

/**
 * Serves both live and rebuilt replies, so both have the same format. The card is made from the
 * project as it is at the time of the call.
 */
function wireText(
  local: Local,
  project: Project,
  { text, card }: Pick<DirectorMessage, 'text' | 'card'>,
): string {
  const shown = card && cardRecord(local, project, card)
  return replyText({ prose: text, card: shown as never, questions: [] })
}

/**
 * Whatever makes the lookup throw, the app gets the same 404.
 */
function projectIn(local: Local, user: User, request: Fields): Project {
  try {
    return projectOf(local, user, request.text('video_project_id'))
  } catch {
    throw new Refusal(PROJECT_REQUIRED, { http: 404 })
  }
}

/** Finds a running turn, or rebuilds an earlier one from its stored reply. */
export function findDirectorTurn(
  local: Local,
  user: User,
  request: Fields,
): DirectorTurn | undefined {
  const project = projectIn(local, user, request)
  const id = request.text('chat_id')
  const running = turns(local).get(keyOf(project, id))
  if (running) return running
  // The user's message has the same turn id, so the role must be checked as well.
  const reply = project.messages.find((one) => one.turnId === id && one.role === 'assistant')
  // Without a stored reply the result is undefined, which lets `takeDirectorTurn` start a new
  // attempt.
  return reply && { ...newTurn(project, id), said: wireText(local, project, reply), isOver: true }
}

export function takeDirectorTurn(local: Local, user: User, request: Fields): DirectorTurn {
  const known = findDirectorTurn(local, user, request)
  if (known) return known
  const project = projectIn(local, user, request)
  const turn = newTurn(project, request.text('chat_id'))
  // Registered before the work starts, so that a repeated request joins this turn and doesn't
  // start a second one.
  turns(local).set(keyOf(project, turn.id), turn)
  const text = request.text('message')
  const isAsked = project.messages.some(({ turnId }) => turnId === turn.id)
  // After a failed attempt the user's message is already stored, and a retry must not add it
  // twice.
  if (!isAsked) {
    const lists = ['image_url', 'video_url', 'audio_url'] as const
    const extras = Object.fromEntries(lists.map((list) => [list, request.list(list)]))
    addMessage(local, project, { turnId: turn.id, role: 'user', text, extras })
    project.title ||=
      titleFrom(subjectOf(ownWordsIn(text).text, languageWithin(text, project.language))) ||
      referenceOf(local, project)?.name ||
      ''
  }
  // Not awaited: the caller gets the turn while it is still running and follows it through
  // `listeners`. The last callback ends the turn as failed.
  guarded(
    local,
    'A turn with the director',
    () => run(local, turn, text, request),
    () => end(local, turn, true),
  )
  return turn
}

const TITLE_LENGTH = 24
/**
 * `Array.from` splits by code points, so the cut at 24 can't halve an emoji's surrogate pair, as a
 * plain `slice` on the string could.
 */
const titleFrom = (words: string) => Array.from(words).slice(0, TITLE_LENGTH).join('')
const THINKING_MS = 900

/** The language to answer in. Buttons don't change it, except at the start of the conversation. */
function languageIn(text: string, { language, messages }: Project, isButton: boolean): Language {
  // The user's message is stored before this runs, so the first turn sees a length of 1, not 0.
  const isFirst = messages.length < 2
  return isButton && !isFirst ? language : languageWithin(text, isFirst ? undefined : language)
}

/**
 * The intent is checked first, so work on a picture is announced as such at any step.
 */
function thinkingOf(project: Project, intent: string): 'idea' | 'picture' | 'plan' | 'reference' {
  if (intent === 'analyze_asset' || intent === 'complete_input') return 'picture'
  if (project.step !== 'sources') return 'plan'
  return project.sources.referenceId ? 'reference' : 'idea'
}

/** Turns run one after the other, so that each sees the changes of the last. */
async function run(local: Local, turn: DirectorTurn, text: string, request: Fields) {
  const { project } = turn
  const { world } = local
  // Collected before the first `await`, so turns that arrive during the wait aren't included. Two
  // turns that waited for each other would never end.
  const before = [...turns(local).values()].filter(
    (other) => other !== turn && other.project === project && !other.isOver,
  )
  // Even with an empty list this gives way once, so a caller that adds its listener right after
  // receiving the turn still hears the progress below.
  await Promise.all(before.map(ended))
  const payload = request.record('ext').record('payload')
  const command = payload.has('video_action') ? payload.record('video_action') : undefined
  const intent = command?.text('intent') ?? ''
  project.language = languageIn(text, project, command !== undefined)
  const thinking = thinkingOf(project, intent)
  const tell = directorTalk(project.language).thinking[thinking]
  for (const listener of turn.listeners) listener.onProgress(tell, thinking)
  await Promise.all([
    pause(local, THINKING_MS),
    referenceOf(local, project)?.reading,
    soundOfProject(local, project)?.reading,
  ])
  // If the world was replaced during the waits, the turn fails here, before `answer` can touch a
  // project of the old one.
  if (local.world !== world) return end(local, turn, true)
  const number = project.messages.filter(({ role }) => role === 'user').length
  if (takeRule(local, 'JOB', `/${project.id}/turn/${number}`)) throw new Error('by a rule')
  const own = ownWordsIn(text)
  const desk = { local, project, turnId: turn.id }
  const reply: Reply = answer(desk, own.text, command, own.about)
  // The order matters: the reply is stored and `said` is set before `end` takes the turn out of
  // the map and calls the listeners, which read `said`.
  addMessage(local, project, { turnId: turn.id, role: 'assistant', ...reply })
  turn.said = wireText(local, project, reply)
  end(local, turn)
}

function end(local: Local, turn: DirectorTurn, hasFailed = false): void {
  turn.isOver = true
  turn.hasFailed = hasFailed
  // From here on, a repeated id is looked up in the messages: a success is rebuilt, and a failure
  // starts again.
  turns(local).delete(keyOf(turn.project, turn.id))
  for (const listener of turn.listeners) listener.onEnd()
}

export const ended = (turn: DirectorTurn): Promise<void> =>
  new Promise((resolve) => {
    // `end` notifies listeners once, so one added afterwards would wait forever. Failed turns
    // resolve as well, so a failure doesn't block the next turn.
    if (turn.isOver) resolve()
    else turn.listeners.add({ onProgress() {}, onEnd: resolve })
  })
