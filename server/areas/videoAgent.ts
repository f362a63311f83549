/** The video director's endpoints: conversations about films, their sources, and uploaded material. */
import { type Context, Hono, type MiddlewareHandler } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { accessRecord } from '../director/access'
import { demoFilms } from '../director/demo'
import { materialRecord, materialsOf, ownMaterial, registerMaterial } from '../director/materials'
import { presetRecord, presets } from '../director/presets'
import {
  newProject,
  projectBehind,
  projectOf,
  projectOfSession,
  projects,
  unfinishedFilmOf,
} from '../director/projects'
import type { Project } from '../director/records'
import { bindMaterial, changeSources, takeSong } from '../director/sources'
import { requestRecord } from '../director/requests'
import { messageRecord, projectRecord, sessionRecord } from '../director/views'
import { editWorkspace, workspaceRecord } from '../director/workspace'
import { bodyOf, type Fields, mapPage, pageOf, queryOf } from '../fields'
import { type Local, requireUser } from '../local'
import type { User } from '../world/types'
import { matches } from '../world/views'

/**
 * Counted in code points by the rename route below, so an emoji made of a surrogate pair counts as
 * one character, not two.
 */
const LONGEST_TITLE = 60

/**
 * Lists the user's own undeleted projects. The view 'works' takes those with at least one film,
 * and any other view those with at least one message, so a project with both is in both lists and
 * one with neither is in none. Pinned projects come first; activeAt decides only between two that
 * are both pinned or both unpinned, the latest first.
 */
function sessionsOf(local: Local, user: User, query: Fields): Project[] {
  const isWorks = query.text('view') === 'works'
  return [...projects(local).all.values()]
    .filter(
      (project) =>
        project.userId === user.id &&
        !project.isDeleted &&
        (isWorks ? project.films.length > 0 : project.messages.length > 0) &&
        matches(query, project.title),
    )
    .toSorted((a, b) => Number(b.isPinned) - Number(a.isPinned) || b.activeAt - a.activeAt)
}

/**
 * Returns one page of a conversation, counted back from before_id, in the order in which the
 * messages are stored. With the ids 1 to 50, before_id 41 and limit 30, it returns 11 to 40.
 * Without before_id the page ends with the last message.
 */
function messagesOf({ messages }: Project, query: Fields) {
  const before = query.number('before_id', Number.MAX_SAFE_INTEGER)
  // The lower bound matters: slice(-0) is slice(0), so a limit of 0 would return all messages
  // instead of none. Here 0 becomes 1, and 500 becomes 100.
  const limit = Math.min(100, Math.max(1, query.number('limit', 30)))
  return messages.filter(({ id }) => id < before).slice(-limit)
}

/** Returns the conversation's project, or the one that was begun in the same chat. Creates it if there is none yet. */
function openProject(local: Local, user: User, fields: Fields): Project {
  const sessionId = fields.text('session_id')
  if (!sessionId) throw new Refusal('INVALID_REQUEST', { http: 400 })
  // A session id that is already known wins over everything else in the body, so repeating the
  // request neither creates a second project nor changes the sources of the first.
  if (projectBehind(local, sessionId)) return projectOfSession(local, user, sessionId)
  const chatId = fields.text('source_session_id')
  const isOfSong = fields.has('source_song_id')
  // Only a request without a song may join the film begun in the chat. The mere presence of
  // source_song_id is enough for a project of its own, even if the song turns out to be unusable
  // below.
  const begun = chatId && !isOfSong ? unfinishedFilmOf(local, user, chatId) : undefined
  if (begun) {
    begun.otherSessions.add(sessionId)
    return begun
  }
  const project = newProject(local, user, { sessionId })
  project.sources.sessionId = chatId || undefined
  const song = local.world.songs.get(fields.number('source_song_id'))
  // An unknown, deleted or foreign song is passed over without a refusal: the project is still
  // created, just without it.
  if (song?.userId === user.id && !song.deletedAt) takeSong(local, project, song)
  return project
}

/** Makes the demo account's films on the first visit, so that the server's start needn't wait for them. */
const showDemo =
  (local: Local): MiddlewareHandler =>
  (_context, next) => {
    // Called on each request to the routes that use it, before their handler looks for projects.
    // Telling the first visit from later ones is left to demoFilms.
    demoFilms(local)
    return next()
  }

/**
 * These routes address a project by the id of its conversation, while projectRoutes takes the
 * project's own id. Both find it through a helper that requires the user first.
 */
function sessionRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.use('*', showDemo(local))
  const session = (context: Context) =>
    projectOfSession(local, requireUser(local, context), context.req.param('id') ?? '')

  routes.get('/', (context) => {
    const query = queryOf(context)
    const found = sessionsOf(local, requireUser(local, context), query)
    // The page is cut before the mapping, so records are built only for the projects on it.
    return answer(context, mapPage(pageOf(found, query), sessionRecord))
  })
  routes.get('/:id', (context) => answer(context, sessionRecord(session(context))))
  routes.get('/:id/messages', (context) => {
    const project = session(context)
    const messages = messagesOf(project, queryOf(context))
    return answer(context, {
      messages: messages.map((message) => messageRecord(local, project, message)),
    })
  })
  routes.put('/:id/rename', async (context) => {
    const project = session(context)
    const title = (await bodyOf(context)).text('title')
    // Both checks come before the assignment, so a refused title leaves the old one in place.
    // Sixty emoji pass, although their length in UTF-16 units can be 120.
    if (!title || Array.from(title).length > LONGEST_TITLE) {
      throw new Refusal('INVALID_REQUEST', { http: 400 })
    }
    project.title = title
    return answer(context, sessionRecord(project))
  })
  routes.put('/:id/pin', (context) => {
    const project = session(context)
    // Flips the state instead of taking it from the body, so a second call undoes the first.
    project.isPinned = !project.isPinned
    return answer(context, sessionRecord(project))
  })
  routes.delete('/:id', (context) => {
    // Only sets the flag that sessionsOf filters by. The project stays in the map with its
    // messages and films.
    session(context).isDeleted = true
    return answer(context)
  })
  return routes
}

function projectRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.use('*', showDemo(local))
  const project = (context: Context) =>
    projectOf(local, requireUser(local, context), context.req.param('id') ?? '')

  routes.post('/', async (context) => {
    const user = requireUser(local, context)
    // The body is read before openProject starts. That function never awaits, so no other request
    // can come between its search for a project and the creation of one.
    return answer(context, projectRecord(local, openProject(local, user, await bodyOf(context))))
  })
  routes.get('/:id', (context) => {
    const found = project(context)
    // Reading a project also marks its films as seen. With two films this stores 2; when a third
    // is added, the count is behind until the next GET.
    found.seenFilms = found.films.length
    return answer(context, projectRecord(local, found))
  })
  routes.patch('/:id', async (context) => {
    const user = requireUser(local, context)
    const found = project(context)
    changeSources(local, found, user, await bodyOf(context))
    return answer(context, projectRecord(local, found))
  })
  routes.get('/:id/workspace', (context) =>
    answer(context, workspaceRecord(local, project(context))),
  )
  routes.post('/:id/edits', async (context) =>
    answer(context, editWorkspace(local, project(context), await bodyOf(context))),
  )
  routes.post('/:id/assets', async (context) => {
    const user = requireUser(local, context)
    const found = project(context)
    bindMaterial(local, found, user, await bodyOf(context))
    // Has to be read after bindMaterial, so that the answer shows the request as binding left it.
    // If the project has none, input_request is undefined.
    const { request } = found
    return answer(context, {
      input_request: request ? requestRecord(local, found, request) : undefined,
    })
  })
  return routes
}

function assetRoutes(local: Local): Hono {
  const routes = new Hono()
  routes.get('/', (context) => {
    const query = queryOf(context)
    const found = materialsOf(local, requireUser(local, context), query.text('asset_kind'))
    return answer(context, mapPage(pageOf(found, query), materialRecord))
  })
  routes.post('/', async (context) => {
    const user = requireUser(local, context)
    return answer(
      context,
      materialRecord(await registerMaterial(local, user, await bodyOf(context))),
    )
  })
  // Only marks the material as deleted: films that use it keep it.
  routes.delete('/:id', (context) => {
    ownMaterial(local, requireUser(local, context), context.req.param('id')).isDeleted = true
    return answer(context)
  })
  return routes
}

export default area(`${API}/video-agent`, (local) => {
  const routes = new Hono()
  routes.get('/access', (context) => {
    // Called just for its check: the user it returns isn't needed, because the answer depends on
    // client_type alone.
    requireUser(local, context)
    return answer(context, accessRecord(queryOf(context).text('client_type')))
  })
  routes.get('/reference-presets', (context) => {
    requireUser(local, context)
    return answer(context, presets.slice(0, queryOf(context).number('limit', 30)).map(presetRecord))
  })
  routes.route('/sessions', sessionRoutes(local))
  routes.route('/projects', projectRoutes(local))
  routes.route('/assets', assetRoutes(local))
  return routes
})
