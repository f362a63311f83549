/**
 * What the profile asks of the video director, which has no server of its own here yet: its sessions show
 * once a rule allows `video-agent/access`.
 */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf, pageOf, queryOf } from '../fields'
import { requireUser, type Local } from '../local'
import { demoAccount } from '../seed/people'
import type { User } from '../world/types'
import { matches, serverTime } from '../world/views'
import { personNamed } from '../world/world'

/**
 * Serves the `/video-agent` routes from a list of two demo sessions in area state. The session
 * routes need a signed-in user and go through `own`, which keeps that user's sessions only. Those
 * with an id use `find` on top of it, so another user's session gives the same 404 as an unknown
 * id. Rename and pin change the stored object in place, so the next listing shows the result.
 */
const HOUR = 3_600_000

interface VideoSession {
  id: string
  userId: number
  title: string
  isPinned: boolean
  activeAt: number
  status: 'generating' | 'completed'
  coverUrl?: string
}

/**
 * Both sessions belong to the demo person. The `!` relies on that person having at least one song
 * in the world; without one, building the list throws.
 */
const videoSessions = areaState((world): VideoSession[] => {
  const { id: userId } = personNamed(world, demoAccount.person)
  const cover = [...world.songs.values()].find((song) => song.userId === userId)!.coverUrl
  // Ages count back from the start of the world, so `at(3)` is 10,800,000 ms before it.
  const at = (hours: number) => world.startedAt - hours * HOUR
  return [
    {
      id: 'film-roof',
      userId,
      title: 'The roof, filmed',
      isPinned: false,
      activeAt: at(3),
      status: 'completed',
      coverUrl: cover,
    },
    {
      id: 'film-snow',
      userId,
      title: 'Snow, one take',
      isPinned: false,
      activeAt: at(30),
      status: 'generating',
    },
  ]
})

/**
 * A session without a cover, such as `film-snow`, gets `final_video: null`. Otherwise one address
 * fills all three picture fields.
 */
const videoRecord = (session: VideoSession) => ({
  session_id: session.id,
  project_id: `${session.id}-project`,
  title: session.title,
  is_pinned: session.isPinned,
  last_active_at: serverTime(session.activeAt),
  status: session.status,
  final_video: session.coverUrl
    ? { cover_url: session.coverUrl, thumb_url: session.coverUrl, poster_url: session.coverUrl }
    : null,
})

function videoRoutes(local: Local): Hono {
  const routes = new Hono()

  // Pinned sessions come first: if only `b` is pinned, 1 - 0 is positive and `b` moves ahead. When
  // both are equal the 0 lets `||` go on to the latest activity.
  const own = (user: User) =>
    videoSessions(local)
      .filter((session) => session.userId === user.id)
      .toSorted((a, b) => Number(b.isPinned) - Number(a.isPinned) || b.activeAt - a.activeAt)
  const find = (user: User, id: string): VideoSession => {
    const session = own(user).find((candidate) => candidate.id === id)
    if (!session) throw new Refusal('NOT_FOUND', { status: 404 })
    return session
  }

  routes.get('/access', (context) => answer(context, { allowed: false }))
  routes.get('/sessions', (context) => {
    const query = queryOf(context)
    // The view `works` keeps only sessions with a cover; any other value lets them all through.
    const found = own(requireUser(local, context)).filter(
      ({ title, coverUrl }) =>
        matches(query, title) && (query.text('view') !== 'works' || coverUrl !== undefined),
    )
    return answer(context, pageOf(found.map(videoRecord), query))
  })
  routes.put('/sessions/:id/rename', async (context) => {
    const session = find(requireUser(local, context), context.req.param('id'))
    // An empty title is falsy, so the session keeps the one it has.
    session.title = (await bodyOf(context)).text('title') || session.title
    return answer(context, videoRecord(session))
  })
  routes.put('/sessions/:id/pin', (context) => {
    const session = find(requireUser(local, context), context.req.param('id'))
    // The request carries no wanted state: sending it twice puts the pin back as it was.
    session.isPinned = !session.isPinned
    return answer(context, videoRecord(session))
  })
  routes.delete('/sessions/:id', (context) => {
    const sessions = videoSessions(local)
    const session = find(requireUser(local, context), context.req.param('id'))
    // `own` returns a new array, so the index has to come from the stored list. `find` has thrown
    // by now if there is no such session, so `indexOf` can't give -1 here, which would remove the
    // last entry.
    sessions.splice(sessions.indexOf(session), 1)
    return answer(context)
  })
  return routes
}

export default area(API, (local) => {
  const routes = new Hono()
  routes.route('/video-agent', videoRoutes(local))
  return routes
})
