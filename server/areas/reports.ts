/** Complaints about songs, people and comments. */
import { Hono, type Context } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { areaState } from '../areaState'
import { bodyOf } from '../fields'
import { requireUser } from '../local'

interface Complaint {
  by: number
  about: 'songs' | 'users' | 'comments'
  id: number
  reason: string
  at: number
}

export const complaints = areaState((): Complaint[] => [])

export default area(API, (local) => {
  const routes = new Hono()

  // Returns a handler for one kind of target, so that the three routes share their checks and the
  // list of complaints.
  const note = (about: Complaint['about']) => async (context: Context) => {
    const by = requireUser(local, context).id
    const id = Number(context.req.param('id'))
    if (!local.world[about].has(id)) throw new Refusal('NOT_FOUND', { status: 404 })
    const reason = (await bodyOf(context)).text('reason')
    // The same user, target and reason are stored once, and the repeat still gets a normal answer.
    // A different reason counts as a new complaint.
    const known = complaints(local).some(
      (one) => one.by === by && one.about === about && one.id === id && one.reason === reason,
    )
    if (!known) complaints(local).push({ by, about, id, reason, at: local.now() })
    return answer(context)
  }
  // Each name serves as the path segment and as the name of the collection in `local.world`, so
  // the two must stay equal.
  for (const about of ['songs', 'users', 'comments'] as const) {
    routes.post(`/${about}/:id{\\d+}/report`, note(about))
  }
  return routes
})
