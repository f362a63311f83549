/** Invited friends, and the rewards for them. */
import { Hono } from 'hono'
import { answer } from '../answers'
import { API, area } from '../area'
import { mapPage, pageOf, queryOf } from '../fields'
import { requireUser } from '../local'
import { INVITATION_CREDITS, invitationsBy } from '../world/invitations'
import { serverTime, smallUser } from '../world/views'
import { globalConfig } from './config'
import { texts } from '../texts'

/**
 * Serves two reads for the signed-in user, a summary and a paged list of friends, both built from
 * what invitationsBy returns for them. Each rewarded invitation is worth INVITATION_CREDITS in
 * both, so the points over all pages add up to the summary's total. The exchange rate from credits
 * to songs comes from the shared config, and the handlers here only read state.
 */
const { credit_per_creation, songs_per_creation } = globalConfig.invite_registration_rewards

const firstSongDone = texts(
  'First song done',
  '已完成首次创作',
  'Erstes Lied fertig',
  'أنجز أول أغنية',
)
const signedUp = texts('Signed up', '已注册', 'Angemeldet', 'سجّل')

export default area(`${API}/user`, (local) => {
  const routes = new Hono()

  routes.get('/invite-summary', (context) => {
    const invitations = invitationsBy(local, requireUser(local, context).id)
    // Friends who have only signed up count towards invite_count but earn no credits yet.
    const total_reward =
      invitations.filter(({ isRewarded }) => isRewarded).length * INVITATION_CREDITS
    // Rounds down before multiplying, because only full creations count: at 10 credits and 2 songs
    // per creation, 25 credits give 2 × 2 = 4 songs, not 5.
    return answer(context, {
      invite_count: invitations.length,
      total_reward,
      creatable_songs: Math.floor(total_reward / credit_per_creation) * songs_per_creation,
    })
  })

  routes.get('/invites', (context) => {
    const invitations = invitationsBy(local, requireUser(local, context).id)
    const page = mapPage(pageOf(invitations, queryOf(context)), (invitation) => {
      const friend = smallUser(local.world, local.world.users.get(invitation.friendId)!)
      return {
        id: invitation.friendId,
        avatar: friend.avatar,
        name: friend.nickname,
        invited_at: serverTime(invitation.at),
        status: invitation.isRewarded ? firstSongDone : signedUp,
        points: invitation.isRewarded ? INVITATION_CREDITS : 0,
      }
    })
    const { page: number, total_pages } = page.pagination
    // Repeats the page number beside the pagination object. On page 3 of 3 has_more is false, and
    // with no pages at all it is false too.
    return answer(context, { ...page, page: number, has_more: number < total_pages })
  })
  return routes
})
