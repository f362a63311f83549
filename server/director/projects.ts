/** All film projects, with the checks of owner and revision. */
import { randomUUID } from 'node:crypto'
import { type OwnRefusal, Refusal } from '../answers'
import { areaState } from '../areaState'
import type { Fields } from '../fields'
import type { Local } from '../local'
import type { User } from '../world/types'
import { newPlan } from './plan'
import { stageOf } from './state'
import type { DirectorMessage, Project } from './records'
import { texts } from '../texts'

/**
 * Keeps the projects in one map per area state and guards access to them. Requests find a project
 * by its id or session through owned, which checks deletion and owner. Decisions then pass
 * checkRevision before they change anything, and touch afterwards makes the revision they were
 * based on outdated. Projects are changed in place, so nothing has to be written back to the map.
 */
const CHANGED: OwnRefusal = [
  'VIDEO_PROJECT_CHANGED',
  texts(
    'This film has changed meanwhile. Please look at it and choose again',
    '项目已更新，请查看最新内容后重试',
    'Dieser Film hat sich inzwischen geändert. Sieh ihn dir an und wähle noch einmal',
    'تغيّر هذا الفيلم في هذه الأثناء. شاهده واختر مجددًا',
  ),
]

/**
 * Message ids come from one counter for all projects, so they are unique across films and rise in
 * order of creation.
 */
export const projects = areaState(() => ({
  all: new Map<string, Project>(),
  nextMessageId: 700_001,
}))

/**
 * A random UUID without its hyphens: 32 hexadecimal digits. Materials take their ids from here
 * too.
 */
export const newKey = (): string => randomUUID().replaceAll('-', '')

/**
 * The given facts are spread last and so override the defaults. Collections are created anew on
 * each call, because projects sharing them would see each other's changes.
 */
export function newProject(
  local: Local,
  user: User,
  facts: Pick<Project, 'sessionId'> & Partial<Project>,
): Project {
  const project: Project = {
    id: newKey(),
    userId: user.id,
    title: '',
    isPinned: false,
    isDeleted: false,
    activeAt: local.now(),
    revision: 1,
    step: 'sources',
    language: 'en',
    sources: { clip: {} },
    parts: [],
    plan: newPlan(),
    drawing: [],
    filming: [],
    segments: new Map(),
    films: [],
    seenFilms: 0,
    otherSessions: new Set(),
    feedback: [],
    messages: [],
    edits: new Map(),
    ...facts,
  }
  projects(local).all.set(project.id, project)
  return project
}

/** Refuses projects that are deleted or belong to somebody else. */
function owned(project: Project | undefined, user: User): Project {
  // Deletion is checked before the owner, so a deleted project gives 404 to everybody, while a
  // living one gives 403 to other users.
  if (!project || project.isDeleted) throw new Refusal('NOT_FOUND', { http: 404 })
  if (project.userId !== user.id) throw new Refusal('NOT_ALLOWED', { http: 403 })
  return project
}

export const projectOf = (local: Local, user: User, id: string): Project =>
  owned(projects(local).all.get(id), user)

/**
 * Also finds a film by conversations that were begun for it later. It checks neither owner nor
 * deletion, which projectOfSession adds.
 */
export const projectBehind = (local: Local, sessionId: string): Project | undefined =>
  [...projects(local).all.values()].find(
    (project) => project.sessionId === sessionId || project.otherSessions.has(sessionId),
  )

/** The latest film that the user began in this chat, if it isn't finished or its end hasn't been seen. */
export const unfinishedFilmOf = (local: Local, user: User, chatId: string): Project | undefined =>
  [...projects(local).all.values()].findLast(
    (project) =>
      project.userId === user.id &&
      !project.isDeleted &&
      project.sources.sessionId === chatId &&
      (stageOf(project) !== 'completed' || project.films.length > project.seenFilms),
  )

export const projectOfSession = (local: Local, user: User, sessionId: string): Project =>
  owned(projectBehind(local, sessionId), user)

/** Refuses decisions by users who haven't seen the latest changes. */
export function checkRevision({ revision }: Project, fields: Fields): void {
  // The current revision is the fallback, so a request that states none passes.
  if (fields.number('expected_revision', revision) !== revision) {
    throw new Refusal(CHANGED, { http: 409 })
  }
}

/** Begins a new revision, which disables earlier buttons. */
export function touch(local: Local, project: Project): void {
  // A button made at revision 4 fails once this has raised the project to 5, because checkRevision
  // then answers 409.
  project.revision += 1
  project.activeAt = local.now()
}

export function addMessage(
  local: Local,
  project: Project,
  message: Omit<DirectorMessage, 'id'>,
): DirectorMessage {
  const stored = { id: projects(local).nextMessageId++, ...message }
  project.messages.push(stored)
  // Only the time of activity changes here. Raising the revision as well would disable the buttons
  // of earlier cards with every new message.
  project.activeAt = local.now()
  return stored
}
