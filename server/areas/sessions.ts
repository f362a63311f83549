/** A user's conversations: their list, their messages, and whether the user can continue them. */
import { Hono } from 'hono'
import { answer, Refusal } from '../answers'
import { API, area } from '../area'
import { messagePage } from '../chat/history'
import { demoConversations } from '../chat/seed'
import { conversations, ownSession, type Session } from '../chat/sessions'
import { bodyOf, mapPage, pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import { serverTime } from '../world/views'
import { texts } from '../texts'

/**
 * The caller chooses `copyId`; the type and the page stay the same for each use.
 */
export const membershipAction = (copyId: string) => ({
  type: 'membership',
  url: '/pages/features/membership',
  copy_id: copyId,
})

const noCreditsLeft = texts(
  'Your credits are used up',
  '积分已用完，补充后继续创作',
  'Deine Credits sind aufgebraucht',
  'نفدت أرصدتك',
)

export default area(API, (local) => {
  const routes = new Hono()
  // Calls `demoConversations` before a handler reads any session, so handlers should get their
  // user here and not from `requireUser` directly. Without a signed-in user, `requireUser` comes
  // first and nothing else runs.
  const signedIn = (context: Parameters<typeof requireUser>[1]) => {
    const user = requireUser(local, context)
    demoConversations(local)
    return user
  }

  routes.post('/sessions/pre-check', async (context) => {
    const user = signedIn(context)
    // One credit is enough. Having none is no refusal: the request succeeds with `allowed: false`
    // and an action that leads to the membership page.
    if (user.credit > 0) return answer(context, { allowed: true, protocol: 'websocket' })
    const upgrade_action = {
      ...membershipAction('generation_credit_known_v1'),
      toast_text: noCreditsLeft,
    }
    return answer(context, { allowed: false, reason: noCreditsLeft, upgrade_action })
  })

  const summary = ({ id, title, lastActiveAt, isPinned }: Session) => ({
    session_id: id,
    title,
    last_active_at: serverTime(lastActiveAt),
    is_pinned: isPinned,
  })
  routes.get('/sessions', (context) => {
    const user = signedIn(context)
    const query = queryOf(context)
    // Without a keyword, `includes` is true for any title, so the whole list remains.
    const keyword = query.text('keyword').toLowerCase()
    // Leaves out deleted conversations and those without messages. Pinned ones come first: if only
    // `b` is pinned, 1 - 0 = 1 puts it ahead. If both or neither are pinned, the difference is 0
    // and the latest activity decides.
    const own = [...conversations(local).sessions.values()]
      .filter((session) => session.userId === user.id && !session.deletedAt)
      .filter(({ messages, title }) => messages.length > 0 && title.toLowerCase().includes(keyword))
      .toSorted(
        (a, b) => Number(b.isPinned) - Number(a.isPinned) || b.lastActiveAt - a.lastActiveAt,
      )
    return answer(context, mapPage(pageOf(own, query), summary))
  })

  // Shared by the routes that change a conversation, so that each goes through `ownSession` with
  // the signed-in user.
  const sessionOf = (context: Parameters<typeof requireUser>[1]) =>
    ownSession(local, signedIn(context), context.req.param('id') ?? '')

  routes.get('/sessions/:id/availability', (context) => {
    const user = signedIn(context)
    const session = conversations(local).sessions.get(context.req.param('id'))
    // An unknown id gives undefined, which never equals the user’s id, so `deletedAt` is read only
    // on a session that exists. Unknown, deleted and other people’s conversations all answer
    // false.
    const available = session?.userId === user.id && !session.deletedAt
    return answer(context, { available })
  })
  routes.get('/sessions/:id/messages', (context) => {
    const user = signedIn(context)
    return answer(context, messagePage(local, user, context.req.param('id'), queryOf(context)))
  })
  routes.delete('/sessions/:id', (context) => {
    // Only marks the session, which stays in the map. Code that reads the map directly must check
    // `deletedAt`, as the list and the availability route do.
    sessionOf(context).deletedAt = local.now()
    return answer(context)
  })
  routes.put('/sessions/:id/rename', async (context) => {
    const session = sessionOf(context)
    const title = (await bodyOf(context)).text('title')
    // `Array.from` counts code points, so an emoji such as 😀 counts as one character, although its
    // `length` is 2. A title of exactly 30 passes.
    if (!title || Array.from(title).length > 30) {
      throw new Refusal('INVALID_REQUEST', { http: 400 })
    }
    session.title = title
    return answer(context, summary(session))
  })
  routes.put('/sessions/:id/pin', (context) => {
    const session = sessionOf(context)
    // The request carries no wanted state: sending it twice restores the old one, so the app must
    // rely on the answer.
    session.isPinned = !session.isPinned
    return answer(context, { is_pinned: session.isPinned })
  })
  return routes
})
